#pragma once
#include <string>
#include <vector>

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
namespace engine {
class Button;
class Canvas;
class CanvasGroup;
class Image;
}  // namespace engine

// Opens windows by their name and closes them, the last one first. There is one for the whole run; it carries the
// canvases on which all windows stand:
//
//     UIManager::OpenMenuUI(UIName::UI_Shop, {ShopType::Gift});
//     UIManager::ShowNoticeByLangueKey("Tips.BagFull");
//     UIManager::OpenConfirmPopupUI({question}, {this, &City::Demolish});
class UIManager : public Singleton<UIManager> {
public:
    using Action = Delegate<void()>;

    // ---- Opening. The parameters reach the window's InitUIData. Nothing is returned when it did not open: it is on
    // top already, the tutorial forbids it, or nobody has made it.

    static Handle<BaseUI> OpenMenuUI(std::string_view uiName, const Values& parameters = {});
    static Handle<BaseUI> OpenPopupByName(std::string_view uiName, const Values& parameters = {});
    // The window below goes on, whatever opens over it.
    static Handle<BaseUI> OpenMenuChangeCM(std::string_view uiName, const Values& parameters = {});
    // What these come to. `transCM`: the window below goes on.
    static Handle<BaseUI> OpenUI(std::string_view uiName, const Values& parameters, bool transCM);

    // ---- Asking the player. ConfirmPopup tells what the parameters mean; one that is open is filled anew.

    static void OpenConfirmPopupUI(const Values& parameters, Action callback = {}, Action cancleCallBack = {},
                                   bool canClose = true);
    static void OpenConfirmServerTransferUI(const Values& parameters, Action callback = {}, Action cancleCallBack = {},
                                            bool canClose = true);
    static void OpenConfirmPopupWithTwoButtonUi(const Values& parameters, Action callback = {}, Action cancel = {});

    // ---- Telling the player

    static void ShowNotice(std::string_view notice);  // a short text in the middle, for two seconds
    static void ShowNoticeByLangueKey(std::string_view key, const Values& parameters = {});
    // Shows the items that the player gets, beside the stack of windows; those that are nothing are left out. `closed`
    // is called when it has gone, or at once when there is nothing to show; `isWait` keeps all touches off until then.
    static Handle<RewardPopup> OpenRewardsTips(Values rewards, Action closed = {}, bool isWait = false);
    template <class Reward>
    static Handle<RewardPopup> OpenRewardsTips(const std::vector<Reward>& rewards, Action closed = {},
                                               bool isWait = false) {
        return OpenRewardsTips(Values(rewards.begin(), rewards.end()), std::move(closed), isWait);
    }
    static void RemoveRewardTips(Handle<RewardPopup> tips);
    static bool IsShowingRewards();
    static void ShowPowerTips(int64_t power);  // how much stronger the player has become
    static void ShowVideoPlayer();
    // Lets a card of this hero fly from a list to his place in a team, or back while it fades; then it is gone.
    static void HeroCardFlightEffect(const SceneObject& inList, const SceneObject& chosen,
                                     const Handle<SceneObject>& parent, bool isChosen, const Value& hero);
    // The same with a hero who is sent to explore.
    static void HeroCardFlightEffectInArch(const SceneObject& inList, const SceneObject& chosen,
                                           const Handle<SceneObject>& parent, bool isChosen, const Value& hero);

    // ---- Closing. `closeNow`: without the leave animation. The city's main screen always stays, and so does what must
    // be answered.

    static void CloseUI();    // the top window, as by its own button: it may ask first, or refuse
    static bool TakeClose();  // whether a close that the player asks for counts: not too soon after the last one
    static void CloseWithOutTime(bool closeNow = false);
    static void CloseAllUi(bool closeNow = false);
    static void CloseAllUi(UIType uiType);     // as long as the top window is of this type
    static void Forget(const BaseUI& window);  // it closes by itself, wherever it stands
    static void PlayBackAnimationNotify();     // one has left: the window that is now on top goes on
    static void WakeBelow();  // one has gone all at once: the same, unless another one opens in the same breath
    static void PlayCurrentUILeaveAnimation();

    // ---- What is open

    static Handle<BaseUI> GetCurrentUI();  // on top; nothing when no window is open
    static std::string GetCurrentUIName();
    static UIType GetCurrentUIType();
    static bool IsHasBaseUi(std::string_view uiName);  // anywhere
    static bool CurrentUI();                           // the city's main screen is on top
    static bool CurrentUIBattle();
    static Handle<BaseUI> GetCityUI();  // the city's main screen, when it is on top
    static Handle<SceneObject> GetCityCurUI();

    // ---- Scenes (UIManagerScenes.cpp). One switch at a time: others are ignored meanwhile.

    static void LoadSceneForName(const std::string& name, Action loaded = {});
    static void LoadOpeningSceneForName(const std::string& name, Action covered = {});  // called before the load
    static void DestoryScene();          // its windows and marks, and what runs it
    static inline Action onBrokenScene;  // a scene has come, but what was to happen then has failed
    static bool IsScene(std::string_view name);
    static void ShowStartTransitional(Action covered);
    static void ShowEndTransitional();

    static void ShowBlockLoadingUI();  // the player has to wait; seen only when it takes long
    static void ShowBlockLoadingUINow();
    static void ShowReConnect();
    static void HideBlockLoadingUI();
    static bool IsBlocked();  // something of this covers the windows

    // ---- Models inside windows (UIManagerModels.cpp): the heroes' own viewer, and one that draws into a texture

    static void SetDisplayModelObject(Handle<IModelViewer> viewer);
    static Handle<IModelViewer> GetDisplayModel();
    static Handle<SceneObject> GetModelObject();  // makes the viewer when there is none
    Handle<ITextureModelViewer> DisplayWorldModel;
    static bool InitRenderTexture();  // makes that; false without its template
    static void ShowWorldModel(const std::string& modelName, const std::string& modelPath, int size);
    static void ResetModelCamera(float x, float y, float z, float fov);
    static void DestroyWorldModel();
    static Handle<SceneObject> GetWorldModelObject();

    // ---- Touches (UIManagerTouches.cpp)

    static void IgnoreRaycaster(bool isOn);                            // off: no window can be touched
    static void IgnoreUIRaycaster(bool isIgnored, float seconds = 1);  // the same for some time
    static bool IsPointerOverUIObject();                               // also after the finger has lifted
    static bool IsPointerOverUIObject(Canvas& canvas, Vector2 screenPoint);
    static bool CheckGuiRaycastObjects();  // a finger that is down

    // ---- Looks of what cannot be used (UIManagerLooks.cpp)

    static void SetImageGray(const Handle<Image>& image, bool isGray);
    static void SetImageRed(const Handle<Image>& image, bool isRed);
    static void SetButtonInteractableWithGray(const Handle<Button>& button, bool isGray);
    // Only the look: a gray button still takes taps, and can tell why it does nothing.
    static void SetButtonInteractable(const Handle<Button>& button, bool isUsable);
    static void SetButtonInteractable(const Handle<SceneObject>& object, bool isUsable);

    // ---- Where things stand. The later ones are drawn over the earlier.

    static Handle<SceneObject> GetFloorRoot();  // marks on the ground; emptied with the scene, as the next
    static Handle<SceneObject> GetHUDRoot();    // names and bars of things in the scene
    static Handle<SceneObject> GetSceneRoot();
    static Handle<SceneObject> GetMenuRoot();
    static Handle<SceneObject> GetTopRoot();
    static Handle<SceneObject> GetTopRootUI();  // the first one there
    static Handle<SceneObject> GetWindowRoot();
    static Handle<SceneObject> GetGuideRoot();      // the tutorial
    static Handle<GuideManager> GetGuideManager();  // on that root; none while loading (GuideManager.cpp)
    static Handle<SceneObject> GetRootFor(UIType uiType);
    static Handle<Canvas> GetCanvas();
    static Handle<Canvas> GetCanvasOne();
    static Handle<SceneObject> GetCanvasOneGo();

    static constexpr Vector2 DesignResolution{1920, 1080};

    // Where the icons of the HUD are, in the world: rewards fly there. The HUD keeps them up to date.
    Vector3 BagPosition{0}, MetalPosition{0}, EnergyPosition{0}, AdamantiumPosition{0}, PsychicPosition{0};
    Vector3 VipPosition{0}, PlayerPosition{0}, MoneyPosition{0}, BoxPosition{0};

    // ---- Others that have to do with windows

    Signal<> onOpening;       // a window is about to be shown: what pops up beside things in the scene goes
    Signal<> onLeavingScene;  // whatever runs the scene ends now
    // Asked whether a window may open, while the tutorial is forced.
    using ClickOpenUI = Delegate<bool(std::string_view uiName)>;
    ClickOpenUI openUIHandle;
    void SetTutorial(Handle<IWindowTutorial> tutorial) { tutorial_ = std::move(tutorial); }
    Handle<IWindowTutorial> GetTutorial() const { return tutorial_; }
    Handle<MarQueesUI> GetMarQuees() const { return marQuees; }
    int LastExpedtion = -1;  // the chapter of the campaign that was seen last

    void OnFrame() override;

private:
    BOUND(UIManager)
    bool MayOpen(std::string_view uiName, UIType uiType);
    static void PlacePopups();
    static Handle<BaseUI> TopForCode();  // the top window of those that code may close
    static void ConfirmWith(std::string_view uiName, const Values& parameters, Action callback, Action cancel,
                            bool canClose);
    static Handle<SceneObject> Create(std::string_view templateName, const Handle<SceneObject>& parent);

    static void FlyCard(const Handle<SceneObject>& card, const SceneObject& inList, const SceneObject& chosen,
                        bool isChosen, const Value& hero);
    void SwitchScene(const std::string& name, Action covered);
    Routine LoadScene();
    IBlockUI* Block();

    std::vector<Handle<BaseUI>> mUIStack;  // the last one is on top
    double closeUITime = 0;                // real time of the last close that a button asked for
    Vector3 buttonClickPosition{0};        // of the last press

    Handle<Canvas> mCanvas, canvasOne;
    Handle<SceneObject> sceneRoot, menuRoot, topRoot, windowRoot, HUDRoot, FloorRoot, GuideRoot;
    Handle<MarQueesUI> marQuees;
    Handle<IWindowTutorial> tutorial_;
    std::optional<double> ignoredUntil_;  // game time

    Handle<CenterNoticeLogic> centerNotice;
    std::vector<Handle<RewardPopup>> li_rewardtips;
    Handle<SceneObject> powerTips, videoPlayer;
    Handle<IModelViewer> mDisplayModel;

    Handle<TransitionalControl> mTransitionalAnimation;
    Handle<SceneObject> mBlockLoading;
    std::string sceneName;  // that was loaded last, or is on its way
    int loading_ = 0;       // the routine
    Action callBackAfterLoading;
};
