#include "world/features/minimap/MiniMap.h"

#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "net/ModelManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/model/WorldItemModel.h"

BIND(MiniMap, view, PlayerTags, SelfPlayerTag, AllianceToggle, ResourceToggle, OnAllianceToggleChange,
     OnResourceToggleChange)
BIND(MiniMapUI, view, PlayerTags, SelfPlayerTag, AllianceBtn, AllianceLayer, ForcesBtn, ForcesLayer, ResourceBtn,
     ResourceLayer, OnClickAlliance, OnClickForces, OnClickResource)

namespace {

constexpr int kOwnCityMark = 1;
constexpr int kTilesInWindow = 1200;    // tiles along each side of the shown area, whatever the map's size
constexpr double kStayAfterJump = 0.5;  // seconds until the window closes after a tap has moved the camera

}  // namespace

// ---- The panel ----

void MiniMap::OnCreate() {
    Instance = this;
    AllianceToggle->SetOn(true);
}

void MiniMap::OnEnable() {
    if (!WorldCameraController::Instance()) return;
    view->SetUp(MapGridManager::GetMapSize());
    Model<WorldItemModel>()->OnMsgMiniMapGet({this, &MiniMap::RefreshData});
    OvrenEventManager::RegisterMessage(EventName::CenterChange, this, &MiniMap::OnCenterChange);
}

void MiniMap::OnDisable() {
    RemoveMarks();
    OvrenEventManager::UnRegisterMessage(EventName::CenterChange, this, &MiniMap::OnCenterChange);
}

void MiniMap::RemoveMarks() {
    for (const auto& mark : std::exchange(entitys, {}))
        if (mark) mark->Owner().Destroy();
}

void MiniMap::RefreshData(const Ref<Msg::S2CSmallMapGet>& answer) {
    RemoveMarks();
    for (const auto& node : answer->node)
        entitys.push_back(
            view->AddMark("MiniMapEntity", node->nodeType == kOwnCityMark ? SelfPlayerTag : PlayerTags, *node, {}));
}

void MiniMap::OnCenterChange(const Value& tile) { view->MarkCenter(*tile.As<Ref<Msg::WPoint>>()); }

void MiniMap::OnPointerDown(const PointerEvent& event) { view->TouchInMiniMap(event.position); }

void MiniMap::OnAllianceToggleChange() { PlayerTags->SetActive(isAllianceOn()); }

void MiniMap::OnResourceToggleChange() {
    if (const auto world = WorldMapManager::Instance()) world->ShowResource(isResourceOn());
}

// ---- The window ----

void MiniMapUI::InitUIData(const Values&) {
    view->SetUp(kTilesInWindow);
    for (const auto& star : Owner().GetComponentsInChildren<MiniMapStarInfoUI>())
        star->tapped = {this, &MiniMapUI::OnClickStar};
    ShowLayers();
    Model<WorldItemModel>()->OnMsgMiniMapGet({this, &MiniMapUI::RefreshData});
}

void MiniMapUI::RefreshData(const Ref<Msg::S2CSmallMapGet>& answer) {
    for (const auto& node : answer->node)
        view->AddMark("MiniMapPosition_cell", node->nodeType == kOwnCityMark ? SelfPlayerTag : PlayerTags, *node,
                      {this, &MiniMapUI::Leave});
    view->ShowHolders(*answer);
}

void MiniMapUI::FlipLayer(LayerBit bit) {
    PlayerPreferenceData::MiniMapBtnSwitch.Set(PlayerPreferenceData::MiniMapBtnSwitch.Get() ^ bit);
    ShowLayers();
}

void MiniMapUI::ShowLayers() {
    const auto show = [bits = PlayerPreferenceData::MiniMapBtnSwitch.Get()](LayerBit bit, SceneObject& button,
                                                                            SceneObject& layer) {
        layer.SetActive((bits & bit) != 0);
        button.FindChild("X_ico")->SetActive((bits & bit) == 0);
    };
    show(kAllianceBit, *AllianceBtn, *AllianceLayer);
    show(kForcesBit, *ForcesBtn, *ForcesLayer);
    show(kResourceBit, *ResourceBtn, *ResourceLayer);
}

// Moves the camera to the tapped tile, then closes the window. The first tap after the start of the game or after a tap
// on a castle doesn't move it, but sets MinMapExactLocation, so that the next tap does.
void MiniMapUI::OnFrame() {
    const auto touches = Input::Current().Touches();
    if (touches.empty() || !IsDoneInit()) return;
    const Touch& finger = touches.front();
    if (finger.phase == TouchPhase::Began) hasTouchBegun = true;
    // Ignores the end of the touch that opened the window, because that touch began before.
    if (finger.phase != TouchPhase::Ended || !std::exchange(hasTouchBegun, false)) return;
    if (_isWaitForClose || !finger.IsTap()) return;
    _isWaitForClose = view->TouchInMiniMap(finger.Aim());
    if (_isWaitForClose) CallAfter(kStayAfterJump, &MiniMapUI::Leave);
}

void MiniMapUI::Leave() { CloseImmediate(false); }
