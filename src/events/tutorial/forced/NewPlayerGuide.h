#pragma once
#include "events/tutorial/forced/GuideOverlay.h"

class BaseBuilding;
class BaseUI;
class Battle;
class BattleLander;
class ExpeditionPlotUI;
class MainPlainLand;
class NodeData;
enum class GuideStepKind : int32_t;
namespace Ovren::GDS {
class GuideType;
}

// The forced tutorial: runs the steps of one guide type, and lets the player do nothing else meanwhile. A step either
// points at something and waits for the touch, or plays by itself. GuideManager::CheckGuide begins it.
class NewPlayerGuide : public GuideOverlay {
public:
    using Action = std::function<void()>;

    static Handle<NewPlayerGuide> Running();  // the running tutorial; nothing if none runs

    void InitData(int guideTypeId);  // begins this guide type after the last step that the server has saved
    bool IsInGuide() const { return currentStepNum < std::ssize(stepArray); }
    // Returns whether the lesson about skills waits until a skill can be cast.
    bool IsWaitingForSkill() const { return IsCallPending(&NewPlayerGuide::CheckEngryForSkill); }
    void PausePlayerGuide() { IsPause = true; }  // lets the running step end, but begins no other
    void ContinueGuide();                        // begins the next step after a pause

    bool IsOpenUI(std::string_view uiName) const;  // returns whether the window with this name may open during the step
    // Returns the handler for taps on plots of the city. The handler returns whether the tap is allowed.
    Delegate<bool(int blockId)> GetBlockHandle();

    // Returns the place of the monster for the player's first march. Between StartCheckMonster and StopCheckMonster,
    // the tutorial checks each second whether the monster is still there, and otherwise asks the server for another
    // one.
    const Ref<Msg::GuidMonsterPointResult>& GetPointResult() const { return PointResult; }
    void StartCheckMonster();
    void StopCheckMonster();

    void OnFrame() override;
    void OnDestroy() override;

private:
    BOUND(NewPlayerGuide)

    // ---- From step to step (NewPlayerGuide.cpp)
    void StarGuide();
    void StartNextStep();
    void ClearAllStatus();
    void ShowDialogue();
    void GetWaitTime();
    int WholeSecondsToWait() const;
    void StopCheckAuto();
    void SaveStep(double delay);
    void End();
    void ReportSavePoint();
    bool IsSaving() const;  // returns whether the server still has to confirm the last reported step
    void CompleteCurrentStep();
    void ClickButtonFinish();
    void FinishOnTap();
    void CloseGuideGo();
    void ButtonFinish(double extra);
    void WaitCloseGuide();
    void CheckFindNullTimes();
    void ClickAction() override;
    void Tapped() override;
    void ShowHighlight(Vector3 position, Vector2 size = Vector2(0)) override;
    bool ClickBlock(int blockId);
    bool IsPlayerAsked() const;
    void MakeRoomForQuestion();
    bool IsWaitingForGame() const;
    bool HasWayOn() const;

    // ---- Actions of the steps, and the steps that play by themselves (NewPlayerGuideSteps.cpp)
    void GuideAction();
    // Each of these six functions carries out some kinds of steps, and returns false for any other kind.
    bool PlayByItself(GuideStepKind kind);
    bool PointAtControl(GuideStepKind kind);
    bool GuideInCity(GuideStepKind kind);
    bool GuideOnMap(GuideStepKind kind);
    bool GuideIntoBattle(GuideStepKind kind);
    bool GuideInBattle(GuideStepKind kind);
    void LetPlayerChooseTeam();
    void AwaitTeam();
    void AwaitWave();
    void AwaitSpecialTroops();
    void LeaveFor(const char* scene);
    void PlayFilm();
    void FadeOverlay(std::initializer_list<std::pair<float, float>> fades);
    void BringShip();
    void SendShipAway();
    void StartFirstMission();
    void DropBuilding();

    // ---- Controls of windows (NewPlayerGuideTargets.cpp)
    bool HasNamedTarget() const;
    Handle<SceneObject> FindTarget(const Handle<SceneObject>& root) const;
    Handle<SceneObject> PointInside(const Handle<SceneObject>& root, double delay, bool isPatient);
    void PointAtOnce(const Handle<SceneObject>& target);
    Handle<BaseUI> FindUIObject(bool isUseBaseUi);
    Handle<UIRect> FindUiRectTransform();
    void FindRescueUI(bool isUseBaseUi);
    void FindUIBack();
    void FindBuildingCityBtn();
    Routine FindWorldMapHudButton(double delay);
    void SelectTheItemdataInBaseUi();
    Routine SelectScrollIndex(double delay);
    void BuildOneBuilding();
    void PointInSky();
    void ShowHowToSearchSky();
    void SelectAreaAction();
    void SelectMoveAreaAction();

    // ---- The city (NewPlayerGuideCity.cpp)
    void FindBuilding(int buildType, const std::string& uiName);
    void SelectBlock(int blockId, const std::string& uiName);
    void FindBuildByLockId(const std::string& uiName, int blockId);
    void FindBuildingButton(const std::string& name, int blockId);
    void CheckJobOnBuild(int blockId, Action action);
    bool ChoosePlot(int blockId);
    void FlyTo(Vector3 position, Action arrived);
    bool ChoosePlotOfType(int buildType);
    void PointAtBubble(const BaseBuilding& building);
    void CollectResource(int buildType);
    void ClickBuildingTips(int buildType);
    void ClickTipsForTrainTroop(int buildType);
    void OfferPlotAt(Vector3 position);
    void WaitCheckTips();
    void WaitCheckLand();
    void MoveToCityMap();

    // ---- The first march (NewPlayerGuideWorld.cpp)
    void MoveToWorldMap();
    void MoveToWorldMapNotMonster();
    void AskForMonster(bool isBlockNow, Action found, Action refused = {});
    void SelectOneMonsterInWorldMap();
    bool CheckMonsterPoint(const Ref<Msg::WPoint>& point, bool isOnlyGetPoint);
    void OpenMonster();
    void GetNnwPointForMarch();
    void SelectHeroForMarch();
    void SelectArmyForMarch();
    void CopySlider();
    void CheckButtonArea();
    void CheckButtonClick();

    // ---- Battles (NewPlayerGuideBattle.cpp)
    bool CheckEngry();
    bool IsBattleOn();
    void Poll(void (NewPlayerGuide::*check)());
    void CheckEngryForArmy();
    void CheckEngryForSkill();
    Handle<SceneObject> FirstLiveUnit() const;
    Vector3 DropPoint() const;
    void SkipLesson();
    void ShowHeigLight(const Handle<BattleLander>& card, Action action);
    void HighLightSelectSolider();
    void HighLightCandropArea();
    void ShowMoveHand(const Handle<BattleLander>& card, const Handle<SceneObject>& from, Vector3 target, Action action);
    void TapOnCard();
    void ListenToDrags(bool isOn);
    void Drag();
    void OnDragAction(Vector2 screenPoint);
    void MoveTargetArea(Vector2 screenPoint);
    static std::optional<Vector3> GetHitPosition(Vector2 screenPoint);
    void DropTheFirstSolider();
    void DropTheFirstSkill();
    void EnemyCountListener();
    void MoveToSolider();
    Routine LookForEnemyAgain();
    Routine Stay();
    void BackToOrigon();
    Routine MoveBack();
    void StopCheckEnery();
    Routine FindSpecalSoider();
    void StopShowSoliderInfo();
    void OpenExpedUi();

    Handle<Image> img;  // covers the screen and catches the touches
    // Unused: would be hidden when a step begins, but the tutorial's XML template has no such element.
    Handle<SceneObject> dialog;

    Ref<Ovren::GDS::GuideType> guideType;
    std::vector<int> stepArray;  // ids of the steps that were left when the tutorial began
    int currentStepNum = 0;
    int savePoint_ = 0;  // id of the last step reported to the server
    bool IsPause = false;
    // Whether the hand was visible when the game asked the player a question, so that it reappears after that.
    bool hidesHand_ = false;
    // Seconds for which the player has been unable to do anything; after some time, the step is skipped.
    float stuckFor_ = 0;

    // State of the running step.
    double waitClickTime = 0;  // seconds that the step waits before the next one begins
    int _findNullTimes = 0;
    Action clickFinishHandler;  // called once, after a tap on one of the step's click areas
    std::string currentUIName;  // the only window that may open, besides confirmation windows; empty or "na" means any
    bool isHadSave = false, isShowHighLight = true, isInScroll = false, isFlying_ = false;
    Handle<MainPlainLand> plainLand;
    Handle<ExpeditionPlotUI> dialogUI;

    Ref<Msg::GuidMonsterPointResult> PointResult;
    Ref<NodeData> nodeData;
    Handle<SceneObject> lasttran;  // the monster at which the hand was pointed; `lastPos` is its position at that time
    Vector3 lastPos{0};
    Handle<Slider> DragSliderOri, DragSlider;  // the slider in the window that sends troops; its copy above the overlay

    Handle<Battle> battle;
    // If the player taps again and again instead of dragging, the tap with this number counts as the drag.
    static constexpr int kEnoughTaps = 3;
    int tapsOnCard_ = 0;         // number of times that the player has tapped instead of dragging a card or a slider
    Handle<SceneObject> ghost_;  // shows where a card is to be dragged, and then follows the finger
    int soliderId = 0;  // id of the soldiers that the first card really holds, while it shows others for a lesson
    Handle<SceneObject> origionPos;     // the player's unit to which the camera returns after it has shown the enemy
    std::optional<float> origionSpeed;  // original speed of the camera's zoom
    int CheckTimesForSolider = 0;
};
