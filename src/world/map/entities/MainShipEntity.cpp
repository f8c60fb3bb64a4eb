/*
 * Shows a player's city with its ship effects, ring and HUD, and plays its landing and take-off.
 * InitData comes first, because it picks the model, ring and icon that loading uses. ReLoadModel
 * then either loads the city at once or starts a landing, whose alarm calls LoadModel later; until
 * then `bFlyIn` keeps the ring and HUD hidden. Later updates restyle the loaded model, and replace
 * it when the relation to the owner changes.
 */
#include "world/map/entities/MainShipEntity.h"

#include "city/scene/props/BuildingParts.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenTimeManager.h"
#include "engine/render/MeshRenderer.h"
#include "gds/MapModelConfig.h"
#include "gds/MotherShip.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/MoveCityAnimation.h"
#include "world/map/entities/EntityKind.h"
#include "world/map/huds/MainShipHUD.h"
#include "world/map/huds/WorldEntityIcon.h"
#include "world/map/nodes/OvrenComponent.h"

static const EntityKind kCities = EntityKind::For<MainShipEntity>({GameDataType::Chapter_Main_City}, "MainShipHUD");

void MainShipEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    OvrenEntity::InitData(node);
    ShipEffect.Init(&ovren->Owner());
    if (const auto ship = MotherShipManager::Instance()->GetDataByID(node->level)) SetModelConfig(ship->GetMapModel());
    // Must follow SetModelConfig, which writes the ring and icon of the config; for a stranger's
    // city both are replaced here. The result isn't needed, as the ring is loaded afterwards.
    IsSceneFlagChange();
}

void MainShipEntity::UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate) {
    // Taken before the base function replaces NodeData, from which the relation is computed.
    const AllianceRelationState before = GetRelationState();
    OvrenEntity::UpdateData(node, false);
    // The relation decides between the normal model and the hologram, so a change needs another
    // asset and not just another colour.
    if (GetRelationState() != before) {
        DestroyModel();
        ReLoadModel();
    }
    ShowTown();
    ChangeMainCityState(*node, isUpdate);
    SetBgEffectColor(ChangeLineColor(kRingAlpha));
}

void MainShipEntity::Recycle() {
    OvrenEntity::Recycle();
    ShipEffect.UnLoadAllEffect();
}

// ---- The ship ----

void MainShipEntity::ReLoadModel() {
    // Falls back to showing the city at once if the flight can't be loaded.
    if (!bFlyIn || !PlayShipFlyAnimation(/*flyIn=*/true)) LoadModel(/*bServerCreate=*/true);
}

void MainShipEntity::LoadModel(bool bServerCreate) {
    bFlyIn = false;
    // The landing's alarm can fire when the view already shows another entity or is inactive; the
    // city must not appear then. A direct load skips the test for activity.
    if (!ovren || ovren->Entity().Get() != this || (!bServerCreate && !ovren->Owner().IsActive())) return;
    OvrenEntity::ReLoadModel();
    if (!modelConfig) return OvrenDebug::Log(fmt::format("Chapter_Main_City  model not exist:{}", NodeData->level));
    OvrenEntity::LoadModel(modelConfig->GetModel(), AssetManager::Art_ShipModel_Path);
    ShowTown();
    ChangeMainCityState(*NodeData, /*isUpdate=*/false);
    HideHud(false);
    if (!bServerCreate) ovren->Show();  // a landing has just ended: shows the city and its HUD
}

void MainShipEntity::ShowLevel(SceneObject& ship, int level) {
    constexpr float kSmallest = 0.9f, kGrowth = 0.025f;  // size at level 1, and what each of the next levels adds
    // Level 1 gives 0.9 and level 3 gives 0.95; from level 5 on the size stays at 1.
    ship.SetLocalScale(Vector3(std::min(1.f, kSmallest + kGrowth * static_cast<float>(level - 1))));
    BuildingParts parts;
    parts.Find(ship);
    parts.ShowLevel(level);
    if (const auto town = ship.FindChild("town")) town->SetActive(true);
}

void MainShipEntity::ShowTown() {
    if (!entityModel) return;
    ShowLevel(*entityModel, NodeData->level);
    ShowOwner(*entityModel, GetRelationState() == AllianceRelationState::Self, NodeData->allianceFlag);
}

void MainShipEntity::ShowOwner(SceneObject& city, bool isOwn, const std::string& allianceFlag) {
    constexpr Color kOwnRoofs{1, 0.6f, 0.25f, 1}, kRoofs{0.72f, 0.4f, 0.33f, 1};
    const Color roofs = isOwn ? kOwnRoofs : MainShipHUD::FlagColor(allianceFlag).value_or(kRoofs);
    PaintRoofs(city, roofs);
    city.FindInside("banner")->SetActive(isOwn);
}

void MainShipEntity::PaintRoofs(SceneObject& city, Color color) {
    // Hidden parts are painted too, so a part that is shown later already has the right colour.
    for (const auto& part : city.GetComponentsInChildren<MeshRenderer>(/*inactiveToo=*/true))
        if (part->Owner().Name() == "roofs" || part->Owner().Name() == "flagCloth") part->color = color;
}

bool MainShipEntity::BattleResult() {
    PlayShipFlyAnimation(/*flyIn=*/false);
    return false;
}

bool MainShipEntity::PlayShipFlyAnimation(bool flyIn) {
    const std::string alarm = std::to_string(MapGridManager::GridPoint2Key(NodeData->point));
    // Only landings set this alarm, under the key of the tile. While one is pending, a repeated
    // ReLoadModel starts no second flight, and a take-off from the same tile isn't played.
    if (OvrenTimeManager::Instance()->IsAlarmAlready(alarm)) return true;
    const auto object = MapEffectManager::Instance()->LoadUnder(WorldMapManager::Instance()->MapLayer,
                                                                "Ship_mod_LQ_world", AssetManager::Art_ShipModel_Path);
    const auto flight = object ? object->GetComponent<MoveCityAnimation>() : nullptr;
    if (!flight) return false;
    flight->SetPosition(*NodeData->point, flyIn);
    flight->PlayAnimationByLev(NodeData->level, flyIn, GetRelationState());
    if (!flyIn) return true;

    const Delegate<void()> land(this, [this] { LoadModel(/*bServerCreate=*/false); });
    OvrenTimeManager::Instance()->AddAlarm(alarm, OvrenUtils::GetCurrentSeverTime() + flight->animationTime, land);
    HideHud(true);
    return true;
}

void MainShipEntity::ChangeMainCityState(const Msg::WorldNodeData& node, bool isUpdate) {
    ShipEffect.ShowEffect(node.shipStates, isUpdate);
}

void MainShipEntity::ShowShipEffect(EffectModelType effectType) { ShipEffect.ShowEffect(effectType, true); }

// ---- Ring and HUD ----

void MainShipEntity::SetHUDInfo() {
    OvrenEntity::SetHUDInfo();
    UpdateBgEffect();
    // The HUD may be filled during a landing; it then has to stay hidden, together with the ring,
    // until LoadModel clears `bFlyIn`.
    HideHud(bFlyIn);
}

void MainShipEntity::UpdateBgEffect() {
    if (IsSceneFlagChange()) {
        // The old ring has to go first, because LoadBgEffect overwrites `EffectGo` and the old
        // object would no longer be reachable from here.
        UnLoadBgEffect();
        LoadBgEffect();
        if (EntityHUD && EntityHUD->EntityIcon()) EntityHUD->EntityIcon()->ResetEntityIcon(headIcon);
    }
    SetBgEffectColor(ChangeLineColor(kRingAlpha));
}

bool MainShipEntity::IsSceneFlagChange() {
    const bool isStranger = !IsOwnOrAllied();
    // `bottomRing` doubles as the record of the last choice. If an ally becomes a stranger,
    // `isStranger` is true while the ring is still the config's, so both sides differ and the ring
    // and icon are switched.
    if (!modelConfig || isStranger == (bottomRing == AssetManager::Scene_UnidentifiedSignal)) return false;
    bottomRing = isStranger ? AssetManager::Scene_UnidentifiedSignal : modelConfig->GetRing();
    headIcon = isStranger ? AssetManager::Ico__UnidentifiedSignal : modelConfig->GetIcon();
    return true;
}

void MainShipEntity::HideHud(bool bHide) {
    if (EffectGo) EffectGo->SetActive(!bHide);
    if (EntityHUD) EntityHUD->Owner().SetActive(!bHide);
}
