#pragma once
#include "ui/windows/UISounds.h"

class SmallItemInfoDataCell;
class LoopScrollRect;
namespace engine {
class Button;
class Slider;
class Text;
}  // namespace engine
namespace Ovren::GDS {
class PlotTask;
}

// A chapter of the story: what it is about, its tasks, and what its end brings. Between two chapters it says when the
// next one begins.
class StoryChapterView : public UISounds {
public:
    void Show();
    void ClickChapterRewardBtn();

private:
    BOUND(StoryChapterView)
    void ShowTasks(const Ovren::GDS::PlotTask& chapter);

    Handle<Text> chapterNumber, chapterName, chapterDesc, progress;
    Handle<Slider> progressBar;
    std::vector<Handle<SmallItemInfoDataCell>> rewards;
    Handle<Button> chapterRewardBtn;
    Handle<LoopScrollRect> tasks;
    Handle<SceneObject> unlockGo;  // instead of the tasks
    Handle<Text> unlockCondition;
};
