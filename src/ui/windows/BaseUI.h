#pragma once
#include "core/OvrenEventManager.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/SceneCover.h"
#include "ui/windows/UISounds.h"

class BaseItemData;
class Tween;

// The layer of a window. It decides what happens to the windows below.
enum class UIType : int32_t {
    TypeMenu = 0,    // fills the screen: what it covers is switched off
    TypeWindow = 1,  // a pop-up over the menus
    TypeScene = 2,   // controls that belong to the scene
    TypeTop = 3,     // stays over the menus, such as the top bar
    CanvasOne = 4,   // on the second canvas, over everything
};

// Whether a window shows, hides or doesn't change an element of the top bar.
enum class UIPopupObjType : int32_t { TypeNone = 0, TypeShow = 1, TypeHide = 2 };

// How a window is shown. The template sets it, as in uiType="TypeWindow".
struct PrefabUiInfo {
    UIType uiType = UIType::TypeMenu;
    UIPopupObjType isShowBackButton = UIPopupObjType::TypeShow;
    UIPopupObjType isShowResourceHud = UIPopupObjType::TypeShow;
    Handle<CanvasGroup> canvasGroup;  // canvas group of the whole window

    BOUND_RECORD(PrefabUiInfo)
};

// A window: every screen, pop-up, tip and HUD panel of the game. It is built from its template, fills itself in
// InitUIData, and is opened by its name: UIManager::OpenMenuUI(UIName::UI_Shop, {tab}).
class BaseUI : public UISounds {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;  // gives every window a rectangle on the canvas

    // ---- Functions that a window can override. Overrides of OnPause and the later ones call the base first.

    // Fills the window. `parameters` are those with which it was opened.
    virtual void InitUIData(const Values& /*parameters*/) {}
    // Closes the window for the player: called by the close button and the back key. An override may ask the player
    // first, or refuse.
    virtual void CloseUI();
    virtual void OnClosedByPlayer() {}  // called when the player closes the window, but not when code does
    // Called when another window opens over this one: hides a menu or the scene's controls if the new window is a menu.
    // Not called if OpenMenuChangeCM opens the new window, or if this is the lowest window.
    virtual void OnPause(const PrefabUiInfo& newUI, const std::string& uiName);
    // Shows the window again; called when it is on top again, or when another one opens below it.
    virtual void OnResume();
    virtual void OnExit();  // called when the window closes, but not when a change of scene destroys it
    // Returns whether the player must answer. Then only an answer closes the window, and later windows open below it.
    virtual bool MustBeAnswered() const { return false; }
    void OnDestroy() override;

    // Functions by which the tutorial points at the cell of a list: they return the cell for `key`, return its
    // position, and scroll to it. Windows with lists override them.
    virtual Handle<BaseItemData> GetCellObject(const Value& key);
    virtual Vector3 GetCellPosition(const Value& key);
    virtual void ScrollToCell(const Value& key);

    // ---- Closing from code. A window closes only once. While it fades out, it does nothing more.

    // Closes the window unless the player must answer it; `closeNow`: without its leave animation.
    void CloseImmediate(bool closeNow);
    virtual void CloseOnlyInCode(bool closeNow = false) { CloseImmediate(closeNow); }

    // ---- Events for the window until it closes. Only the first handler for an event is kept.

    template <class T, class... Arguments>
    void AddEventHandler(EventName name, void (T::*operation)(Arguments...)) {
        AddEventHandler(name, OvrenEventHandle(static_cast<T*>(this), operation));
    }
    void AddEventHandler(EventName name, OvrenEventHandle handler);
    void UngisterHandler();
    void RegisterHandler();  // lets events call the window's handlers again after UngisterHandler

    // ---- Visibility, help and animations

    void OpenHelp(int id);
    void OpenHelpDetail() { OpenHelp(helpPage); }  // opens the help that the template names: helpPage="12"
    void HideCanvasGroup();  // makes the window invisible, but keeps it active
    void ShowCanvasGroup();
    void PlayEnterAnimation();
    void PlayLeaveAnimation();
    // The animations of a template can call AnimationStarNotify and AnimationCompleteNotify. No template of the game
    // does.
    virtual void AnimationStarNotify() {}
    virtual void AnimationCompleteNotify() {}

    // Returns whether the window has finished opening and isn't closing yet.
    bool IsDoneInit() const { return phase_ == Phase::Open; }
    bool IsLeaving() const { return phase_ == Phase::Leaving; }
    const PrefabUiInfo& GetPrefabUiInfo() const { return PrefabsUiInfo; }

    // ---- Functions and state for UIManager

    void Init(const Values& parameters);
    // Hides the window, because it would cover a menu that opened later, or shows it again.
    void StepAside(bool isAside);
    bool isCovered = false;           // whether another window has been over this one since it was last resumed
    Delegate<void()> playBackNotify;  // called after the leave animation, before the window is destroyed
    std::string uiName;
    Vector3 uiFromLocalPosition{0};  // position of the tap that opened the window; some enter animations begin there

protected:
    PrefabUiInfo PrefabsUiInfo;

private:
    BOUND(BaseUI)
    enum class Phase { Entering, Open, Hidden, Leaving };  // Hidden: has left without closing

    void Enter();
    Routine WaitForEnter(float seconds);
    Routine HoldTouches();
    void CheckPrefabSetting();
    void HideScene();
    void ShowAgain();
    void RewindHandle();
    void DelayDestoryUI();
    void DestoryUI();

    Handle<Tween> tweens;  // the window's own Tween, unless the template names another
    float delayBackNotifyTime = 0;
    bool playAnimationsOnLeave = true;
    std::string uiSound;
    int helpPage = 0;
    bool IsNotIgoreRaycasts = false;  // true: touches aren't blocked while the window opens

    Phase phase_ = Phase::Entering;
    bool isAside_ = false;
    std::map<EventName, OvrenEventHandle> eventHandle;
    SceneCover cover_;
};
