/*
 * Shows an alliance's building as a model on the world map and keeps its flags, ring colour and
 * fire in step with the node's data. InitData() finds the model's configuration through two
 * tables, and ReLoadModel() needs it to load the model and find the fire effect on it. After that,
 * both loading and updates go through ChangeMainCityState(), which copes with a model or effect
 * that isn't there.
 */
#include "alliance/territory/map/AllianceEntity.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "gds/MapModelConfig.h"
#include "rules/MapRules.h"
#include "world/map/entities/EntityKind.h"

BIND(AllianceBuildingEffect, fire)

static const EntityKind kAllianceBuildings = EntityKind::For<AllianceEntity>(
    {GameDataType::World_Alliance_1, GameDataType::World_Alliance_2, GameDataType::World_Alliance_3}, "AllianceHUD");

static void LogMissingBuilding(int cid) { OvrenDebug::Log(fmt::format("AllianceEntity  model not exist:{}", cid)); }

void AllianceBuildingEffect::ShowFire(bool show) {
    if (fire) fire->SetActive(show);
}

void AllianceEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    OvrenEntity::InitData(node);
    const auto build = LeagueBuildingManager::Instance()->GetDataByID(node->cid);
    if (!build) return LogMissingBuilding(node->cid);
    // If this second lookup finds nothing, no configuration is set here; ReLoadModel() logs a
    // building that has none.
    if (const auto buildType = MapBuildingTypeManager::Instance()->GetDataByID(build->GetMapBuidlingType()))
        SetModelConfig(buildType->GetMapModel());
}

void AllianceEntity::ReLoadModel() {
    OvrenEntity::ReLoadModel();
    if (!modelConfig) return LogMissingBuilding(NodeData->cid);
    LoadModel(modelConfig->GetModel(), AssetManager::Art_WorldResource_Path);
    // The effect is looked up anew for each loaded model. The state is applied after this, because
    // it paints the flags on the model and switches the fire through `effect`.
    effect = entityModel ? entityModel->GetComponent<AllianceBuildingEffect>() : nullptr;
    ChangeMainCityState(*NodeData);
}

void AllianceEntity::DestroyModel() {
    OvrenEntity::DestroyModel();
    effect = nullptr;  // the effect belongs to the model, which goes back to a pool and may soon show another building
}

void AllianceEntity::SetHUDInfo() {
    OvrenEntity::SetHUDInfo();
    SetBgEffectColor(ChangeLineColor(kRingAlpha));
}

void AllianceEntity::UpdateData(const Ref<Msg::WorldNodeData>& node, bool) {
    OvrenEntity::UpdateData(node, false);
    // Repeated on each update, since the colour set in SetHUDInfo() may no longer fit the node.
    SetBgEffectColor(ChangeLineColor(kRingAlpha));
    ChangeMainCityState(*node);
}

void AllianceEntity::ChangeMainCityState(const Msg::WorldNodeData& node) {
    if (entityModel) AllianceLogoImageGroup::PaintFlags(*entityModel, node.allianceFlag);
    // One burning entry among the ship states is enough to light the fire; without any, it is put
    // out.
    ShipFire(std::ranges::count(node.shipStates, MapRules::Burning) > 0);
}

void AllianceEntity::ShipFire(bool on) {
    if (effect) effect->ShowFire(on);
}
