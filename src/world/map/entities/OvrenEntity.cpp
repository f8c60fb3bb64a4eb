/*
 * Implements what the kinds of map nodes share: a model, a ring and a HUD that follow one node.
 * Init stores the node first, since the later steps read its type, owner and tile, and then loads
 * the model and ring before the HUD. The HUD comes from an object pool, the model and ring from
 * MapEffectManager, and Recycle gives them back. The ring's colour is remembered in
 * `relationShipColor`, so a ring that is loaded later still gets it.
 */
#include "world/map/entities/OvrenEntity.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenObjectPool.h"
#include "engine/physics/Collider.h"
#include "gds/MapBuildingType.h"
#include "gds/MapModelConfig.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/EffectControl.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/EntityKind.h"
#include "world/map/ground/WorldMapLayer.h"
#include "world/map/huds/BaseHUD.h"
#include "world/map/huds/WorldEntityIcon.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/OvrenEntityClick.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/menus/MapCityMenuManager.h"

static constexpr float kRingScale = 0.6f, kRingRadius = 16;

void OvrenEntity::Init(const Ref<Msg::WorldNodeData>& node, bool IsShowModel) {
    InitData(node);
    if (IsShowModel) ReLoadModel();
    // A node in range gets its HUD even when its model isn't shown.
    if (IsShowModel || ovren->IsInRectRange) InitHUD();
}

void OvrenEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    relationShipColor = Color().WithAlpha(kRingAlpha);
    NodeData = node;
}

void OvrenEntity::SetModelConfig(int mapModel) {
    modelConfig = MapModelConfigManager::Instance()->GetDataByID(mapModel);
    // For an unknown id the ring and icon keep their values, and LoadBgEffect loads no ring
    // without a config.
    if (!modelConfig) return;
    bottomRing = modelConfig->GetRing();
    headIcon = modelConfig->GetIcon();
}

void OvrenEntity::UpdateData(const Ref<Msg::WorldNodeData>& node, bool) {
    NodeData = node;
    if (EntityHUD) EntityHUD->UpdateData(node);
}

void OvrenEntity::Recycle() {
    // The handle is emptied as the HUD goes back to the pool; otherwise LoadHUD would take the HUD
    // for its own and spawn none.
    OvrenObjectPool::Recycle(std::exchange(EntityHUD, nullptr));
    // This call is virtual, so a derived class can also remove what it added to the model.
    DestroyModel();
    UnLoadBgEffect();
}

void OvrenEntity::RecycleAfterBattle() {
    WorldNodeCacheManager::Instance()->DeleteAfterBattle(MapGridManager::GridPoint2Key(NodeData->point));
}

// ---- The owner's relation to the player ----

AllianceRelationState OvrenEntity::GetRelationState() const { return OvrenUtils::GetRelationState(NodeData); }

Color OvrenEntity::ChangeLineColor(float alpha) const { return OvrenUtils::ChangeLineColor(GetRelationState(), alpha); }

bool OvrenEntity::IsOwnOrAllied() const {
    const AllianceRelationState relation = GetRelationState();
    return relation == AllianceRelationState::Self || relation == AllianceRelationState::Ally;
}

// ---- The model ----

void OvrenEntity::ReLoadModel() {
    // Reloading the model keeps an existing ring, so repeated calls don't stack several of them.
    if (!EffectGo) LoadBgEffect();
}

void OvrenEntity::ShowFront() {
    // Angle of the model, in degrees. The camera stands at 135 degrees; turned a little aside, the model looks less
    // flat.
    constexpr float kTurn = 150;
    if (entityModel) entityModel->SetLocalAngles({0, kTurn, 0});
}

void OvrenEntity::LoadModel(std::string assetName, std::string_view path) {
    if (ovren->GetGameDataType() == GameDataType::Chapter_Main_City && !IsOwnOrAllied()) assetName += "_Holo";
    // The qualified call skips overrides: it removes just the old model, and additions of a
    // derived class stay until that class adjusts them after loading.
    OvrenEntity::DestroyModel();
    entityModel = MapEffectManager::Instance()->LoadUnder(&ovren->Owner(), assetName, path);
    if (!entityModel) return OvrenDebug::LogError(fmt::format("{} ....model not exist in  {}", assetName, path));
    // Clicks on the model's collider are led to this view. A click component that is already there
    // is reused and pointed at the new node.
    if (const auto collider = entityModel->GetComponentInChildren<BoxCollider>())
        collider->Owner().GetOrAddComponent<OvrenEntityClick>()->node = ovren;
}

void OvrenEntity::DestroyModel() {
    MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(entityModel, nullptr));
}

void OvrenEntity::ChangeParent() {
    if (!entityModel) return;
    entityModel->SetParent(&WorldMapManager::Instance()->CityLayer->Owner());
    entityModel->SetPosition(ovren->Owner().Position());
}

// ---- The ring ----

void OvrenEntity::LoadBgEffect() {
    // The ring name "na" stands for a node without a ring.
    if (modelConfig && bottomRing != "na") LoadBgEffect(bottomRing, "");
}

void OvrenEntity::LoadBgEffect(const std::string& name, std::string_view path) {
    EffectGo = MapEffectManager::Instance()->LoadUnder(&ovren->Owner(), name,
                                                       path.empty() ? AssetManager::Art_NormalEffect_Path : path);
    if (!EffectGo) return;
    EffectGo->SetLocalScale(Vector3(RingScale()));
    EffectManager = EffectGo->GetComponent<EffectControlManager>();
    if (EffectManager) EffectManager->SetColor(relationShipColor);
}

float OvrenEntity::RingScale() const {
    const auto row = WorldDataManager::Instance()->GetMapBuildingTypeByType(NodeData->type);
    // With a scaling of 2 the ring's scale is 0.6 * 2 = 1.2, and LoadHUD passes a radius of 16 *
    // 1.2 = 19.2. Without a row they are 0.6 and 9.6.
    return kRingScale * (row ? row->GetScaling() : 1);
}

void OvrenEntity::UnLoadBgEffect() {
    MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(EffectGo, nullptr));
    EffectManager = nullptr;  // the EffectManager belongs to the ring, which may be used again for another node
}

void OvrenEntity::SetBgEffectColor(Color color) {
    relationShipColor = color;
    if (EffectManager) EffectManager->SetColor(color);
    if (!EntityHUD) return;
    const bool hasOwnColor = modelConfig && EntityHUD->UseConfigColor();
    // The ring's colour is mostly transparent, with an alpha of 0.25 by default; the HUD takes the
    // same colour at full opacity unless it uses the config's.
    EntityHUD->UpdateColor(hasOwnColor ? WorldDataManager::Instance()->HexToColor(modelConfig->GetColor())
                                       : color.WithAlpha(1));
}

// ---- The HUD ----

void OvrenEntity::InitHUD() {
    LoadHUD();
    SetHUDInfo();
    const auto shown =
        MapCityMenuManager::Instance()->IsShowMenu() ? MapCityMenuManager::Instance()->MenuNodeData() : nullptr;
    // The node whose menu is open keeps its HUD hidden. This comes after SetHUDInfo, because an
    // override may switch the HUD on again. Tiles are compared by value, as the menu may hold
    // another object for the same node.
    if (shown && *shown->point == *NodeData->point) HUDControll(false);
}

void OvrenEntity::LoadHUD() {
    if (EntityHUD) return;
    // Needs a registered EntityKind for the view's type; the source file of the entity's class
    // registers it.
    EntityHUD =
        OvrenObjectPool::Spawn<BaseHUD>(EntityKind::Of(ovren->GetGameDataType())->hud, AssetManager::NewPrefab_Path,
                                        WorldMapManager::Instance()->GetHUDRoot());
    if (!EntityHUD) return;
    // Where HUDs overlap, the names of players are drawn over the icons of monsters and deposits.
    if (NodeData->userId == 0) EntityHUD->Owner().SetFirstSibling();
    EntityHUD->Show();  // shows the HUD, which may have been hidden at the node that used it before
    EntityHUD->SetFollowTarget(&ovren->Owner(), kRingRadius * RingScale());
}

void OvrenEntity::SetHUDInfo() {
    if (!EntityHUD) return;
    EntityHUD->InitData(NodeData);
    if (const auto icon = EntityHUD->EntityIcon()) icon->SetEntityIcon(headIcon);
}

void OvrenEntity::HUDControll(bool active) {
    if (!EntityHUD) return;
    EntityHUD->Owner().SetActive(active);
    // Fills the HUD again when it is shown. For a city that is still landing, the override then
    // hides it once more.
    if (active) SetHUDInfo();
}
