#pragma once
#include <map>
#include <string>

#include "core/OvrenEventManager.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/SceneCover.h"
#include "ui/windows/UISounds.h"

class BaseItemData;
class Tween;
namespace engine {
class CanvasGroup;
}

// Where a window stands, and so what it does to those below it.
enum class UIType : int32_t {
    TypeMenu = 0,    // fills the screen: what it covers is switched off
    TypeWindow = 1,  // a pop-up over the others
    TypeScene = 2,   // controls that belong to the scene
    TypeTop = 3,     // stays over the menus, such as the top bar
    CanvasOne = 4,   // on the second canvas, over everything
};

// What a window wants of an element of the top bar.
enum class UIPopupObjType : int32_t { TypeNone = 0, TypeShow = 1, TypeHide = 2 };

// How a window wants to be shown; its template says so, as in uiType="TypeWindow".
struct PrefabUiInfo {
    UIType uiType = UIType::TypeMenu;
    UIPopupObjType isShowBackButton = UIPopupObjType::TypeShow;
    UIPopupObjType isShowResourceHud = UIPopupObjType::TypeShow;
    Handle<CanvasGroup> canvasGroup;  // of the whole window

    BOUND_RECORD(PrefabUiInfo)
};

// A window: every screen, pop-up, tip and HUD panel of the game. It is built from its template, fills itself in
// InitUIData, and is opened by its name: UIManager::OpenMenuUI(UIName::UI_Shop, {tab}).
class BaseUI : public UISounds {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;  // it always has a rectangle

    // ---- What a window may do in its own way. Overrides of the later ones call the base first.

    // Shows what the window is about. `parameters` are those that it was opened with.
    virtual void InitUIData(const Values& parameters) = 0;
    // The close button, and the back key. An override may ask first, or refuse.
    virtual void CloseUI();
    virtual void OnClosedByPlayer() {}                                           // by CloseUI
    virtual void OnPause(const PrefabUiInfo& newUI, const std::string& uiName);  // another one opens over it
    virtual void OnResume();                                                     // it is on top again, once
    virtual void OnExit();                                                       // it closes, in whatever way
    // What opens later lies below it, and neither the player nor code can close it without an answer.
    virtual bool MustBeAnswered() const { return false; }
    void OnDestroy() override;

    // For the tutorial: the cell of a list that it points at, where that is, and bringing it into view.
    virtual Handle<BaseItemData> GetCellObject(const Value& key);
    virtual Vector3 GetCellPosition(const Value& key);
    virtual void ScrollToCell(const Value& key);

    // ---- Closing from code. A window leaves once: while it fades out, nothing happens any more.

    void CloseImmediate(bool closeNow);  // `closeNow`: without its leave animation
    virtual void CloseOnlyInCode(bool closeNow = false) { CloseImmediate(closeNow); }

    // ---- Events that concern the window while it exists. The first handler of an event stays.

    template <class T, class... Arguments>
    void AddEventHandler(EventName name, void (T::*operation)(Arguments...)) {
        AddEventHandler(name, OvrenEventHandle(static_cast<T*>(this), operation));
    }
    void AddEventHandler(EventName name, OvrenEventHandle handler) {
        eventHandle.try_emplace(name, std::move(handler));
    }
    void RegisterHandler();  // from now on they are called
    void UngisterHandler();

    // ---- Looks

    void OpenHelp(int id);
    void HideCanvasGroup();  // out of sight, but still there
    void ShowCanvasGroup();
    void PlayEnterAnimation();
    void PlayLeaveAnimation();
    // For the animations of a template to call.
    virtual void AnimationStarNotify() {}
    virtual void AnimationCompleteNotify() {}

    // It has finished opening, and does not leave yet.
    bool IsDoneInit() const { return phase_ == Phase::Open; }
    bool IsLeaving() const { return phase_ == Phase::Leaving; }
    const PrefabUiInfo& GetPrefabUiInfo() const { return PrefabsUiInfo; }

    // ---- For the window manager

    void Init(const Values& parameters);
    void StepAside(bool isAside);     // out of sight, while a menu is open that is drawn below it
    bool isCovered = false;           // something has been opened over it since it was last on top
    Delegate<void()> playBackNotify;  // called when it has left, before it is destroyed
    std::string uiName;
    Vector3 uiFromLocalPosition{0};  // the tap that opened it; some enter animations begin there

protected:
    PrefabUiInfo PrefabsUiInfo;

private:
    BOUND(BaseUI)
    enum class Phase { Entering, Open, Leaving };

    void Enter();
    Routine WaitForEnter(float seconds);
    Routine HoldTouches();
    void CheckPrefabSetting();
    void HideScene();
    void ShowAgain();
    void RewindHandle();
    void DelayDestoryUI();
    void DestoryUI();

    Handle<Tween> tweens;  // unless the template names another, that of its own object
    float delayBackNotifyTime = 0;
    bool playAnimationsOnLeave = true;
    std::string uiSound;
    bool IsNotIgoreRaycasts = false;  // it takes no touches away while it opens

    Phase phase_ = Phase::Entering;
    bool isAside_ = false;
    std::map<EventName, OvrenEventHandle> eventHandle;
    SceneCover cover_;
};
