#pragma once
#include "core/Singleton.h"
#include "engine/input/TouchHold.h"
#include "events/tutorial/GuidanceStep.h"

class BaseUI;
class City;
class GuideStage;
class MainPlainLand;
namespace Ovren::GDS {
class MainTask;
class TaskTypeNew;
}  // namespace Ovren::GDS

// Takes the player to where something happens, in the city or on the world map. It stays while scenes come and go.
//
// A guidance run goes through the steps of a row of TaskTypeNew, and points at one thing after the other. Whatever else
// the player does ends it, unless a step has locked it. See docs/guidance.md.
class OvrenTaskManager : public Singleton<OvrenTaskManager> {
public:
    using Parameters = std::vector<int32_t>;  // parameters of a task's goal
    using TaskRow = Ref<Ovren::GDS::MainTask>;

    static OvrenTaskManager& Get() { return Current(); }  // creates the manager if no scene has brought it
    static Handle<City> GetCity();                        // the main screen over the current scene

    // ---- The run (OvrenTaskManager.cpp)

    void StarGuideTask(const Parameters& parameters, int taskTypeId, int id);
    void StopTask();  // ends the guidance run because the player does something else; does nothing if it is locked
    void GuideTaskProcess();  // stops the step's routines, and goes on to the next step after a short pause
    // Goes on to the next step after this time; the routines of the current step keep running.
    void ResumeAfter(double seconds);
    void FinishCurrentDialog();
    // Goes on to the next step. Handles events that count as the tap for which the step waits.
    void ClickButton(const Value& message);

    static bool IsInGuide();
    static bool IsStartTaskGuide();  // returns whether a guidance run with steps is active
    static int TaskId();             // task whose "Go" has started the guidance run; 0 means none
    static bool PointsIntoRing();    // returns whether the hand points into the ring of buttons around a building

    // While the guidance run is locked, no touch reaches a window, the main screen stays as it is, and the back key
    // does nothing.
    bool CanNotStopBeforeEnd() const { return _canNotstop; }
    void SetCanNotStopBeforeEnd(bool isLocked);
    static bool CanNotShowCity();
    static bool MustBeInCityBeforeEnd();

    // Runs the step in the city; if the player is elsewhere, loads the city first.
    void InCity(const Delegate<void()>& step);
    void SetSceneChangedAction(Delegate<void()> action) { AfterSceneChangedAction = std::move(action); }
    void DoAfterSceneChanged() { std::exchange(AfterSceneChangedAction, nullptr)(); }

    // If set, the step GoToCity leaves windows open, because an animation plays in the city.
    bool IsGuideForAnimation = false;

    // ---- Starting a run (OvrenTaskManagerEntries.cpp)

    // Starts the guidance run for a task's "Go": the guide in the task's row, or else the one for its kind of goal.
    void StartTaskNormalGuide(int mainTaskId);
    void StartTaskNormalGuide(const TaskRow& task);
    // Starts the guide in this row of GuideType, forced or not, and marks it as shown. Returns false if nothing has
    // started, for example because the guide isn't allowed now.
    bool StartGuide(const Parameters& parameters, int guideId, int id);
    bool StartGuide(const TaskRow& task, int guideId);
    // Starts the guide unless it has been shown before.
    bool CheckOnceGuide(const Parameters& parameters, int guideId, int id);
    // Starts the guide of a building that the player has just opened. The guidance run that led there continues
    // afterwards.
    bool StartOpeningGuide(int guideId);
    void StartTaskCompleteGuide(const TaskRow& task);
    void StartAfterRewardGuide(const TaskRow& task);

    void GuideForMarchQueue(int technology);  // leads to the technology, or to the laboratory that it needs
    void OpenExpedition();                    // closes all windows after a moment, and opens the map of the campaign
    void ChangeLanguage();                    // creates the main screen again in the new language

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(OvrenTaskManager)
    // The kind of guidance that equips and promotes a hero who can't be trained further otherwise.
    static constexpr int kPromotionGuidance = 4008;

    struct Way {  // a guidance run, and the index of its next step
        Parameters parameters;
        int kind = 0, taskId = 0;
        size_t step = 0;
    };

    void SetGuideData(const Ref<Ovren::GDS::TaskTypeNew>& row);
    Routine GuideTaskAction(double wait);
    // After this time, ends what the step has started, and goes on to the next step. StopTask doesn't cancel the timer.
    void AdvanceAfter(double seconds);
    void EndRun();  // ends the guidance run for a reason other than the player's touch; also ends a locked run
    void EndIfDone();
    void GoOn(const Way& way);
    void GiveUp();  // reports the missing target and ends the guidance run
    void ReportMissing() const;
    void Listen(bool isOn);
    static void ClearAllEffect();

    // Each of these functions returns an entry of the guidance run's row in TaskTypeNew for the running step. Only
    // NextWindow returns that of the next step.
    std::string ButtonEntry() const;
    std::string BuildingEntry() const;
    std::string WindowEntry() const;
    std::optional<std::string> NextWindow() const;
    static std::optional<int> NumberIn(const std::string& entry);
    int FirstParameter() const;
    // Returns whether the guidance run taps buildings and the buttons around them for the player.
    bool TapsForPlayer() const;
    // Returns the number in `entry`, a table entry of the running step. If the entry is "na", returns the guidance
    // run's first parameter instead.
    std::optional<int> NumberOrParameter(const std::string& entry) const;

    // ---- The player uses the step's target, or does something else
    bool CheckButton(const Handle<SceneObject>& target);
    void CheckUiArea();  // lets the guidance run wait for a tap on `plainLand`, a plot of the city
    void OnControlUsed();
    void Unhook();
    void ButtonEvent();
    void CloseStep();
    void CheckButtonClick();
    bool IsOnBuildingOfRing(Vector2 touch) const;
    void CheckUiClick();
    void HoldTapsOnGo();
    void ReleaseTapsOnGo();
    void ClickBlock(const Value& touched);
    void OpenUI(const Value& name);
    void CloseUI() { checkUIName.clear(); }
    void DragScreen() { StopTask(); }

    // ---- The kinds of steps (OvrenTaskManagerSteps.cpp). Each function returns whether the step belongs to its group.

    void Perform(GuidanceStep kind);
    bool PerformOnScreen(GuidanceStep kind);
    bool PerformTravel(GuidanceStep kind);
    bool PerformOnControl(GuidanceStep kind);
    bool PerformOnPlot(GuidanceStep kind);
    bool PerformForPlayer(GuidanceStep kind);
    void ShowScreen();
    void ClearScreen();
    void OpenDialogue();
    Routine AdvanceWithout(Handle<BaseUI> window);
    void PointAtSceneButton(bool isToWorld);
    void PointAtWeakest();
    void PointAtLockedLand();
    void PointAtFreePlot();
    void PointAtBarracks();
    void OpenTechnology();
    int StepBuildingType() const;
    int StepBlock() const;

    // ---- Staged scenes (OvrenTaskManagerScenes.cpp)

    bool PerformRaid(GuidanceStep kind);
    bool PerformInCity(GuidanceStep kind);
    void StageFight(double seconds);
    void DelayHeroUnlockAnim();
    void ShowSet(GuidanceStep kind);
    void WakeBuilding();
    int BlockBeingUnlocked() const;

    // ---- Finding the target of the hand (OvrenTaskManagerFinders.cpp)

    using Look = std::function<Handle<SceneObject>(BaseUI&)>;
    Routine FindIn(Handle<BaseUI> window, Look look, std::string noticeIfMissing = "");
    Routine FindButtonInUI();
    void FindButtonUI();  // points at the button named `findBtnName`, or ends the guidance run if it isn't visible
    Routine FindBuildingCityBtn(bool isChangeScene, double wait);
    Routine FindWorldMapHudButton(double wait);
    Routine FindBuildingButton(double wait);
    Routine FindBuildIco(int technology);
    Routine PointAtNextPupil();
    Routine FindAppoint(int office);
    void FindUiBack();
    bool IsChangeSceneBtn() const;
    void SelectScrollIndex();
    void OpenTechUpgradeUI();
    Handle<UIRect> FindUiRectTransform();
    void SelectAreaAction();
    static bool IsBuildTypeUnlock(int type);
    static void HideRing();
    void FindCityBuildForType(int type);
    void SetTaskGroup(int type);
    void SelectBuilding(int block);
    void ShowNewLandFirst();
    void SelectBlockId(int block);
    void CheckSpeedUp();
    void FindBuildByLockId(int block);
    void FindUpgradingBuild();
    void FindUpgradingTech();
    void ClickBuildAction(int type, int buttonId);
    void MoveToWorldMapNotMonster();
    void SelectMapQuickFindByType(int type);
    void SelectMapQuickFindLev(int level);
    void ShowTips(const std::string& key);
    void StopWithNotice(const std::string& key, const Values& parameters = {});
    // Points at the target; if it is hidden, ends the guidance run and returns false.
    bool InitEffect(const Handle<SceneObject>& target);
    void InitEffectForPos(const Handle<SceneObject>& target);  // points at the target even if it is hidden

    void ShowLibrary(int technology);
    void OpenCityUi();

    bool startGuide = false;
    int taskId = 0;
    Parameters taskVal;
    Ref<Ovren::GDS::TaskTypeNew> taskType;
    // Steps of the guidance run; these and NeedBtn come from its table row or from SetTaskGroup.
    std::vector<GuidanceStep> typeGroup;
    std::vector<std::string> NeedBtn;
    size_t stepIndex = 0;  // index of the next step
    int RepeatCheckTimes = 0;
    std::string noticeInCity_;        // shown once the first step has led to the city; empty if there is none
    std::optional<Way> interrupted_;  // the guidance run that a building's opening guide has interrupted
    Delegate<void()> AfterSceneChangedAction;

    std::string findBtnName;
    // The window that the guidance run expects next; if another one opens, the run stops. "na": the next step's window;
    // empty: any.
    std::string checkUIName;
    int checkBlockId = 0;
    Handle<MainPlainLand> plainLand;
    Handle<UIRect> curRect;
    Handle<UIRect> usedRect_;       // the control of the step before; a second tap on it doesn't end the guidance run
    std::function<void()> unhook_;  // removes the guidance run's listener from the control or plot
    enum class Watch { Nothing, Control, TouchedControl, Plot } watch_ = Watch::Nothing;
    Handle<SceneObject> selectionFrame_;

    std::optional<TouchHold> hold_;  // blocks all touches during steps in which the player only watches
    std::optional<TapHold> goHold_;  // blocks taps where the player has tapped "Go", until the hand has been seen
    double handSeen_ = 0;            // real time at which the guide's hand appeared at its target
    bool _canNotstop = false, InCityBeforeEnd = false;
    Handle<SceneObject> RayCastImage;
    // Whether the guidance run has hidden the other buttons of the main screen; whether it has focused a building. Both
    // are undone when the run ends.
    bool isScreenCleared_ = false, isFocused_ = false;
    Handle<GuideStage> stage_;
};
