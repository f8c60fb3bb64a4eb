#include "ui/windows/BaseUI.h"

#include "engine/input/Input.h"
#include "engine/input/TapJudge.h"
#include "engine/input/TouchHold.h"
#include "ui/windows/Tween.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowTopBar.h"
#include "ui/windows/WindowTutorial.h"

BIND(PrefabUiInfo, uiType, isShowBackButton, isShowResourceHud, canvasGroup)
BIND(BaseUI, PrefabsUiInfo, tweens, delayBackNotifyTime, playAnimationsOnLeave, uiSound, helpPage, IsNotIgoreRaycasts,
     CloseUI, CloseOnlyInCode, OpenHelp, OpenHelpDetail, AnimationStarNotify, AnimationCompleteNotify)

namespace {

constexpr float kEnterTime = 0.2f;  // seconds before a window without animations takes touches
constexpr float kHiddenAlpha = 0.01f;

bool IsNone(std::string_view text) { return text.empty() || EqualsIgnoringCase(text, "na"); }

}  // namespace

// ---- Opening ----

void BaseUI::Init(const Values& parameters) {
    Owner().SetActive(true);
    phase_ = Phase::Entering;
    UIManager::Instance()->onOpening();
    PrefabsUiInfo.canvasGroup = Owner().GetOrAddComponent<CanvasGroup>();
    if (!tweens) tweens = GetComponent<Tween>();
    UngisterHandler();
    eventHandle.clear();
    Owner().SetParent(UIManager::GetRootFor(PrefabsUiInfo.uiType));
    CheckPrefabSetting();
    InitUIData(parameters);
    // InitUIData may have closed the window because there was nothing to show.
    if (phase_ == Phase::Entering && Owner().IsActiveInScene()) Enter();
}

void BaseUI::Enter() {
    TapJudge::Current().NoteWindowOpened();
    PlayEnterAnimation();
    if (!IsNotIgoreRaycasts) StartRoutine(HoldTouches());
    if (const auto tutorial = UIManager::Instance()->GetTutorial()) tutorial->OnWindowOpened();
    if (!IsNone(uiSound)) PlayBtnSFXByName(uiSound);
    OvrenEventManager::SendMessage(EventName::Open_UI, uiName);
}

void BaseUI::HideScene() {
    // Windows that fill the screen hide the city. The window for an upgrade doesn't, because the player must see the
    // building behind it.
    if (uiName != UIName::UI_BuildingLevelUp) cover_.HideCity();
    cover_.HideWorld();
}

void BaseUI::PlayEnterAnimation() {
    float time = kEnterTime;
    if (phase_ == Phase::Hidden) phase_ = Phase::Entering;
    if (tweens && phase_ == Phase::Entering) {
        tweens->FromUiPosition = uiFromLocalPosition;
        tweens->OnEnter();
        time = tweens->GetAnimationTime();
    }
    StartRoutine(WaitForEnter(time));
}

Routine BaseUI::WaitForEnter(float seconds) {
    co_await RealSeconds(seconds);
    if (phase_ == Phase::Hidden) co_return;  // the main screen has left meanwhile
    phase_ = Phase::Open;
    // The scene is hidden only now, because the window was still transparent before.
    if (PrefabsUiInfo.uiType == UIType::TypeMenu) HideScene();
}

// Blocks touches until the window can be seen. If it has opened by itself, the player may be about to tap something
// else, and needs some more time to notice it.
Routine BaseUI::HoldTouches() {
    constexpr double kAnswersTap = 1, kTimeToNotice = 0.7;
    const TouchHold hold;
    const bool isUnasked = Input::Current().RestTime() > kAnswersTap;
    const double start = Clock::RealTime();
    while (phase_ == Phase::Entering || (isUnasked && Clock::RealTime() - start < kTimeToNotice)) co_await NextFrame();
}

void BaseUI::CheckPrefabSetting() {
    IWindowTopBar::Arrange(PrefabsUiInfo.isShowBackButton, PrefabsUiInfo.isShowResourceHud);
}

// ---- While another window covers this one ----

void BaseUI::OnPause(const PrefabUiInfo& newUI, const std::string&) {
    const UIType type = PrefabsUiInfo.uiType;
    if (newUI.uiType == UIType::TypeMenu && (type == UIType::TypeMenu || type == UIType::TypeScene))
        Owner().SetActive(false);
}

void BaseUI::OnResume() {
    isCovered = isAside_ = false;
    ShowAgain();
}

void BaseUI::ShowAgain() {
    const bool hasSlept = !Owner().IsActive();
    Owner().SetActive(true);
    // If the window was covered while it entered, WaitForEnter was stopped. It is started again, so that the window can
    // finish entering.
    if (hasSlept && phase_ == Phase::Entering && Owner().IsActiveInScene()) StartRoutine(WaitForEnter(kEnterTime));
    CheckPrefabSetting();
}

void BaseUI::StepAside(bool isAside) {
    if (isAside && !Owner().IsActive()) return;  // already hidden by other code, which will show it again
    if (std::exchange(isAside_, isAside) == isAside) return;
    isAside ? Owner().SetActive(false) : ShowAgain();
}

void BaseUI::HideCanvasGroup() { PrefabsUiInfo.canvasGroup->SetAlpha(kHiddenAlpha); }

void BaseUI::ShowCanvasGroup() {
    if (PrefabsUiInfo.canvasGroup) PrefabsUiInfo.canvasGroup->SetAlpha(1);
}

// ---- Closing ----

void BaseUI::CloseUI() {
    if (!UIManager::TakeClose()) return;
    CloseImmediate(false);
    OnClosedByPlayer();
}

void BaseUI::CloseImmediate(bool closeNow) {
    if (MustBeAnswered()) return;
    if (phase_ != Phase::Leaving) OnExit();
    if (closeNow) DestoryUI();
}

void BaseUI::OnExit() {
    UIManager::Forget(*this);
    TapJudge::Current().NoteWindowGone(Owner());
    cover_.Lift();
    // From now on the window must not react to anything. A second tap must not repeat its actions.
    StopAllRoutines();
    CancelAllCalls();
    UngisterHandler();
    PrefabsUiInfo.canvasGroup->SetInteractable(false);
    std::exchange(phase_, Phase::Leaving) == Phase::Open ? PlayLeaveAnimation() : RewindHandle();
    OvrenEventManager::SendMessage(EventName::Close_UI, uiName);
}

// Plays the leave animation. The main screen also plays it without closing, and enters again later.
void BaseUI::PlayLeaveAnimation() {
    if (phase_ == Phase::Entering || phase_ == Phase::Hidden) return;
    if (phase_ == Phase::Open) phase_ = Phase::Hidden;
    if (!tweens) return RewindHandle();
    tweens->FromUiPosition = uiFromLocalPosition;
    tweens->RewindHandle = {this, &BaseUI::RewindHandle};
    if (playAnimationsOnLeave)
        tweens->OnLeave();
    else
        tweens->OnLeaveWithOutAnimations();
}

void BaseUI::RewindHandle() {
    if (phase_ == Phase::Leaving) CallAfter(delayBackNotifyTime, &BaseUI::DelayDestoryUI);
}

void BaseUI::DelayDestoryUI() {
    std::exchange(playBackNotify, {})();
    DestoryUI();
}

void BaseUI::DestoryUI() { Owner().DestroyNow(); }

void BaseUI::OnDestroy() {
    UngisterHandler();
    // If the window was destroyed without its leave animation, the window below hasn't been resumed yet.
    if (playBackNotify) UIManager::WakeBelow();
    const auto top = UIManager::GetCurrentUI();
    if (top && top->uiName == UIName::UI_City && top.Get() != this)
        OvrenEventManager::SendMessage(EventName::ShowCityUI);
}

// ---- Events ----

void BaseUI::AddEventHandler(EventName name, OvrenEventHandle handler) {
    if (eventHandle.try_emplace(name, handler).second) OvrenEventManager::RegisterMessage(name, std::move(handler));
}

void BaseUI::RegisterHandler() {
    UngisterHandler();
    for (const auto& [name, handler] : eventHandle) OvrenEventManager::RegisterMessage(name, handler);
}

void BaseUI::UngisterHandler() {
    for (const auto& [name, handler] : eventHandle) OvrenEventManager::UnRegisterMessage(name, handler);
}

// ---- Help, and cells for guides ----

void BaseUI::OpenHelp(int id) { UIManager::OpenMenuUI(UIName::UI_Help, {id}); }

Handle<BaseItemData> BaseUI::GetCellObject(const Value&) { return nullptr; }
Vector3 BaseUI::GetCellPosition(const Value&) { return Vector3(0); }
void BaseUI::ScrollToCell(const Value&) {}
