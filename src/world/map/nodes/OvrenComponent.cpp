/*
 * Builds the entity that fits a node's type and passes updates, level of detail and battle events
 * on to it. InitData has to run first. If the type has no EntityKind, ovrenEntity stays empty and
 * the later calls skip it. The HUD belongs to the entity and may be missing as well, so it is
 * fetched and tested before each use.
 */
#include "world/map/nodes/OvrenComponent.h"

#include "core/OvrenDebug.h"
#include "gds/MapBuildingType.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/entities/EntityKind.h"
#include "world/map/entities/MainShipEntity.h"
#include "world/map/huds/BaseHUD.h"

BIND(OvrenBaseEntity)
BIND(OvrenComponent)

void OvrenComponent::InitData(const Ref<Msg::WorldNodeData>& node, int initState) {
    gameDataType = OvrenUtils::GetGameDataTypeById(node->type);
    const EntityKind* kind = EntityKind::Of(gameDataType);
    ovrenEntity = kind ? kind->Make(this) : nullptr;
    // Set before Init, and read again in Show, which keeps the HUD hidden while the flag is set.
    if (const auto city = Cast<MainShipEntity>(ovrenEntity)) city->bFlyIn = initState == kFliesIn;

    const auto row = WorldDataManager::Instance()->GetMapBuildingTypeByType(node->type);
    // Without a row for this type, the object stands at the tile's own point, with no offset.
    Owner().SetPosition(MapGridManager::Grid2Point(*node->point) +
                        (row ? MapGridManager::GetServerOffset(row->GetLength()) : Vector3(0)));
    // Tested only after the placing, so a node that can't be shown still has its position, but
    // gets neither model nor HUD.
    if (!ovrenEntity)
        return OvrenDebug::LogWarning(fmt::format("can't create node:{} id:{} {}", static_cast<int>(gameDataType),
                                                  node->cid, Msg::ToString(*node->point)));
    const auto world = WorldMapManager::Instance();
    ovrenEntity->Init(node, /*IsShowModel=*/!world || world->IsViewLevel1());
}

void OvrenComponent::UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate) {
    const auto world = WorldMapManager::Instance();
    if (!ovrenEntity || !world) return;
    const auto model = ovrenEntity->GetEntityModel();
    // The model may be missing if Init ran at another view level. It is loaded before UpdateData,
    // so that the new data meets an entity with its model.
    if ((!model || !model->IsActive()) && world->IsViewLevel1()) ovrenEntity->ReLoadModel();
    ovrenEntity->UpdateData(node, isUpdate);
}

void OvrenComponent::Recycle() {
    if (ovrenEntity) ovrenEntity->Recycle();
}

void OvrenComponent::OnDestroy() {
    // The map manager may be gone first when the whole map is torn down; then nothing is given
    // back.
    if (WorldMapManager::Instance()) Recycle();
}

Ref<Msg::WorldNodeData> OvrenComponent::NodeData() const { return ovrenEntity ? ovrenEntity->NodeData : nullptr; }

Handle<BaseHUD> OvrenComponent::GetSimpleHud() const { return ovrenEntity ? ovrenEntity->EntityHUD : nullptr; }

// ---- Level of detail ----

void OvrenComponent::Show() {
    Owner().SetActive(true);
    const auto city = Cast<MainShipEntity>(ovrenEntity);
    if (const auto hud = GetSimpleHud()) city && city->bFlyIn ? hud->Hide() : hud->Show();
}

void OvrenComponent::ShowSimple() {
    Owner().SetActive(false);
    if (const auto hud = GetSimpleHud()) hud->ShowEntityIcon();
}

void OvrenComponent::Hide() {
    Owner().SetActive(false);
    if (const auto hud = GetSimpleHud()) hud->Hide();
}

void OvrenComponent::HudControl(bool active) {
    if (ovrenEntity) ovrenEntity->HUDControll(active);
}

void OvrenComponent::ResetInRectRangeState(bool inRect) {
    IsInRectRange = inRect;
    // An existing HUD is only switched. A missing one is created when the node comes into range,
    // not when it leaves.
    if (const auto hud = GetSimpleHud()) return hud->SetInRectangle(inRect);
    if (!inRect || !ovrenEntity) return;
    ovrenEntity->InitHUD();
    // Fetched again, since InitHUD may just have made it. If this object is inactive, its model is
    // hidden and the HUD shows its icon instead.
    if (const auto hud = GetSimpleHud(); hud && !Owner().IsActive()) hud->ShowEntityIcon();
}

// ---- Events of the node ----

void OvrenComponent::Battle() {
    if (ovrenEntity) ovrenEntity->Battle();
}

// Without an entity there is no defeat to show, so the result is false and the caller can recycle
// the view at once.
bool OvrenComponent::BattleDefeat() { return ovrenEntity && ovrenEntity->BattleResult(); }

void OvrenComponent::ChangeParent() {
    if (ovrenEntity) ovrenEntity->ChangeParent();
}

void OvrenComponent::UpdateHudColor() {
    if (!ovrenEntity) return;
    ovrenEntity->SetHUDInfo();
    if (const auto hud = GetSimpleHud()) hud->UpdateData(NodeData());
}

void OvrenComponent::UpdateBgEffect() {
    if (const auto city = Cast<MainShipEntity>(ovrenEntity)) city->UpdateBgEffect();
}
