#pragma once
#include "ui/windows/BaseUI.h"

class StoryChapterView;
namespace engine {
class TweenAnimation;
}

// The window of the story's current chapter. The very first time, the player has to unseal it with a touch.
class PlotTaskUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnDestroy() override;
    void ClickChapterRewardBtn();
    // Closes the window, then opens the current chapter again, beginning with its opening dialogue if the player hasn't
    // seen that. If no chapter runs, opens the window of all tasks instead.
    void ClickChangeBtn();
    void ShowUnlocking();  // plays the unsealing after the player's touch

private:
    BOUND(PlotTaskUI)
    void CloseCurSpeak();
    void InitStoryTaskDatas();
    void ShowChapterName();

    void CheckTouchUnlock();
    void CheckUnlock();
    void EndAnimation();
    Routine ShowTips();
    void ShowText();
    void WaitForShowTask();
    void CompleteAni();
    void ShowSeal(bool isShown);
    void HoldBackKey(bool isHeld);

    Handle<Text> heading;
    Handle<StoryChapterView> TasksObj;
    Handle<SceneObject> chapterRewardBtn, CloseObj;
    Handle<Image> ChangeBtn;
    int currentChapter = 0;  // number of the story's chapter when the window opened

    Handle<SceneObject> TouchObj;
    Handle<Text> AnimationText;
    Handle<TweenAnimation> TouchAnimator;
    std::vector<Handle<SceneObject>> TipObjs;
    float UnlockingTime = 3, UnlockingEndTime = 0.8f;
    bool isUnlocking_ = false, holdsBackKey_ = false;
};
