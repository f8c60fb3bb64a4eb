#include "world/menus/CityMenu.h"

#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "engine/controls/Button.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TapJudge.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/Tween.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/entities/OvrenEntity.h"
#include "world/map/huds/NameRoom.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/menus/MenuButton.h"
#include "world/menus/MenuCenter.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/MarchingQueue.h"

BIND(CityMenu, menuButton, menuCenter, offsetDefault, uiTween)

namespace {

constexpr double kMenuLeaveTime = 0.5;
constexpr Vector2 kRoomAroundOwnCity{300, 400};
// Space that the menu needs around its place. x: to each side; y: below the place, or above it.
constexpr Vector2 kBesideAndBelow{270, 280}, kBesideAndAbove{270, 350};
// Space below the place if the menu has only two buttons, one to the left and one to the right of it.
constexpr float kBelowTwoButtons = 110;
// Height of the panel over the menu's middle: usual, and above high buildings.
constexpr float kPanelAbove = 190, kHighestPanel = 360;
// The same while the menu's troop fights, and how much lower the buttons are then, so that neither covers the fight.
constexpr float kPanelAboveFight = 330, kButtonsBelowFight = 90;
constexpr float kAboveButtons = 100;  // space above the middle while the panel stands below the buttons
constexpr float kHalfPanel = 80;      // half the panel's height
constexpr float kLeastMove = 1;       // pixels in a frame; the last step of a flight of the camera is shorter
constexpr float kSmallPush = 40;      // distance by which the menu may move without covering its node
constexpr float kRowOfButtons = 150, kRowOfResources = 90, kToolsAtTheLeft = 120, kEntriesAtTheRight = 190;
// Size of the area in the lower left corner of the screen that contains the chat, the task and the map's tools.
constexpr Vector2 kToolsOfTheMap{680, 340};

// Returns how far below the menu's middle the panel has room under so many buttons.
float PanelBelow(size_t buttons) { return buttons == 2 ? 200 : buttons % 2 == 0 ? 320 : 375; }

float MenuScale(const Camera& camera) { return std::clamp(151 / camera.Owner().Position().y, 1.f, 1.5f); }

}  // namespace

void CityMenu::InitBtn(const CityMenuData& data) {
    NodeDataHudControl(false);  // if the menu was open for another node, shows that node's HUD again
    isNodeThere_ = false;
    menuButton->InitButton(data.choices);
    menuButton->ApplySettings();
    menuButton->SetButtonGray(false);
    offset = Vector3(0);
    followPosition = data.followPos;
    menuCenter->Owner().SetActive(true);
    MakeRoomForFight(false);
    if (data.target)
        menuCenter->SetTarget(data.target);
    else if (data.nodeData)
        SetButtonCenterTarget(data.nodeData);
    else if (data.pointTarget)
        SetEmptyPointTarget(data.pointTarget);
    else if (const auto road = MapCityMenuManager::Instance()->FollowMarchLine)
        menuCenter->FollowMarchLine(*road);
    if (data.target) followPosition = data.target->PlaceOfAction();
    // If the camera is flying, it brings the place into the middle of the screen, so the menu needn't be moved away
    // from the edges.
    if (!WorldCameraController::Instance()->IsFocusActive())
        PushIntoScreen(
            data.nodeData ? SmoothMoveTo(*data.nodeData) : Vector2(Camera::Main()->WorldToScreen(followPosition)),
            data.choices.size());
    SetFollowMarching(bool(data.target));
    Place();  // places the menu at once; OnLateFrame doesn't do it while the player is tapping
    OnLateFrame();
}

Handle<MarchingQueue> CityMenu::GetQueueTarget() const { return menuCenter->GetTarget(); }

void CityMenu::SetFollowMarching(bool isOn) {
    if (isOn || BFollowMarching) Model<WorldItemModel>()->SetMarchFollow(isOn ? GetQueueTarget()->Road->marchId : "");
    BFollowMarching = isOn;
}

void CityMenu::SetButtonCenterTarget(const Ref<Msg::WorldNodeData>& node) {
    menuCenter->SetTarget(node);
    offset = offsetDefault;
    menuCenter->Owner().Rect()->SetAnchoredPosition({0, PanelAbove(*node)});
}

// Returns how high the panel has to stand so that it doesn't cover the node's model.
float CityMenu::PanelAbove(const Msg::WorldNodeData& node) const {
    const auto view = WorldNodeCacheManager::Instance()->GetOvrenEntity(*node.point);
    const auto model = view && view->Entity() ? view->Entity()->GetEntityModel() : nullptr;
    const auto body = model ? model->GetComponentInChildren<BoxCollider>() : nullptr;
    if (!body) return kPanelAbove;
    const Camera& camera = *Camera::Main();
    const Vector3 top = body->Owner().Position() + Vector3(0, body->center.y + body->size.y / 2, 0);
    const float height = camera.WorldToScreen(top).y - camera.WorldToScreen(followPosition).y;
    const float size = MenuScale(camera) * UIManager::GetCanvas()->ScaleFactor();
    return std::clamp(height / size + kHalfPanel, kPanelAbove, kHighestPanel);
}

void CityMenu::SetEmptyPointTarget(const Ref<Msg::WPoint>& tile) {
    menuCenter->SetTargetEmpty(tile);
    if (WorldMapManager::Instance()->IsNodePutEnable(tile->x, tile->y)) menuButton->SetButtonGray(true);
}

Ref<Msg::WorldNodeData> CityMenu::NodeData() const { return menuCenter->GetNodeData(); }

void CityMenu::NodeDataHudControl(bool isCovered) {
    const auto node = NodeData();
    if (!node) return;
    if (const auto entity = WorldNodeCacheManager::Instance()->GetOvrenEntity(*node->point))
        entity->HudControl(!isCovered);
}

// Moves the map if the player's own city is in a corner of the screen. Returns the node's place on the screen after
// that.
Vector2 CityMenu::SmoothMoveTo(const Msg::WorldNodeData& node) {
    const auto view = Camera::Main();
    const Vector2 screen(Screen::Width(), Screen::Height()), point(view->WorldToScreen(followPosition));
    const Vector2 margin =
        glm::min(kRoomAroundOwnCity * MenuScale(*view) * UIManager::GetCanvas()->ScaleFactor(), screen / 2.f);
    const Vector2 inside = glm::clamp(point, margin, screen - margin);
    const bool isOwnCity = OvrenUtils::GetGameDataTypeById(node.type) == GameDataType::Chapter_Main_City &&
                           Model<PlayerInfoModel>()->IsMe(node.userId);
    if (!isOwnCity || inside.x == point.x || inside.y == point.y) return point;
    const auto camera = WorldCameraController::Instance();
    const Vector3 way = followPosition - WorldCameraController::GetCameraFocus(inside - screen / 2.f);
    camera->FocusAtLocation(camera->CameraGridPosition() + way, WorldCameraController::kCloseDistance, 1,
                            /*interruptCurrentTween=*/true, /*clamped=*/false, {}, /*delayCallback=*/false);
    return inside;
}

// Moves the menu so far from `point` that none of it lies behind the buttons, the resources or the edge of the screen.
// It keeps that distance while the map is dragged. Near the upper edge, the panel goes below the buttons if there is
// room. So the menu stays around its node instead of covering it.
void CityMenu::PushIntoScreen(Vector2 point, size_t buttons) {
    const float unit = UIManager::GetCanvas()->ScaleFactor(), size = MenuScale(*Camera::Main()) * unit;
    const Vector2 screen(Screen::Width(), Screen::Height());
    const bool isOverTools = point.x - kBesideAndBelow.x * size < kToolsOfTheMap.x * unit;
    const float covered = (isOverTools ? kToolsOfTheMap.y : kRowOfButtons) * unit;
    const float below = buttons == 2 ? kBelowTwoButtons : kBesideAndBelow.y;
    const Vector2 lowest =
        glm::min(Vector2(kBesideAndBelow.x, below) * size + Vector2(kToolsAtTheLeft * unit, covered), screen / 2.f);
    Vector2 highest =
        glm::max(screen - kBesideAndAbove * size - Vector2(kEntriesAtTheRight, kRowOfResources) * unit, screen / 2.f);
    UIRect& panel = *menuCenter->Owner().Rect();
    const float panelBelow = PanelBelow(buttons);
    if (point.y > highest.y + kSmallPush * size && point.y - (panelBelow + kHalfPanel) * size > covered) {
        panel.SetAnchoredPosition({0, -panelBelow});
        highest.y = screen.y - kAboveButtons * size - kRowOfResources * unit;
    }
    const Vector2 middle = glm::clamp(point, lowest, highest);
    offset += Vector3(middle - point, 0);
    panel.SetAnchoredPosition({0, std::min(panel.AnchoredPosition().y, HighestPanel(middle.y))});
}

// Returns how high over the menu's middle the panel can stand without covering the resources.
float CityMenu::HighestPanel(float middle) const {
    const float unit = UIManager::GetCanvas()->ScaleFactor();
    return (Screen::Height() - kRowOfResources * unit - middle) / (MenuScale(*Camera::Main()) * unit) - kHalfPanel;
}

void CityMenu::OnLateFrame() {
    NodeDataHudControl(true);  // hides the node's HUD in each frame, because new data and drags show it again
    if (const auto troop = GetQueueTarget()) {
        if (!troop->Owner().IsActive()) return Hide(/*instant=*/false);
        followPosition = troop->PlaceOfAction();
        if (troop->IsFighting() != isAtFight_) MakeRoomForFight(!isAtFight_);
    }
    if (const auto node = NodeData()) {
        const bool wasThere =
            std::exchange(isNodeThere_, bool(WorldNodeCacheManager::Instance()->GetNodeData(*node->point)));
        if (wasThere && !isNodeThere_) return Hide(/*instant=*/false);  // the node was beaten, or has moved away
    }
    if (followPosition == Vector3(0)) return OvrenDebug::LogWarning("follow target lost!!!");
    if (Input::Current().IsTapping()) return;  // during a tap, the pressed button must not move away
    const Vector3 before = Owner().Position();
    Place();
    if (GetQueueTarget() || WorldCameraController::Instance()->IsFocusActive()) return;
    // Closes the menu once the player has zoomed out so far that its node is an icon, or has moved the map so far that
    // the menu would lie under the controls of the main screen.
    const bool isMoved = glm::distance(Owner().Position(), before) > kLeastMove;
    if ((NodeData() && !WorldMapManager::Instance()->IsViewLevel1()) || (isMoved && IsCovered()))
        MapCityMenuManager::Instance()->HideMenu();
}

bool CityMenu::IsCovered() const {
    return NameRoom::IsCovered(*menuCenter->Owner().Rect()) ||
           std::ranges::any_of(Owner().GetComponentsInChildren<Button>(),
                               [](const auto& button) { return NameRoom::IsCovered(*button->Owner().Rect()); });
}

void CityMenu::MakeRoomForFight(bool isFight) {
    isAtFight_ = isFight;
    const float highest = std::max(HighestPanel(Owner().Position().y), kPanelAbove);
    menuCenter->Owner().Rect()->SetAnchoredPosition({0, isFight ? std::min(kPanelAboveFight, highest) : kPanelAbove});
    menuButton->Owner().Rect()->SetAnchoredPosition({0, isFight ? -kButtonsBelowFight : 0});
}

void CityMenu::Place() {
    const auto camera = Camera::Main();
    if (!camera || followPosition == Vector3(0)) return;
    const Vector3 point = camera->WorldToScreen({followPosition.x, 0, followPosition.z});
    Owner().SetPosition(Vector3(point.x, point.y, 0) + offset);
    if (const float scale = MenuScale(*camera); Owner().LocalScale().x != scale) Owner().SetLocalScale(Vector3(scale));
}

void CityMenu::Show() {
    CancelCall(&CityMenu::Deactivate);
    Owner().SetActive(true);
    TapJudge::Current().NoteRingOpened();
    if (uiTween) uiTween->OnEnter();
    OnShowAction();
}

void CityMenu::Hide(bool instant) {
    Clear();
    if (instant) return Deactivate();
    if (uiTween) uiTween->OnLeave();
    CallAfter(kMenuLeaveTime, &CityMenu::Deactivate);
}

bool CityMenu::IsClosed() const { return !menuCenter->Owner().IsActive(); }

void CityMenu::Clear() {
    NodeDataHudControl(false);
    menuCenter->Clear();
    menuCenter->Owner().SetActive(false);
    menuButton->SetButtonGray(false);
    menuButton->HideButton();
    followPosition = Vector3(0);
    SetFollowMarching(false);
}

void CityMenu::Deactivate() {
    Owner().SetActive(false);
    std::exchange(OnHideAction, {})();
}

void CityMenu::OnDestroy() {
    SetFollowMarching(false);
    OvrenEventManager::SendMessage(EventName::Open_UI, std::string(kTemplate));
}
