/*
 * Shows an activity's title, description, time limit and list of tasks, where ShowAnswer redraws
 * everything and ShowUpdate only the tasks.
 */
#include "events/activities/panels/ActivityType2InfoUI.h"

#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ActivityType2InfoUI, Name, Desc, Time, loopScrollRect)

void ActivityType2InfoUI::ShowActivity() {
    // Draws the record at hand before the request goes out, so that the panel is not blank
    // meanwhile.
    ShowAnswer();
    FollowUpdates();
    GetActivityInfo();
}

void ActivityType2InfoUI::ShowAnswer() {
    ShowTimeLimit(Time);
    Name->SetText(Word(activityCenter->GetActivityTitle()));
    Desc->SetText(Word(activityCenter->GetActivityDesc()));
    ShowUpdate();
}

void ActivityType2InfoUI::ShowUpdate() {
    FillCells(loopScrollRect, Model<ActivityModel>()->GetActivityType2(activityInfo, maskManager, true));
}

void ActivityType2InfoUI::Hide() {
    ActivityPanel::Hide();
    UnRegister();
}
