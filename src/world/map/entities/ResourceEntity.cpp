#include "world/map/entities/ResourceEntity.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "gds/CollectPoint.h"
#include "gds/MapModelConfig.h"
#include "world/map/MapGridManager.h"
#include "world/map/entities/EntityKind.h"

static const EntityKind kDeposits = EntityKind::For<ResourceEntity>({GameDataType::Resource}, "ResourceHUD");

void ResourceEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    OvrenEntity::InitData(node);
    const auto deposit = CollectPointManager::Instance()->GetDataByID(node->cid);
    if (!deposit) return OvrenDebug::Log(fmt::format("Resource  model not exist:{}", node->cid));
    SetModelConfig(deposit->GetMapModel());
}

void ResourceEntity::ReLoadModel() {
    OvrenEntity::ReLoadModel();
    if (!modelConfig) return;
    LoadModel(modelConfig->GetModel(), AssetManager::Art_WorldResource_Path);
    // The angle depends on the tile, so that neighbouring deposits don't look alike.
    const int turn = MapGridManager::GridPoint2Key(NodeData->point) % 359 * 137 % 360;
    if (entityModel) entityModel->SetLocalAngles({0, static_cast<float>(turn), 0});
}

void ResourceEntity::SetHUDInfo() {
    OvrenEntity::SetHUDInfo();
    SetBgEffectColor(ChangeLineColor(kRingAlpha));
}

void ResourceEntity::UpdateData(const Ref<Msg::WorldNodeData>& node, bool) {
    OvrenEntity::UpdateData(node, false);
    SetBgEffectColor(ChangeLineColor(kRingAlpha));
}
