/*
 * Keeps the open windows in mUIStack, whose last living entry is the top one. OpenUI creates a
 * window from its template, inserts it at its place in the stack, may pause the one it covers, and
 * passes on the parameters; the question helpers build on it. Closing by code takes a window off
 * the stack before it closes. PlayBackAnimationNotify and WakeBelow then restore the top bar and
 * resume the window that has come to the top. Reward pop-ups, notices, the power tip and the video
 * player are held outside the stack.
 */
#include "ui/windows/UIManager.h"

#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/input/TouchRouter.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/CenterNoticeLogic.h"
#include "ui/windows/ConfirmPopup.h"
#include "ui/windows/ConfirmPopupWithTwoButton.h"
#include "ui/windows/MarQueesUI.h"
#include "ui/windows/RewardPopup.h"
#include "ui/windows/WindowTopBar.h"
#include "ui/windows/WindowTutorial.h"

BIND(UIManager, mCanvas, canvasOne, sceneRoot, menuRoot, topRoot, windowRoot, HUDRoot, FloorRoot, GuideRoot, marQuees)

namespace {

constexpr float kCardFlightTime = 0.3f;
// Seconds in which the player can close only one window, for example by a double tap.
constexpr double kTimeBetweenCloses = 0.5;

// Returns whether the scene opens this window itself. Such windows lie below all others, even below those that were
// opened while the scene was loading.
bool IsGroundWindow(std::string_view uiName) {
    return uiName == UIName::UI_TopBar || uiName == UIName::UI_FanPopup || uiName == UIName::UI_City ||
           uiName == UIName::UI_Battle;
}

// Shows or hides each part of the top bar. The highest window that sets the part decides.
void RestoreTopBar(const std::vector<Handle<BaseUI>>& windows) {
    // Each part is searched separately, so the back button may follow one window and the resource
    // display another. If no window sets a part, TypeNone is passed on.
    const auto wanted = [&](UIPopupObjType PrefabUiInfo::*part) {
        for (const auto& window : std::views::reverse(windows))
            if (window && window->GetPrefabUiInfo().*part != UIPopupObjType::TypeNone)
                return window->GetPrefabUiInfo().*part;
        return UIPopupObjType::TypeNone;
    };
    IWindowTopBar::Arrange(wanted(&PrefabUiInfo::isShowBackButton), wanted(&PrefabUiInfo::isShowResourceHud));
}

}  // namespace

// ---- Opening ----

Handle<BaseUI> UIManager::OpenMenuUI(std::string_view uiName, const Values& parameters) {
    return OpenUI(uiName, parameters, /*transCM=*/false);
}
Handle<BaseUI> UIManager::OpenPopupByName(std::string_view uiName, const Values& parameters) {
    return OpenUI(uiName, parameters, /*transCM=*/false);
}
Handle<BaseUI> UIManager::OpenMenuChangeCM(std::string_view uiName, const Values& parameters) {
    return OpenUI(uiName, parameters, /*transCM=*/true);
}

// Returns nothing if the template is missing, has no BaseUI, or MayOpen refuses. These checks come
// before Instantiate, so a refused call leaves no object behind. If Init throws, the error is
// logged, and the window stays open and is returned.
Handle<BaseUI> UIManager::OpenUI(std::string_view uiName, const Values& parameters, bool transCM) {
    const Ref<Template> prefab = AssetManager::Instance()->LoadPrefab(uiName);
    if (!prefab || !prefab->FindClass(BaseUI::StaticClass())) {
        OvrenDebug::LogError(std::string(uiName) + ":的预设不存在！");
        return nullptr;
    }
    UIManager& manager = *Instance();
    const auto uiType = prefab->Read("uiType").As<UIType>();
    if (!manager.MayOpen(uiName, uiType)) return nullptr;

    const auto window = prefab->Instantiate(GetRootFor(uiType))->GetComponent<BaseUI>();
    window->playBackNotify = {&manager, &UIManager::PlayBackAnimationNotify};
    window->uiName = uiName;
    window->uiFromLocalPosition = manager.buttonClickPosition;
    // Must be read before the insertion, after which the new window may be the top. The call also
    // drops destroyed windows from the end of the stack.
    const auto top = GetCurrentUI();
    auto& stack = manager.mUIStack;
    // The new window goes below the first entry for which this holds. In a stack of city, menu and
    // a question that must be answered, a further menu lands between the menu and the question,
    // but a ground window lands between the city and the menu.
    const auto liesAbove = [&](const Handle<BaseUI>& open) {
        return open && (open->MustBeAnswered() || (IsGroundWindow(uiName) && !IsGroundWindow(open->uiName)));
    };
    const auto place = std::ranges::find_if(stack, liesAbove);
    const bool isOnTop = place == stack.end();
    stack.insert(place, window);
    // Either the former top is now covered or, if the new window was inserted further down, the
    // new one itself. PlayBackAnimationNotify later resumes a window only if this is set.
    if (const auto covered = isOnTop ? top : window) covered->isCovered = true;
    // The size includes the new window, so at least two entries were there before, and `top` can't
    // be empty here.
    if (isOnTop && stack.size() > 2 && !transCM) top->OnPause(window->GetPrefabUiInfo(), window->uiName);
    // If the player was typing behind the window, the text field loses the focus: the player could no longer see the
    // text.
    const auto typed = TouchRouter::Current().Selected();
    if (isOnTop && typed && typed->IsInside(manager.Owner())) TouchRouter::Current().Select(nullptr);
    try {
        window->Init(parameters);
    } catch (const std::exception& failure) {
        OvrenDebug::LogError(std::string("OpenUI Error: ") + failure.what());
    }
    if (!isOnTop && top) top->OnResume();  // the top window sets the top bar again
    PlacePopups();
    // A notice stays on top, because the player may still be reading it.
    if (manager.centerNotice) manager.centerNotice->Owner().SetLastSibling();
    OvrenUtils::SetTouchMulti(CurrentUI());
    return window;
}

// A forced tutorial can veto a window through openUIHandle, except for the types TypeScene and
// TypeTop. A window that is already on top isn't opened a second time, but the same name further
// down the stack is no obstacle.
bool UIManager::MayOpen(std::string_view uiName, UIType uiType) {
    const bool isAsked = tutorial_ && tutorial_->IsForced() && uiType != UIType::TypeScene && uiType != UIType::TypeTop;
    if (isAsked && openUIHandle && !openUIHandle(uiName)) return false;
    return uiName != GetCurrentUIName();
}

Handle<SceneObject> UIManager::Create(std::string_view templateName, const Handle<SceneObject>& parent) {
    const Ref<Template> prefab = AssetManager::Instance()->LoadPrefab(templateName);
    if (!prefab) OvrenDebug::LogError(std::string(templateName) + ":的预设不存在！");
    return prefab ? prefab->Instantiate(parent) : nullptr;
}

// ---- Questions and notices for the player ----

void UIManager::ConfirmWith(std::string_view uiName, const Values& parameters, Action callback, Action cancel,
                            bool canClose) {
    auto popup = Cast<ConfirmPopup>(OpenMenuUI(uiName, parameters));
    if (!popup) {
        // OpenMenuUI also returns nothing if this popup is already on top. It is then reused for
        // the new question. One that must be answered gives way only to a question that can't be
        // closed either.
        popup = Cast<ConfirmPopup>(GetCurrentUI());
        // If the tutorial forbids the popup, or if the open one has to be answered first, the new question counts as
        // cancelled.
        if (!popup || (popup->MustBeAnswered() && canClose)) return cancel();
        // Ends the old question while its own callbacks are still in place; they are replaced
        // below.
        popup->EndUnanswered();
        popup->Refresh(parameters);
    }
    popup->confirmCallback = std::move(callback);
    popup->cancleCallback = std::move(cancel);
    popup->ChangeCloseType(canClose);
    // A question that must be answered is shown over everything, even over stories and the tutorial.
    if (!canClose) popup->Owner().SetParent(&Instance()->mCanvas->Owner());
}

void UIManager::OpenConfirmPopupUI(const Values& parameters, Action callback, Action cancleCallBack, bool canClose) {
    ConfirmWith(UIName::UI_ConfirmPopup, parameters, std::move(callback), std::move(cancleCallBack), canClose);
}

void UIManager::OpenConfirmServerTransferUI(const Values& parameters, Action callback, Action cancleCallBack,
                                            bool canClose) {
    ConfirmWith(UIName::UI_ConfirmServerTransfer, parameters, std::move(callback), std::move(cancleCallBack), canClose);
}

// If no popup opens, neither callback is called, whereas ConfirmWith calls `cancel` for a question
// that it can't show.
void UIManager::OpenConfirmPopupWithTwoButtonUi(const Values& parameters, Action callback, Action cancel) {
    const auto popup = Cast<ConfirmPopupWithTwoButton>(OpenMenuUI(UIName::UI_ConfirmPopupWithTwoButton, parameters));
    // If such a popup is already open, it stays, and the new question is dropped: the player may be about to answer the
    // first one.
    if (!popup) return;
    popup->confirmCallback = std::move(callback);
    popup->CancleCallback = std::move(cancel);
}

void UIManager::ShowNotice(std::string_view notice) {
    if (!Instance()) return;  // the server may send a notice while the game is still starting
    UIManager& manager = *Instance();
    if (!manager.centerNotice) {
        const auto panel = Create("CenterNotice", manager.windowRoot);
        if (!panel) return;
        manager.centerNotice = panel->GetComponent<CenterNoticeLogic>();
    }
    manager.centerNotice->ShowUiNotice({notice});
    AudioManager::HearNotice();
}

void UIManager::HideNotices() {
    if (const auto& notice = Instance()->centerNotice) notice->HideAll();
}

void UIManager::ShowNoticeByLangueKey(std::string_view key, const Values& parameters) {
    ShowNotice(LocalizationMgr::GetTextForKey(key, parameters));
}

// Empty rewards are removed first. `closed` is called at once if none is left or the template is
// missing, and otherwise handed to the pop-up, so a caller can continue its work there in both
// cases.
Handle<RewardPopup> UIManager::OpenRewardsTips(Values rewards, Action closed, bool isWait) {
    std::erase_if(rewards, [](const Value& reward) { return reward.IsNothing(); });
    if (rewards.empty()) OvrenDebug::LogError("Rewards is Null");
    UIManager& manager = *Instance();
    const auto object = rewards.empty() ? nullptr : Create(UIName::UI_GetRewards, manager.windowRoot);
    if (!object) {
        closed();
        return nullptr;
    }
    const auto tips = object->GetComponent<RewardPopup>();
    // Listed before Init, so IsShowingRewards already returns true while Init runs.
    manager.li_rewardtips.push_back(tips);
    tips->CloseHandler = std::move(closed);
    tips->DestroyHandler = &UIManager::RemoveRewardTips;
    tips->Init(rewards);
    tips->CloseBlock(isWait);
    return tips;
}

void UIManager::RemoveRewardTips(Handle<RewardPopup> tips) { std::erase(Instance()->li_rewardtips, tips); }
bool UIManager::IsShowingRewards() { return !Instance()->li_rewardtips.empty(); }

void UIManager::ShowPowerTips(int64_t power) {
    const GameMode mode = AppState::GetGameMode();
    if (mode != GameMode::City && mode != GameMode::World) return;
    UIManager& manager = *Instance();
    if (!manager.powerTips) manager.powerTips = Create(UIName::UI_PowerTips, manager.windowRoot);
    if (!manager.powerTips) return;
    manager.powerTips->SetLastSibling();
    // The method is called by its name, so renaming it requires a change here, too.
    manager.powerTips->Call("PlayStartTween", {power});
}

void UIManager::ShowVideoPlayer() {
    UIManager& manager = *Instance();
    if (!manager.videoPlayer)
        manager.videoPlayer = Assets::Current().Get<Template>("ui/Video")->Instantiate(manager.windowRoot);
    manager.videoPlayer->SetActive(true);
    manager.videoPlayer->SetLastSibling();
}

void UIManager::HeroCardFlightEffect(const SceneObject& inList, const SceneObject& chosen,
                                     const Handle<SceneObject>& parent, bool isChosen, const Value& hero) {
    const auto card = Create("ExpeditionChooseHero_cell", parent);
    FlyCard(card, inList, chosen, isChosen, hero);
    for (const char* hidden : {"NameText", "selectHero"}) card->FindInside(hidden)->SetActive(false);
}

void UIManager::HeroCardFlightEffectInArch(const SceneObject& inList, const SceneObject& chosen,
                                           const Handle<SceneObject>& parent, bool isChosen, const Value& hero) {
    if (const auto card = Create("ExploreChooseHero_cell", parent)) FlyCard(card, inList, chosen, isChosen, hero);
}

// Moves a temporary card for 0.3 seconds: from the list to the chosen place if `isChosen`,
// otherwise back to the list while it fades out. The card is destroyed when the flight ends, so
// nobody has to keep it.
void UIManager::FlyCard(const Handle<SceneObject>& card, const SceneObject& inList, const SceneObject& chosen,
                        bool isChosen, const Value& hero) {
    const auto cell = card->GetComponent<BaseItemData>();
    cell->SetItem(1, hero);
    if (const auto selectable = Cast<BaseItemDataCanSelect>(cell)) selectable->CancleSelectItem();
    card->SetPosition((isChosen ? inList : chosen).Position());
    Tweener::Move(card, (isChosen ? chosen : inList).Position(), kCardFlightTime);
    if (!isChosen) Tweener::Fade(card->GetOrAddComponent<CanvasGroup>(), 0, kCardFlightTime);
    card->DestroyAfter(kCardFlightTime);
}

// ---- Closing ----

void UIManager::CloseUI() {
    // Ground windows don't react: with the city on top, nothing happens.
    if (const auto top = GetCurrentUI(); top && !IsGroundWindow(top->uiName)) top->CloseUI();
}

bool UIManager::TakeClose() {
    double& last = Instance()->closeUITime;
    const double now = Clock::RealTime();
    if (now - last <= kTimeBetweenCloses) return false;
    last = now;
    return true;
}

// Returns the highest living window that code can close. Questions that must be answered are
// passed over, so they survive CloseWithOutTime and both forms of CloseAllUi.
Handle<BaseUI> UIManager::TopForCode() {
    for (const auto& window : std::views::reverse(Instance()->mUIStack))
        if (window && !window->MustBeAnswered()) return window;
    return nullptr;
}

void UIManager::CloseWithOutTime(bool closeNow) {
    const auto top = TopForCode();
    if (!top || top->uiName == UIName::UI_City) return;
    // Taken off the stack before it closes, so that whatever the closing triggers already finds
    // the next window. In the loops of CloseAllUi, this step also makes TopForCode return another
    // window each time.
    std::erase(Instance()->mUIStack, top);
    top->CloseImmediate(closeNow);
}

// Stops at the city window and activates it, so windows below the city stay open. Without a city
// window, only questions that must be answered remain.
void UIManager::CloseAllUi(bool closeNow) {
    while (const auto top = TopForCode()) {
        if (top->uiName == UIName::UI_City) return top->Owner().SetActive(true);
        std::erase(Instance()->mUIStack, top);
        top->CloseImmediate(closeNow);
    }
}

// Closes windows from the top only while they have this type. For TypeWindow, a stack of menu,
// pop-up, pop-up loses both pop-ups; in pop-up, menu, pop-up, the menu ends the loop, and the
// lowest pop-up stays.
void UIManager::CloseAllUi(UIType uiType) {
    while (const auto top = TopForCode()) {
        if (top->uiName == UIName::UI_City) return top->Owner().SetActive(true);
        if (top->GetPrefabUiInfo().uiType != uiType) return;
        std::erase(Instance()->mUIStack, top);
        top->CloseImmediate(false);
    }
}

// Finds the window by its address and drops it from the stack without closing it. The pop-ups are
// placed again, because this may have been the menu that hid them.
void UIManager::Forget(const BaseUI& window) {
    std::erase_if(Instance()->mUIStack, [&](const Handle<BaseUI>& open) { return open.Get() == &window; });
    PlacePopups();
}

// Shows or hides the open pop-ups. They are drawn over all menus, so they are hidden while a later menu is open. The
// window directly below such a pop-up is hidden, too: the menu covers it, but has paused only the pop-up.
void UIManager::PlacePopups() {
    // The loop runs from top to bottom, so both flags describe what lies above the current window.
    // With a scene window, a pop-up and a menu on top, the menu sets isUnderMenu, the pop-up steps
    // aside, and so does the scene window directly below it. isUnderMenu then stays set, while
    // isUnderPopup holds for the next living window only.
    bool isUnderMenu = false, isUnderPopup = false;
    for (const auto& window : std::views::reverse(Instance()->mUIStack)) {
        if (!window) continue;
        const UIType type = window->GetPrefabUiInfo().uiType;
        const bool isPopup = type == UIType::TypeWindow;
        if (isPopup || (isUnderPopup && type != UIType::TypeTop)) window->StepAside(isUnderMenu);
        isUnderPopup = isPopup;
        isUnderMenu |= type == UIType::TypeMenu;
    }
}

void UIManager::PlayBackAnimationNotify() {
    const auto top = GetCurrentUI();
    if (!top) return;
    RestoreTopBar(Instance()->mUIStack);
    if (top->isCovered) top->OnResume();  // if several windows close together, the top one is resumed only once
}

void UIManager::WakeBelow() {
    if (!Instance()) return;  // at the end of the game, windows are destroyed after their manager
    PlacePopups();
    const auto below = GetCurrentUI();
    if (!below) return;
    // Before the delayed call, the window may be destroyed or another one may come to the top.
    // Both are checked, so PlayBackAnimationNotify runs only for the window that was found here.
    Instance()->CallAfter(0, [below] {
        if (below && below == GetCurrentUI()) PlayBackAnimationNotify();
    });
}

void UIManager::PlayCurrentUILeaveAnimation() {
    if (const auto top = GetCurrentUI()) top->PlayLeaveAnimation();
}

// ---- Open windows ----

Handle<BaseUI> UIManager::GetCurrentUI() {
    if (!Instance()) return nullptr;
    // This getter changes the stack: it removes destroyed windows, but only from the end. Empty
    // handles can remain further down, so loops over the stack have to test each one.
    auto& windows = Instance()->mUIStack;
    while (!windows.empty() && !windows.back()) windows.pop_back();
    return windows.empty() ? nullptr : windows.back();
}

std::string UIManager::GetCurrentUIName() {
    const auto top = GetCurrentUI();
    return top ? top->uiName : "";
}

UIType UIManager::GetCurrentUIType() {
    const auto top = GetCurrentUI();
    // Without an open window, the answer is the same as for a scene window.
    return top ? top->GetPrefabUiInfo().uiType : UIType::TypeScene;
}

bool UIManager::IsHasBaseUi(std::string_view uiName) {
    const auto& windows = Instance()->mUIStack;
    return std::any_of(windows.begin(), windows.end(),
                       [&](const Handle<BaseUI>& window) { return window && window->uiName == uiName; });
}

// True only while the city is on top; IsHasBaseUi finds a window anywhere in the stack.
bool UIManager::CurrentUI() { return GetCurrentUIName() == UIName::UI_City; }
bool UIManager::CurrentUIBattle() { return GetCurrentUIName() == UIName::UI_Battle; }
Handle<BaseUI> UIManager::GetCityUI() { return CurrentUI() ? GetCurrentUI() : nullptr; }

Handle<SceneObject> UIManager::GetCityCurUI() {
    const auto city = GetCityUI();
    return city ? &city->Owner() : nullptr;
}

// ---- Parents of windows and marks ----

Handle<SceneObject> UIManager::GetFloorRoot() { return Instance()->FloorRoot; }
Handle<SceneObject> UIManager::GetHUDRoot() { return Instance()->HUDRoot; }
Handle<SceneObject> UIManager::GetSceneRoot() { return Instance()->sceneRoot; }
Handle<SceneObject> UIManager::GetMenuRoot() { return Instance()->menuRoot; }
Handle<SceneObject> UIManager::GetTopRoot() { return Instance()->topRoot; }
Handle<SceneObject> UIManager::GetTopRootUI() { return Instance()->topRoot->Child(0); }
Handle<SceneObject> UIManager::GetWindowRoot() { return Instance()->windowRoot; }
Handle<SceneObject> UIManager::GetGuideRoot() { return Instance()->GuideRoot; }
// Unlike the getters around it, this one can be called without a manager.
// OvrenUIAdaptationForSafeArea::Ratio relies on that and then uses a scale of 1.
Handle<Canvas> UIManager::GetCanvas() { return Instance() ? Instance()->mCanvas : nullptr; }
Handle<Canvas> UIManager::GetCanvasOne() { return Instance()->canvasOne; }

Handle<SceneObject> UIManager::GetCanvasOneGo() { return &GetCanvasOne()->Owner(); }

Handle<SceneObject> UIManager::GetRootFor(UIType uiType) {
    switch (uiType) {
        case UIType::TypeMenu: return GetMenuRoot();
        case UIType::TypeWindow: return GetWindowRoot();
        case UIType::TypeScene: return GetSceneRoot();
        case UIType::TypeTop: return GetTopRoot();
        case UIType::CanvasOne: break;
    }
    // Reached for CanvasOne. Asking for this root has a side effect: it activates the canvas, so
    // that a window created there can be seen.
    GetCanvasOneGo()->SetActive(true);
    return GetCanvasOneGo();
}
