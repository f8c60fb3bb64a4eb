#pragma once
#include "engine/motion/Tweener.h"

class GuideTextDisplayUI;
class GuideTextForTeamTips;
class GuideTextTips;
class NewPlayerGuide;
class ShowMaskHight;
namespace Ovren::GDS {
class InitialGuide;
}

// What every guide shows the player with: the pointer and its bubble, tips and the highlight. It also keeps the forced
// tutorial. Its pieces are made when they are first needed, and again once they have been destroyed.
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

    static bool IsGiven(std::string_view cell);  // of a guide's table: neither empty nor "na", in any letter case

    // ---- The forced tutorial

    Handle<NewPlayerGuide> CheckGuide(int step, bool isInit, StepObserver guideAction);  // begins that guide type
    Handle<NewPlayerGuide> PlayerGuide() const { return newPlayerGuide; }
    static bool IsInNewPlayerGuide();  // there is one; may be asked in any scene
    void PausePlayerGuide();
    void ContinueGuide();  // only after PausePlayerGuide
    void ClearGuide();     // one with steps left pauses; else it goes, with highlight and pointer

    void SetGuideButtonCheck(StepObserver guideAction);
    void CheckGuideAction(const Step& guideId);  // a step begins; nothing: the tutorial is over, and observed no more
    // Whoever waits for the next thing that a battle reports; he hears of one only.
    void SetGuideActionOnce(Delegate<void(const Value&)> action);
    void GuideActionOnce(const Value& obj);

    Action WaitEventHandler;  // left for the next main screen that opens
    int CurFteStep = -1;      // the row of the step that runs
    int CutBlockId = -1;      // the plot whose resources he is to collect

    // ---- The pointer

    // Shows it, with the texts of the step or without any. Without a parent it lies over all windows.
    Handle<SceneObject> InitUiEffect(const Step& guide, const Handle<SceneObject>& parent, bool isWorldPosition);
    Handle<SceneObject> InitUiEffect(int desc, const Handle<SceneObject>& parent, bool isWorldPosition);
    void SetPosition(Vector3 pos, bool isLocal, bool isUseTween);
    void SetPosition(const UIRect& rectTrans);
    // On an element, or on a thing in the scene. It stays there, wherever that moves.
    void SetPosition(const Handle<SceneObject>& rectTrans);
    void PointAt(const Handle<SceneObject>& target);  // shows it there, without a text
    void SetPositinWhenMoveCamera();                  // follows what it was placed on
    void HidePoint();                                 // and the line of tips
    void HidePointBeforeMove();
    void ShowPointAfterMoved();
    bool IsHaveFingerGuide() const;
    Handle<GuideTextDisplayUI> GetGuideTextDesc();
    void UseNathorUiButton(Vector3 pos, Action action);

    // ---- Tips

    static Routine ShowNotice(std::string key);
    void ShowPopTips(const Step& guide);
    void HideGuideTextTips();
    void ShowTeamTips(const Step& guide, Action action, const Handle<SceneObject>& tran);  // `action`: they have gone
    Handle<::GuideTextTips> GuideTextTips();
    Handle<GuideTextForTeamTips> GuideTeamTips();

    // ---- The highlight

    void InitMaskHighlight();
    void CheckMaskHight(Vector3 position);  // shows it around that place of the canvas's world
    void CheckMaskHight();                  // hides it

    static Handle<SceneObject> FrameAround(const Handle<SceneObject>& element, float margin);  // which is a button

    static Vector2 TransformUIPosition(Vector3 worldPosition);  // from the scene into the main canvas

    void OnLateFrame() override;

private:
    BOUND(GuideManager)
    Routine LayOutBubble();
    void SetScale();

    Handle<SceneObject> pointerNoticeRoot, maskHightRoot, newGuideRoot;
    Handle<ShowMaskHight> maskHight;
    Handle<::GuideTextTips> _guideTextTips;
    Handle<GuideTextForTeamTips> _guideTeamTips;
    Handle<GuideTextDisplayUI> GuideTextDesc;
    Handle<NewPlayerGuide> newPlayerGuide;
    StepObserver GuideAction;
    Delegate<void(const Value&)> GuideEvent;
    bool isPauseGuide = false;

    Handle<SceneObject> followed;  // what it was placed on
    Tweener glide;
    Vector3 localPos{0};
};
