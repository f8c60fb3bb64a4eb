/*
 * Implements the marks on the mini map and the jump to a tapped place. Marks and castles share
 * JumpFromMiniMap, then call the delegate they were given, which lets the window close itself.
 * MiniMapScale works apart from them and fits scene objects to the map's size.
 */
#include "world/features/minimap/MiniMapMarks.h"

#include "net/ModelManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/model/WorldItemModel.h"

BIND(MiniMapEntity, Tags, BeingAttackTags)
BIND(MiniMapTagCell, OnClickBtn)
BIND(MiniMapStarInfoUI, ID, StarName, AllianceName, OnClickStar)
BIND(MiniMapScale, selfTrans, childTrans)

void JumpFromMiniMap(const Msg::WPoint& tile, bool interruptsGlide) {
    Model<WorldItemModel>()->OnMsgWorldGet(tile.x, tile.y, {}, WorldMapManager::Instance()->GetCurViewLevel());
    WorldCameraController::Instance()->MoveCameraDirect(MapGridManager::Grid2Point(tile), interruptsGlide);
}

void MiniMapEntity::Init(int type, const Msg::WPoint& grid, bool beingAttack, Delegate<void()> cb) {
    _grid = grid;
    _btnCallback = std::move(cb);
    for (int i = 0; i < std::ssize(Tags); ++i) {
        // Type 2 shows Tags[1] in a MiniMapEntity, but Tags[2] in a MiniMapTagCell.
        // BeingAttackTags needs at least as many entries as Tags, or at() throws.
        Tags[i]->SetActive(type == FirstType() + i);
        BeingAttackTags.at(i)->SetActive(beingAttack && Tags[i]->IsActive());
    }
}

void MiniMapTagCell::OnClickBtn() {
    JumpFromMiniMap(_grid, false);
    _btnCallback();
}

void MiniMapStarInfoUI::Init(const std::string& starName, const std::string& allianceName) {
    StarName->SetText(starName);
    AllianceName->SetText(allianceName);
}

void MiniMapStarInfoUI::OnClickStar() {
    JumpFromMiniMap(WorldPos, true);
    Model<WorldItemModel>()->MinMapExactLocation = false;
    tapped();
}

void MiniMapScale::OnCreate() {
    if (childTrans) orginScale = childTrans->LocalScale().x;
}

void MiniMapScale::ResetScale() {
    constexpr float kLargest = 1200;
    const auto size = static_cast<float>(MapGridManager::GetMapSize());
    // With a map size of 600, the margin is 300 tiles and the scale is half of orginScale.
    // Starting from the stored scale keeps repeated calls from shrinking the object further.
    const float margin = (kLargest - size) / 2 * MapGridManager::PixelGridW, scale = orginScale / kLargest * size;
    if (selfTrans) selfTrans->SetLocalPosition({margin, 0, margin});
    if (childTrans) childTrans->SetLocalScale({scale, scale, 0});
}
