#include "city/scene/FanPopup.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainChooseState.h"
#include "city/scene/OverScene.h"
#include "city/scene/ZNRtsCameraController.h"
#include "content/AssetManager.h"
#include "engine/input/Input.h"
#include "engine/input/TapJudge.h"
#include "engine/render/Camera.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/Tween.h"
#include "ui/windows/UIManager.h"

BIND(FanPopup, fanBtns, BuildingName, BuildingMiniIcon, uiTween, degree, FollowMinScale, FollowMaxScale,
     ScalarPerDistance)

void FanPopup::OnCreate() {
    BaseUI::OnCreate();
    for (const auto& button : fanBtns) button->btn->onClick.Add(this, &FanPopup::DeactivateInCode);
}

// ---- The buttons of the ring

void FanPopup::Init(const InitInfo& info) {
    if (IsShow()) ShowSigns(true);
    if (!Model<BuildingInfoModel>()->IsSwapBuildingState) TargetBlockId = info.blockId;
    ShowMiniIcon(*BuildingMiniIcon, info.buildingMiniIcon);
    BuildingName->SetText(LocalizationMgr::GetTextForKey(info.buildingName));
    if (info.buttons.size() <= fanBtns.size()) {
        fanCount = static_cast<int>(info.buttons.size());
        for (int i = 0; i < fanCount; ++i) fanBtns[i]->Init(info.buttons[i], info.blockId);
    }
    ApplySettings();
    Owner().SetActive(false);
    OnShowAction = {};
    std::exchange(OnHideAction, {})();
}

void FanPopup::ShowMiniIcon(Image& icon, const std::string& name) {
    const bool hasIcon = name.find_first_not_of(" \t\r\n") != std::string::npos && name != "na";
    icon.Owner().SetActive(hasIcon);
    if (hasIcon) icon.SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_CityButton));
}

Handle<FanButton> FanPopup::FindButton(std::string_view label) const {
    for (int i = 0; i < fanCount; ++i)
        if (fanBtns[i]->btnStr == label) return fanBtns[i];
    return nullptr;
}

// Spreads the ring's buttons evenly to both sides of its middle, and hides the unused ones.
void FanPopup::ApplySettings() {
    const int first = -degree * (fanCount - 1) / 2;
    for (int i = 0; i < static_cast<int>(fanBtns.size()); ++i) {
        fanBtns[i]->SetLocalEulerAngles(static_cast<float>(first + i * degree));
        fanBtns[i]->Owner().SetActive(i < fanCount);
    }
}

// ---- Coming and going

void FanPopup::Show() {
    Owner().SetActive(true);
    ShowSigns(false);
    Follow();
    isLeaving_ = false;
    TapJudge::Current().NoteRingOpened();
    uiTween->OnEnter();
    OnShowAction();
}

void FanPopup::Hide(bool instant) {
    if (!IsShow()) return;
    if (instant) return DeactivateInCode();
    isLeaving_ = true;
    uiTween->RewindHandle = {this, &FanPopup::Deactivate};
    uiTween->OnLeave();
}

// Switches the ring off after the leave animation, unless the ring has been shown again meanwhile.
void FanPopup::Deactivate() {
    if (isLeaving_) DeactivateInCode();
}

void FanPopup::DeactivateInCode() {
    if (IsShow()) ShowSigns(true);
    Owner().SetActive(false);
    std::exchange(OnHideAction, {})();
    MainChooseState::ClearChooseState();
}

// Shows or hides the signs at the ring's building for its level and for a possible upgrade, because the ring's buttons
// would cover them.
void FanPopup::ShowSigns(bool isShown) {
    const auto city = CityManager::GetInstance();
    const auto land = city ? city->GetMainPlainLandByBlockId(TargetBlockId) : nullptr;
    if (!land) return;
    land->ShowLevelNum(isShown);
    land->SetUpgradeModelStatus(isShown && land->IsCanUpgradeNow());
}

void FanPopup::HidePopUPByBlockId(int blockId) {
    if (IsShownAround(blockId)) DeactivateInCode();
}

// ---- Following the building

void FanPopup::RegisterFollowTarget(Handle<SceneObject> target, Vector3 offset) {
    _targetTransform = std::move(target);
    _targetOffset = offset;
}

void FanPopup::SetRectAnchoredPosition(Vector2 position) { Owner().Rect()->SetAnchoredPosition(position); }

// Moves the ring with its target, except while a finger presses the screen. Otherwise a button could slip away from the
// finger.
void FanPopup::OnLateFrame() {
    if (!Input::Current().IsTapping()) Follow();
}

void FanPopup::Follow() {
    if (!_targetTransform || !Camera::Main()) return;
    PlaceOverScene(Owner(), _targetTransform->Position() + _targetOffset);
    const float scale = FollowScale();
    if (Owner().LocalScale().x != scale) Owner().SetLocalScale(Vector3(scale));
}

float FanPopup::FollowScale() const {
    const auto camera = Camera::Main();
    const auto city = ZNRtsCameraController::Instance();
    const bool isFlat = camera->isOrthographic || !city;
    const float size = camera->orthographicSize == 0 ? 1 : camera->orthographicSize;
    const float scale =
        isFlat ? 100 / size : FollowMinScale + ScalarPerDistance * city->GetScalar(city->GetPerspectiveDistance());
    return std::clamp(scale, FollowMinScale, FollowMaxScale);
}
