#pragma once

namespace engine {
class Image;
class Text;
}  // namespace engine

// The task on the main screen: what to do next. A player who is new and does nothing for a while is shown it.
class CityTask : public Component {
public:
    void InitTaskTips();              // as it is now
    void ClickTaskTips();             // takes the reward, or leads to where the task is done
    bool HasJustBeenClicked() const;  // the way there is about to begin

    void IsShowTaskGuide();             // he does nothing
    void HideTaskGuide(bool isInMove);  // he does something; while he looks around, the finger stays a little longer

    void OnCreate() override;
    void OnDisable() override;

private:
    BOUND(CityTask)
    void ShowTaskText(int taskId);
    void CheckWaitForClickCityUi() {}  // while this is due, no further guidance begins
    void ShowTaskGuide();
    void HideGuide();
    void WaitToHideGuide();
    void StorytaskFinish() { HideTaskGuide(false); }
    void ReceiveEndCameraMove();

    Handle<SceneObject> taskTipsGo, doneTaskGo;  // and the mark that it is done
    Handle<Image> taskIcon, taskBg;
    Handle<Text> taskTips;
};
