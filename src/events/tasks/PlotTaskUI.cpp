#include "events/tasks/PlotTaskUI.h"

#include "events/tasks/StoryChapterView.h"

BIND(PlotTaskUI, chapter)
TEMPLATES(PlotTaskUI, "Plot_win")

void PlotTaskUI::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_StoryTask, &PlotTaskUI::InitStoryTaskDatas);
    RegisterHandler();
    InitStoryTaskDatas();
}

void PlotTaskUI::InitStoryTaskDatas() { chapter->Show(); }
