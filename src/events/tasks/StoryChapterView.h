#pragma once
#include "core/OvrenUtils.h"

class LoopScrollRect;

// The current chapter of the story: its description, its tasks and its reward. Between two chapters, shows which level
// of the main ship opens the next one. The button that claims the chapter's reward belongs to the surrounding window.
class StoryChapterView : public Component {
public:
    void Show();

private:
    BOUND(StoryChapterView)
    void ShowTasks();

    Handle<Text> chapterNumber, chapterName, chapterDesc, progress;
    Handle<Image> chapterPicture;
    Handle<Slider> progressBar;
    Handle<SceneObject> chapterRewardGo, rewardTf;
    OvrenUtils::Cells dataCellList;
    Handle<LoopScrollRect> tasks;
    Handle<SceneObject> unlockGo;  // announcement of the next chapter, shown instead of the tasks while no chapter runs
    Handle<Text> unlockName, unlockCondition;
};
