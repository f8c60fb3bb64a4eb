#pragma once
#include "ui/windows/InfoUiBase.h"

// The page with the notice that officers of the player's alliance have written for all members.
class ShowAlliancNotice : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void EditorNotice();
    void OpenTasks();

private:
    BOUND(ShowAlliancNotice)
    void ShowGoal();

    Handle<Text> Notice;
    Handle<Text> goal;  // the goal of the week, and how near it is
    Handle<Button> NoticButton;
};
