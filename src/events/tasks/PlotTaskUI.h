#pragma once
#include "ui/windows/BaseUI.h"

class StoryChapterView;

// The window of the story's current chapter.
class PlotTaskUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(PlotTaskUI)
    void InitStoryTaskDatas();

    Handle<StoryChapterView> chapter;
};
