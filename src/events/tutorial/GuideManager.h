#pragma once

class GuideTextDisplayUI;
class GuideTextForTeamTips;
class GuideTextTips;
class NewPlayerGuide;
class ShowMaskHight;
namespace Ovren::GDS {
class InitialGuide;
}

// The tools of every guide: the pointer with its bubble, tips and the highlight. It also owns the forced tutorial. Its
// parts are created when they are first needed, and again after they have been destroyed.
//
//     const auto guide = UIManager::GetGuideManager();
//     guide->InitUiEffect(step, nullptr, false);
//     guide->SetPosition(button);
//     …
//     guide->HidePoint();
class GuideManager : public Component {
public:
    using Step = Ref<Ovren::GDS::InitialGuide>;
    using StepObserver = Delegate<void(const Step&)>;
    using Action = Delegate<void()>;

    // Returns whether a cell in a guide's table has a value, neither empty nor "na".
    static bool IsGiven(std::string_view cell);

    // ---- The forced tutorial

    // Begins the forced tutorial, or continues it. `step`: id of the row in the table GuideType that lists the
    // tutorial's steps. `isInit` isn't read. `guideAction` is called when a step begins.
    Handle<NewPlayerGuide> CheckGuide(int step, bool isInit, StepObserver guideAction);
    Handle<NewPlayerGuide> PlayerGuide() const { return newPlayerGuide; }
    static bool IsInNewPlayerGuide();  // returns whether the forced tutorial exists; may be called in any scene
    // Returns whether the forced tutorial decides about cards and skills. If it only waits for the moment of its next
    // lesson, the player fights as usual.
    static bool LeadsBattle();
    void PausePlayerGuide();
    void ContinueGuide();  // continues the tutorial after PausePlayerGuide; otherwise does nothing
    void ClearGuide();     // pauses a tutorial with steps left; otherwise removes it, the highlight and the pointer

    void SetGuideButtonCheck(StepObserver guideAction);
    // Notifies the observer set by SetGuideButtonCheck that this step of the tutorial begins. If `guideId` is nothing,
    // the tutorial is over, and the observer is removed afterwards.
    void CheckGuideAction(const Step& guideId);
    // Sets a handler that is called once, when the next wave of enemies arrives in a battle. It gets the number of
    // waves that have arrived so far.
    void SetGuideActionOnce(Delegate<void(const Value&)> action);
    void GuideActionOnce(const Value& obj);

    Action WaitEventHandler;  // runs once, when the main screen opens during the forced tutorial
    int CurFteStep = -1;      // id of the tutorial's running step in the table InitialGuide
    // Id of the city's block whose resources the tutorial wants the player to collect; -1: none.
    int CutBlockId = -1;

    // ---- The guides' pointer

    // Shows the pointer with the texts of `guide`, or without a text if that is nothing. The pointer becomes a child of
    // `parent`; without a parent, it lies over all windows.
    Handle<SceneObject> InitUiEffect(const Step& guide, const Handle<SceneObject>& parent, bool isWorldPosition);
    Handle<SceneObject> InitUiEffect(int desc, const Handle<SceneObject>& parent, bool isWorldPosition);
    void SetPosition(Vector3 pos, bool isLocal, bool isUseTween);
    void SetPosition(const UIRect& rectTrans);
    // Places the pointer on an element or on an object in the scene. The pointer then follows its target.
    void SetPosition(const Handle<SceneObject>& rectTrans);
    // Shows the pointer at this target, without a text. It stays invisible for the first `delay` seconds.
    void PointAt(const Handle<SceneObject>& target, double delay = 0);
    bool IsPointDelayed() const;      // returns whether this delay isn't over yet
    void SetPositinWhenMoveCamera();  // moves the pointer along with its target
    void HidePoint();                 // hides the pointer and the line of tips
    void HidePointBeforeMove();
    void ShowPointAfterMoved();
    bool IsHaveFingerGuide() const;
    Handle<GuideTextDisplayUI> GetGuideTextDesc();
    void UseNathorUiButton(Vector3 pos, Action action);

    // ---- Tips of guides

    static Routine ShowNotice(std::string key);
    void ShowPopTips(const Step& guide);
    void HideGuideTextTips();
    // Shows the step's tips about a kind of soldiers, with a frame around their card `tran`. Calls `action` when the
    // tips have gone.
    void ShowTeamTips(const Step& guide, Action action, const Handle<SceneObject>& tran);
    Handle<::GuideTextTips> GuideTextTips();
    Handle<GuideTextForTeamTips> GuideTeamTips();

    // ---- The highlight around a place

    void InitMaskHighlight();
    // Shows the highlight around this world position of an element.
    void CheckMaskHight(Vector3 position, Vector2 size = Vector2(0));
    void CheckMaskHight();  // hides the highlight

    // Puts a frame around an element. `margin`: how much wider and higher the frame is.
    static Handle<SceneObject> FrameAround(const Handle<SceneObject>& element, float margin);

    static Vector2 TransformUIPosition(Vector3 worldPosition);  // converts a place in the scene to the main canvas

    void OnLateFrame() override;

private:
    BOUND(GuideManager)
    Routine LayOutBubble();
    void SetScale();
    void PointAtElement(const UIRect& element);
    bool IsTargetCovered() const;

    Handle<SceneObject> pointerNoticeRoot, maskHightRoot, newGuideRoot;
    Handle<ShowMaskHight> maskHight;
    Handle<::GuideTextTips> _guideTextTips;
    Handle<GuideTextForTeamTips> _guideTeamTips;
    Handle<GuideTextDisplayUI> GuideTextDesc;
    Handle<NewPlayerGuide> newPlayerGuide;
    StepObserver GuideAction;
    Delegate<void(const Value&)> GuideEvent;
    bool isPauseGuide = false;

    Handle<SceneObject> followed;  // the pointer's target
    double visibleFrom_ = 0;       // real time until which the pointer stays invisible
    Tweener glide;
    Vector3 localPos{0};
};
