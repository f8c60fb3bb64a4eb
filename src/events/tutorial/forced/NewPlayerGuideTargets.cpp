// The part of NewPlayerGuide for the steps that point at a control of a window.
#include "app/App.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "events/tutorial/pointer/MoveHandAnimationLogic.h"
#include "gds/BuildingLevel.h"
#include "gds/InitialGuide.h"
#include "hero/recruit/rescue/RescueTouchMove.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"
#include "ui/windows/UIName.h"
#include "world/menus/CityMenu.h"

namespace {

// Seconds until an opened window or list stands still.
constexpr double kWindowSettles = 0.6, kListSettles = 0.2, kHeroListSettles = 1.5;
constexpr int kMoreCellSearches = 10;
constexpr float kAreaMargin = 50;

Handle<SceneObject> ObjectOf(const Handle<Component>& component) { return component ? &component->Owner() : nullptr; }

// Returns the area that takes the touch. "Tap to continue" stands for its whole window.
Handle<SceneObject> TouchAreaOf(const Handle<SceneObject>& target) {
    const auto window = target->Name() == "goOn" ? target->GetComponentInParents<BaseUI>() : nullptr;
    return window ? Handle(&window->Owner()) : target;
}

}  // namespace

// ---- Finding controls by their names

bool NewPlayerGuide::HasNamedTarget() const { return GuideManager::IsGiven(guide->GetUseButton()); }

// Returns the step's target inside `root`, or logs that it is missing.
Handle<SceneObject> NewPlayerGuide::FindTarget(const Handle<SceneObject>& root) const {
    if (!HasNamedTarget()) {
        OvrenDebug::Log(fmt::format("{} ---------", guide->GetID()));
        return nullptr;
    }
    const auto found = root ? root->FindInside(guide->GetUseButton(), /*inactiveToo=*/false) : nullptr;
    if (!found) OvrenDebug::Log(fmt::format("{}cannot find the uiName：{}", guide->GetID(), guide->GetUseButton()));
    return found;
}

// Points at the step's target inside `root`. If the target is missing, counts a failed search; after too many of them,
// the step ends without it. With `isPatient`, a target that the step names may still appear, so its absence isn't
// counted.
Handle<SceneObject> NewPlayerGuide::PointInside(const Handle<SceneObject>& root, double delay, bool isPatient) {
    const auto target = FindTarget(root);
    if (target) {
        StartRoutine(InitUIEffect(target, TouchAreaOf(target), nullptr, delay));
        StopCheckAuto();
    } else if (!isPatient || !HasNamedTarget()) {
        CheckFindNullTimes();
    }
    return target;
}

void NewPlayerGuide::PointAtOnce(const Handle<SceneObject>& target) {
    AddClickArea(target);
    InitEffect(target);
    StopCheckAuto();
}

Handle<BaseUI> NewPlayerGuide::FindUIObject(bool isUseBaseUi) {
    const auto window = UIManager::GetCurrentUI();
    PointInside(ObjectOf(window), kWindowSettles, isUseBaseUi);
    return window;
}

Handle<UIRect> NewPlayerGuide::FindUiRectTransform() {
    const auto target = PointInside(ObjectOf(UIManager::GetCurrentUI()), 0, /*isPatient=*/false);
    return target ? target->Rect() : nullptr;
}

void NewPlayerGuide::FindRescueUI(bool isUseBaseUi) {
    PointInside(SceneObject::Find(fmt::format("{}(Clone)", UIName::UI_RescueUI)), kWindowSettles, isUseBaseUi);
}

void NewPlayerGuide::FindUIBack() {
    const auto target = FindTarget(UIManager::GetTopRootUI());
    target ? PointAtOnce(target) : CheckFindNullTimes();
}

void NewPlayerGuide::FindBuildingCityBtn() {
    if (!UIManager::GetCityCurUI()) UIManager::CloseAllUi(false);
    const auto screen = UIManager::GetCityCurUI();
    if (const auto target = FindTarget(screen)) return PointAtOnce(target);
    if (!screen || !HasNamedTarget()) return CheckFindNullTimes();
    if (guide->GetUseButton() == "CityMapBtn" && App::GetGameMode() == GameMode::City) CompleteCurrentStep();
}

Routine NewPlayerGuide::FindWorldMapHudButton(double delay) {
    const int step = StepsEnded();
    co_await Seconds(delay);
    if (step != StepsEnded()) co_return;
    const auto target = FindTarget(ObjectOf(SceneObject::FindComponent<CityMenu>()));
    if (!target) co_return;
    StartRoutine(InitUIEffect(target, nullptr, kWindowSettles));
    FinishOnTap();
    StopCheckAuto();
}

// Points at the button that constructs the building. The construction time is added to the step's waiting time.
void NewPlayerGuide::BuildOneBuilding() {
    FindUIObject(false);
    const int first = OvrenUtils::GetBuldingLevelIdForBuildType(guide->GetBuildingId(), 1);
    if (const auto row = BuildingLevelManager::Instance()->GetDataByID(first)) waitClickTime += row->GetCostTime_S();
    FinishOnTap();
}

// ---- Pointing at a cell of a list

void NewPlayerGuide::SelectTheItemdataInBaseUi() {
    StartRoutine(SelectScrollIndex(kListSettles));
    FinishOnTap();
}

Routine NewPlayerGuide::SelectScrollIndex(double delay) {
    if (std::exchange(isInScroll, true)) co_return;
    const int step = StepsEnded(), key = guide->GetBuildingId();
    co_await RealSeconds(delay);
    if (!UIManager::GetCurrentUI()) co_await RealSeconds(kListSettles);
    const auto window = UIManager::GetCurrentUI();
    const std::string windowName = window ? window->Name() : "";
    if (window && window->uiName == UIName::UI_HeroList) co_await RealSeconds(kHeroListSettles);
    auto cell = window ? window->GetCellObject(key) : nullptr;
    for (int again = 0; window && !cell && again < kMoreCellSearches; ++again) {
        co_await RealSeconds(kListSettles);
        if (window) cell = window->GetCellObject(key);
    }
    if (step != StepsEnded()) co_return;

    isInScroll = false;
    auto target = ObjectOf(cell);
    if (cell && guide->GetUseButton() != "na") {
        target = target->FindInside(guide->GetUseButton(), /*inactiveToo=*/false);
        target ? StopCheckAuto() : OvrenDebug::LogError(cell->Name() + "not find :" + guide->GetUseButton());
    }
    if (target) {
        StartRoutine(InitUIEffect(target, nullptr, kListSettles));
    } else {
        OvrenDebug::LogError(fmt::format("{}not find :{}", windowName, key));
        CheckFindNullTimes();
    }
}

// ---- Lessons in the sky in which heroes are found

void NewPlayerGuide::ShowHowToSearchSky() {
    const int width = Screen::Width(), middle = Screen::Height() / 2;
    MoveHandAnimationLogic::Create(&Owner())->PlayHandAnimation(Vector3(width / 3, middle, 0),
                                                                Vector3(2 * width / 3, middle, 0));
    if (const auto sky = SceneObject::FindComponent<RescueTouchMove>())
        sky->SetFtueCB({this, [this, place = currentStepNum] {
                            if (place != currentStepNum) return;
                            CancelCall(&NewPlayerGuide::StartNextStep);
                            SaveStep(0);
                        }});
    SaveStep(WholeSecondsToWait());
}

void NewPlayerGuide::PointInSky() {
    if (const auto hand = SceneObject::Find("ef_UI_MoveHand(Clone)")) hand->Destroy();
    if (const auto sky = SceneObject::FindComponent<RescueTouchMove>()) sky->SetFtueCB(nullptr);
    FindRescueUI(false);
    FinishOnTap();
    isShowHighLight = false;
}

// ---- Pointing at an area with a frame

void NewPlayerGuide::SelectAreaAction() {
    const int step = StepsEnded();
    const auto element = FindUiRectTransform();
    if (!element) {
        if (step == StepsEnded()) CheckFindNullTimes();  // the first failed search may have ended the step already
        return;
    }
    const auto frame = GuideManager::FrameAround(&element->Owner(), kAreaMargin);
    maskManager->ClearAllClickArea();
    AddClickArea(frame);
    clickFinishHandler = [this, frame] {
        if (frame) frame->Destroy();
        ClickButtonFinish();
    };
}

void NewPlayerGuide::SelectMoveAreaAction() {
    const auto element = FindUiRectTransform();
    if (!element) return;
    const auto hand = MoveHandAnimationLogic::Create(&element->Owner());
    hand->PlayHandAnimation(&element->Owner(), /*isLocal=*/true);
    maskManager->ClearAllClickArea();
    maskManager->AddClickArea(hand->ButtonRect);
    clickFinishHandler = [this, hand] {
        if (hand) hand->Owner().Destroy();
        ClickButtonFinish();
    };
}
