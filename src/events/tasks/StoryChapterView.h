#pragma once
#include "core/OvrenUtils.h"

class LoopScrollRect;

// The current chapter of the story: its description, its tasks and its reward. Between two chapters, shows when the
// next one begins. The button that claims the chapter's reward belongs to the surrounding window.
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
