/*
 * Shows castles and barracks: the building type picks the model, the holding alliance its flags,
 * and the battle state its effect. ReLoadModel has to find `effectControl` in the new model before
 * it applies the state. UpdateData applies state and flags again without reloading the model.
 */
#include "world/map/entities/WorldStateEntity.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "content/AssetManager.h"
#include "gds/MapBuildingType.h"
#include "gds/MapModelConfig.h"
#include "rules/CastleRules.h"
#include "world/map/WorldDataManager.h"
#include "world/map/effects/TroopModelEffect.h"
#include "world/map/entities/EntityKind.h"

namespace {

const EntityKind kCapitals = EntityKind::For<WorldStateEntity>({GameDataType::World_State}, "KingHUD");
const EntityKind kBarracks = EntityKind::For<WorldBarrackEntity>({GameDataType::World_Barrack}, "KingHUD");

}  // namespace

void WorldStateEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    OvrenEntity::InitData(node);
    // The row is looked up by type, not by the node's own id, so nodes of one type share a model.
    if (const auto row = WorldDataManager::Instance()->GetMapBuildingTypeByType(node->type))
        SetModelConfig(row->GetMapModel());
}

void WorldStateEntity::ReLoadModel() {
    OvrenEntity::ReLoadModel();
    if (!modelConfig) return;
    LoadModel(modelConfig->GetModel(), AssetManager::Art_WorldBuilding_Path);
    ShowFront();
    if (entityModel) effectControl = entityModel->GetComponentInChildren<TroopModelEffect>();
    ChangeEffectState(*NodeData);
    ShowHolders(*NodeData);
}

void WorldStateEntity::UpdateData(const Ref<Msg::WorldNodeData>& node, bool) {
    OvrenEntity::UpdateData(node, false);
    ChangeEffectState(*node);
    ShowHolders(*node);
}

void WorldStateEntity::ShowHolders(const Msg::WorldNodeData& node) const {
    const auto flags = entityModel ? entityModel->FindInside("flags") : nullptr;
    if (!flags) return;
    // An empty flag means that no alliance is shown as holder, so the flags are hidden.
    flags->SetActive(!node.allianceFlag.empty());
    AllianceLogoImageGroup::PaintFlags(*flags, node.allianceFlag);
}

void WorldStateEntity::ChangeEffectState(const Msg::WorldNodeData& node) {
    if (!effectControl) return;
    // Any state other than these two turns the effect off.
    const bool isAtPeace = node.state == CastleRules::BattleState_None || node.state == CastleRules::BattleState_Occupy;
    isAtPeace ? effectControl->ShowEffect() : effectControl->HideEffect();
}

void WorldStateEntity::Recycle() {
    OvrenEntity::Recycle();
    // The handle is emptied, so a later state change can't reach the component of a model that was
    // given back.
    if (const auto effects = std::exchange(effectControl, nullptr)) effects->UnloadEffect();
}
