#pragma once
#include "core/Singleton.h"
#include "ui/windows/UIName.h"

class BaseUI;
class CenterNoticeLogic;
class GuideManager;
class IBlockUI;
class IModelViewer;
class ITextureModelViewer;
class IWindowTutorial;
class MarQueesUI;
class RewardPopup;
class TransitionalControl;
enum class UIType : int32_t;

// Opens windows by their name and closes them, the last one first. A single instance exists for the whole run. It holds
// the canvases of all windows:
//
//     UIManager::OpenMenuUI(UIName::UI_Shop, {ShopType::Gift});
//     UIManager::ShowNoticeByLangueKey("Tips.BagFull");
//     UIManager::OpenConfirmPopupUI({question}, {this, &City::Demolish});
class UIManager : public Singleton<UIManager> {
public:
    using Action = Delegate<void()>;

    // ---- Opening. The parameters are passed to the window's InitUIData. The functions return nothing if the window
    // did not open: it is already on top, the tutorial forbids it, or there is no template for it.

    static Handle<BaseUI> OpenMenuUI(std::string_view uiName, const Values& parameters = {});
    static Handle<BaseUI> OpenPopupByName(std::string_view uiName, const Values& parameters = {});
    // Opens a window, but doesn't pause the window below.
    static Handle<BaseUI> OpenMenuChangeCM(std::string_view uiName, const Values& parameters = {});
    // Opens a window for OpenMenuUI, OpenPopupByName and OpenMenuChangeCM. `transCM`: the window below isn't paused.
    static Handle<BaseUI> OpenUI(std::string_view uiName, const Values& parameters, bool transCM);

    // ---- Asking the player. ConfirmPopup describes the parameters. An open ConfirmPopup shows the new question; an
    // open question with two buttons stays.

    static void OpenConfirmPopupUI(const Values& parameters, Action callback = {}, Action cancleCallBack = {},
                                   bool canClose = true);
    static void OpenConfirmServerTransferUI(const Values& parameters, Action callback = {}, Action cancleCallBack = {},
                                            bool canClose = true);
    static void OpenConfirmPopupWithTwoButtonUi(const Values& parameters, Action callback = {}, Action cancel = {});

    // ---- Notices for the player

    static void ShowNotice(std::string_view notice);  // shows a short text in the middle for two seconds
    static void HideNotices();                        // removes these texts before their time, from a great moment
    static void ShowNoticeByLangueKey(std::string_view key, const Values& parameters = {});
    // Shows the rewards that the player gets, outside the stack of windows; values of nothing are left out. `closed` is
    // called when the pop-up has closed, or at once if there is nothing to show. `isWait` blocks all touches until
    // then.
    static Handle<RewardPopup> OpenRewardsTips(Values rewards, Action closed = {}, bool isWait = false);
    template <class Reward>
    static Handle<RewardPopup> OpenRewardsTips(const std::vector<Reward>& rewards, Action closed = {},
                                               bool isWait = false) {
        return OpenRewardsTips(Values(rewards.begin(), rewards.end()), std::move(closed), isWait);
    }
    static void RemoveRewardTips(Handle<RewardPopup> tips);
    static bool IsShowingRewards();
    static void ShowPowerTips(int64_t power);  // shows how much the player's power has grown
    static void ShowVideoPlayer();
    // Lets a card of this hero fly from a list to the team, or back while it fades. The card is destroyed afterwards.
    static void HeroCardFlightEffect(const SceneObject& inList, const SceneObject& chosen,
                                     const Handle<SceneObject>& parent, bool isChosen, const Value& hero);
    // Lets a hero's card fly from the list to the heroes who are sent to explore, or back.
    static void HeroCardFlightEffectInArch(const SceneObject& inList, const SceneObject& chosen,
                                           const Handle<SceneObject>& parent, bool isChosen, const Value& hero);

    // ---- Closing. `closeNow`: without the leave animation. The city's main screen always stays, and so does what must
    // be answered.

    static void CloseUI();  // closes the top window as its own button does: the window may ask first, or refuse
    // Returns whether the player may close a window now, and then stores the time. Returns false if the player has
    // closed another window in the last half second.
    static bool TakeClose();
    static void CloseWithOutTime(bool closeNow = false);
    static void CloseAllUi(bool closeNow = false);
    // Closes windows from the top down, until the top one has another type or is the city's main screen.
    static void CloseAllUi(UIType uiType);
    static void Forget(const BaseUI& window);  // removes a window from the stack while it closes, wherever it is
    static void PlayBackAnimationNotify();     // resumes the top window after another one has closed
    // Resumes the top window after another one was destroyed without a leave animation, unless a new window opens in
    // the same frame.
    static void WakeBelow();
    static void PlayCurrentUILeaveAnimation();

    // ---- Open windows

    static Handle<BaseUI> GetCurrentUI();  // the window on top; nothing if no window is open
    static std::string GetCurrentUIName();
    static UIType GetCurrentUIType();
    static bool IsHasBaseUi(std::string_view uiName);  // whether the window is open, anywhere on the stack
    static bool CurrentUI();                           // whether the city's main screen is on top
    static bool CurrentUIBattle();
    static Handle<BaseUI> GetCityUI();  // the city's main screen; nothing unless it is on top
    static Handle<SceneObject> GetCityCurUI();

    // ---- Scenes (UIManagerScenes.cpp). While the game switches to a scene, other switches are ignored, unless the
    // player has returned to the login.

    static void LoadSceneForName(const std::string& name, Action loaded = {});
    // Loads the scene of the game's opening. `covered` is called when the transition screen has appeared, before the
    // scene is loaded.
    static void LoadOpeningSceneForName(const std::string& name, Action covered = {});
    // Destroys all windows that the player doesn't have to answer, and the marks over the scene.
    static void DestoryScene();
    static inline Action onBrokenScene;  // called if a scene has been loaded, but its callback has failed
    static bool IsScene(std::string_view name);
    static void ShowStartTransitional(Action covered);
    static void ShowEndTransitional();

    static void ShowBlockLoadingUI();  // blocks touches while the player has to wait; visible only if the wait is long
    static void ShowBlockLoadingUINow();
    static void ShowReConnect();
    static void HideBlockLoadingUI();
    static bool IsBlocked();  // whether the waiting overlay or the question to reconnect covers the windows

    // ---- Models inside windows (UIManagerModels.cpp): the heroes' own viewer, and one that draws into a texture

    static void SetDisplayModelObject(Handle<IModelViewer> viewer);
    static Handle<IModelViewer> GetDisplayModel();
    static Handle<SceneObject> GetModelObject();  // returns the shown model; creates the viewer if there is none
    Handle<ITextureModelViewer> DisplayWorldModel;
    static bool InitRenderTexture();  // creates DisplayWorldModel; returns false if its template is missing
    static void ShowWorldModel(const std::string& modelName, const std::string& modelPath, int size);
    static void ResetModelCamera(float x, float y, float z, float fov);
    static void DestroyWorldModel();
    static Handle<SceneObject> GetWorldModelObject();

    // ---- Touches (UIManagerTouches.cpp)

    static void IgnoreRaycaster(bool isOn);  // sets whether windows take touches
    // With `isIgnored`, windows take no touches for `seconds`. Otherwise they take touches again at once.
    static void IgnoreUIRaycaster(bool isIgnored, float seconds = 1);
    // Returns whether the latest touch is over a window or another element that catches touches. Also works after the
    // finger has lifted.
    static bool IsPointerOverUIObject();
    static bool IsPointerOverUIObject(Canvas& canvas, Vector2 screenPoint);
    static bool CheckGuiRaycastObjects();  // does the same as IsPointerOverUIObject

    // ---- Looks of unusable elements (UIManagerLooks.cpp)

    static void SetImageGray(const Handle<Image>& image, bool isGray);
    static void SetImageRed(const Handle<Image>& image, bool isRed);
    static void SetButtonInteractableWithGray(const Handle<Button>& button, bool isGray);
    // Makes a button gray, or shows it as usual. A gray button still takes taps, and can tell why it does nothing.
    static void SetButtonInteractable(const Handle<Button>& button, bool isUsable);
    static void SetButtonInteractable(const Handle<SceneObject>& object, bool isUsable);

    // ---- Parents of windows and marks. Later ones are drawn over earlier ones.

    // Returns the parent of marks on the ground. It is emptied when the scene changes, and so is the parent of the HUD.
    static Handle<SceneObject> GetFloorRoot();
    static Handle<SceneObject> GetHUDRoot();  // parent of the names and bars of things in the scene
    static Handle<SceneObject> GetSceneRoot();
    static Handle<SceneObject> GetMenuRoot();
    static Handle<SceneObject> GetTopRoot();
    static Handle<SceneObject> GetTopRootUI();  // the first child of GetTopRoot
    static Handle<SceneObject> GetWindowRoot();
    static Handle<SceneObject> GetGuideRoot();  // parent of the tutorial's elements
    // Returns the tutorial's manager; nothing while the game is loading. Defined in GuideManager.cpp.
    static Handle<GuideManager> GetGuideManager();
    static Handle<SceneObject> GetRootFor(UIType uiType);
    static Handle<Canvas> GetCanvas();
    static Handle<Canvas> GetCanvasOne();
    static Handle<SceneObject> GetCanvasOneGo();

    static constexpr Vector2 DesignResolution{1920, 1080};

    // Positions of the HUD's icons in world space, to which rewards fly. The HUD keeps them up to date.
    Vector3 BagPosition{0}, MetalPosition{0}, EnergyPosition{0}, AdamantiumPosition{0}, PsychicPosition{0};
    Vector3 VipPosition{0}, PlayerPosition{0}, MoneyPosition{0}, BoxPosition{0};

    // ---- Signals and state for other parts of the game

    Signal<> onOpening;       // sent before a window opens: popups beside things in the scene should close
    Signal<> onLeavingScene;  // sent before the scene changes: everything that belongs to it must stop
    // A function of the tutorial that returns whether a window may open while the player must follow the first steps.
    using ClickOpenUI = Delegate<bool(std::string_view uiName)>;
    ClickOpenUI openUIHandle;
    void SetTutorial(Handle<IWindowTutorial> tutorial) { tutorial_ = std::move(tutorial); }
    Handle<IWindowTutorial> GetTutorial() const { return tutorial_; }
    Handle<MarQueesUI> GetMarQuees() const { return marQuees; }
    int LastExpedtion = -1;  // index of the campaign's chapter that was shown last; -1: that of the current mission

    void OnFrame() override;

private:
    BOUND(UIManager)
    bool MayOpen(std::string_view uiName, UIType uiType);
    static void PlacePopups();
    // Returns the top window that doesn't have to be answered by the player; null if there is none.
    static Handle<BaseUI> TopForCode();
    static void ConfirmWith(std::string_view uiName, const Values& parameters, Action callback, Action cancel,
                            bool canClose);
    static Handle<SceneObject> Create(std::string_view templateName, const Handle<SceneObject>& parent);

    static void FlyCard(const Handle<SceneObject>& card, const SceneObject& inList, const SceneObject& chosen,
                        bool isChosen, const Value& hero);
    void SwitchScene(const std::string& name, Action covered);
    Routine LoadScene();
    IBlockUI* Block();

    std::vector<Handle<BaseUI>> mUIStack;  // the open windows; the last one is on top
    double closeUITime = 0;                // real time of the latest close by a button
    // Point of the screen where a finger last went down. The animation of the next window may begin there.
    Vector3 buttonClickPosition{0};

    Handle<Canvas> mCanvas, canvasOne;
    Handle<SceneObject> sceneRoot, menuRoot, topRoot, windowRoot, HUDRoot, FloorRoot, GuideRoot;
    Handle<MarQueesUI> marQuees;
    Handle<IWindowTutorial> tutorial_;
    std::optional<double> ignoredUntil_;  // game time until which the windows take no touches

    Handle<CenterNoticeLogic> centerNotice;
    std::vector<Handle<RewardPopup>> li_rewardtips;
    Handle<SceneObject> powerTips, videoPlayer;
    Handle<IModelViewer> mDisplayModel;

    Handle<TransitionalControl> mTransitionalAnimation;
    Handle<SceneObject> mBlockLoading;
    std::string sceneName;  // name of the scene that was loaded last or is being loaded
    int loading_ = 0;       // id of the routine that loads the scene
    Action callBackAfterLoading;
};
