#pragma once
#include "core/Countdown.h"

struct CityTaskTipsEntity;

// The current task on the main screen. If a new player does nothing for a while, a finger points at it. It is also on
// the map of missions if a reward waits there.
class CityTask : public Component {
public:
    void InitTaskTips();   // shows the current task
    void ClickTaskTips();  // takes the reward, or leads to where the task is done
    // Returns whether a tap on the task has begun to lead the player to it in the last half second.
    bool HasJustBeenClicked() const;

    void IsShowTaskGuide();  // lets the finger point at the task if the player stays idle for a while
    // Hides the finger when the player does something. If the player only moves the camera, the finger stays a little
    // longer.
    void HideTaskGuide(bool isInMove);

    void OnCreate() override;
    void OnDisable() override;

private:
    BOUND(CityTask)
    void ShowTaskText(const CityTaskTipsEntity& task);
    void ShowWait();                   // shows the time until the player can go on with the task, instead of "Go"
    void AnnounceGoal();               // plays a sound if the reward still waits
    void CheckWaitForClickCityUi() {}  // does nothing: a pending call marks the half second after a tap on the task
    void ShowTaskGuide();
    void HideGuide();
    void WaitToHideGuide();
    void StorytaskFinish() { HideTaskGuide(false); }
    void ReceiveEndCameraMove();

    Handle<SceneObject> taskTipsGo, taskGo, doneTaskGo;  // the task, its button, and the mark that it is done
    Handle<SceneObject> waitGo;                          // covers "Go" while the task has to wait
    Handle<Text> waitTime;
    Countdown wait_;
    Handle<Image> taskIcon, taskBg;
    Handle<Text> taskTips;
    int openTask_ = 0;      // id of the shown task if it wasn't done yet
    int fightMission_ = 0;  // id of the mission that the shown text names for the fight of the day; else 0
};
