/*
 * Shows a deposit with the model from its config, turned by an angle that depends on the tile, and
 * with diggers while a player holds it. ShowDiggers compares `entityModel` and the node's user
 * with what is on display, so it runs after loading, updating and destroying the model.
 */
#include "world/map/entities/ResourceEntity.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "gds/CollectPoint.h"
#include "gds/MapModelConfig.h"
#include "world/map/MapGridManager.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/EntityKind.h"
#include "world/map/nodes/OvrenComponent.h"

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
    // Keys 1000 and 1001 give 282 * 137 % 360 = 114 and 283 * 137 % 360 = 251 degrees. The first
    // remainder also keeps the product small enough for an int.
    if (entityModel) entityModel->SetLocalAngles({0, static_cast<float>(turn), 0});
    ShowDiggers();
}

void ResourceEntity::SetHUDInfo() {
    OvrenEntity::SetHUDInfo();
    SetBgEffectColor(ChangeLineColor(kRingAlpha));
}

void ResourceEntity::UpdateData(const Ref<Msg::WorldNodeData>& node, bool) {
    OvrenEntity::UpdateData(node, false);
    SetBgEffectColor(ChangeLineColor(kRingAlpha));
    ShowDiggers();
}

void ResourceEntity::DestroyModel() {
    OvrenEntity::DestroyModel();
    // The model's handle is already empty here, so this call removes the diggers.
    ShowDiggers();
}

void ResourceEntity::ShowDiggers() {
    const bool isAtWork = entityModel && NodeData->userId != 0;
    // Repeated calls change nothing while the display is right; if loading failed, `diggers_` is
    // still empty and the next call tries again.
    if (isAtWork == bool(diggers_)) return;
    MapEffectManager& models = *MapEffectManager::Instance();
    if (isAtWork)
        diggers_ = models.LoadUnder(&ovren->Owner(), "Diggers", AssetManager::Art_WorldResource_Path);
    else
        models.UnLoadMapGameObject(std::exchange(diggers_, nullptr));
}
