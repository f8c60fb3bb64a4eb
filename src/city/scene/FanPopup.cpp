#include "city/scene/FanPopup.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainChooseState.h"
#include "city/scene/OverScene.h"
#include "city/scene/ZNRtsCameraController.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/content/Template.h"
#include "engine/controls/Button.h"
#include "engine/render/Camera.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/Tween.h"
#include "ui/windows/UIManager.h"

BIND(FanPopup, fanBtns, BuildingName, BuildingMiniIcon, uiTween, degree, FollowMinScale, FollowMaxScale,
     ScalarPerDistance)

Handle<FanPopup> FanPopup::Instance() {
    if (!instance_)
        instance_ = AssetManager::Instance()
                        ->LoadPrefab(UIName::UI_FanPopup)
                        ->Instantiate(UIManager::GetSceneRoot())
                        ->GetComponent<FanPopup>();
    return instance_;
}

Handle<FanPopup> FanPopup::ShownAround(int blockId) {
    return instance_ && instance_->IsShow() && instance_->targetBlockId_ == blockId ? instance_ : nullptr;
}

void FanPopup::OnCreate() {
    for (const auto& button : fanBtns) button->btn->onClick.Add(this, &FanPopup::DeactivateInCode);
    UIManager::Instance()->onOpening.Add(this, &FanPopup::Hide);
    Model<JobModel>()->onBlockChanged.Add(this, &FanPopup::HidePopUPByBlockId);
    Owner().SetActive(false);
}

// ---- Filling it

void FanPopup::Init(const InitInfo& info) {
    if (IsShow()) ShowSigns(true);
    if (!Model<BuildingInfoModel>()->IsSwapBuildingState) targetBlockId_ = info.blockId;
    const bool hasIcon =
        info.buildingMiniIcon.find_first_not_of(' ') != std::string::npos && info.buildingMiniIcon != "na";
    BuildingMiniIcon->Owner().SetActive(hasIcon);
    if (hasIcon)
        BuildingMiniIcon->SetSprite(
            AssetManager::Instance()->LoadSpriteFromAtlas(info.buildingMiniIcon, AssetManager::Atlas_CityButton));
    BuildingName->SetText(LocalizationMgr::GetTextForKey(info.buildingName));
    fanCount = static_cast<int>(std::min(info.buttons.size(), fanBtns.size()));
    for (int i = 0; i < fanCount; ++i) fanBtns[i]->Init(info.buttons[i], info.blockId);
    ApplySettings();
    Owner().SetActive(false);
}

// Spreads the buttons evenly to both sides of the middle.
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
    OnLateFrame();
    isLeaving_ = false;
    uiTween->OnEnter();
}

void FanPopup::Hide() {
    if (!IsShow()) return;
    isLeaving_ = true;
    uiTween->RewindHandle = {this, &FanPopup::Deactivate};
    uiTween->OnLeave();
}

// It may have been shown again in the meantime.
void FanPopup::Deactivate() {
    if (isLeaving_) DeactivateInCode();
}

void FanPopup::DeactivateInCode() {
    if (IsShow()) ShowSigns(true);
    Owner().SetActive(false);
    MainChooseState::ClearChooseState();
}

// What stands in front of the building would lie under the buttons.
void FanPopup::ShowSigns(bool isShown) {
    const auto city = CityManager::GetInstance();
    const auto land = city ? city->GetMainPlainLandByBlockId(targetBlockId_) : nullptr;
    if (!land) return;
    land->ShowLevelNum(isShown);
    land->SetUpgradeModelStatus(isShown && land->IsCanUpgradeNow());
}

void FanPopup::HidePopUPByBlockId(int blockId) {
    if (IsShow() && targetBlockId_ == blockId) DeactivateInCode();
}

// ---- Following the building

void FanPopup::RegisterFollowTarget(Handle<SceneObject> target, Vector3 offset) {
    _targetTransform = std::move(target);
    _targetOffset = offset;
}

void FanPopup::OnLateFrame() {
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
    const float scale = isFlat ? 100 / size : FollowMinScale + ScalarPerDistance * city->GetNearness();
    return std::clamp(scale, FollowMinScale, FollowMaxScale);
}
