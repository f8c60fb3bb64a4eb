#pragma once
#include "core/OvrenUtils.h"

class LoopScrollRect;

// The current chapter of the story: what it is about, its tasks, and what its end brings. Between two chapters it says
// when the next one begins. The button that ends a chapter belongs to the window around it.
class StoryChapterView : public Component {
public:
    void Show();

private:
    BOUND(StoryChapterView)
    void ShowTasks();

    Handle<Text> chapterNumber, chapterName, chapterDesc, progress;
    Handle<Slider> progressBar;
    Handle<SceneObject> chapterRewardGo, rewardTf;
    OvrenUtils::Cells dataCellList;
    Handle<LoopScrollRect> tasks;
    Handle<SceneObject> unlockGo;  // shown between two chapters instead of the tasks
    Handle<Text> unlockName, unlockCondition;
};
