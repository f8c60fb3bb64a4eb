#pragma once
#include "core/OvrenUtils.h"
#include "gds/PlotTask.h"
#include "ui/windows/BaseUI.h"

// The help window that explains on two pages how missions are fought.
class ExpeditionHelpUI : public BaseUI {
public:
    void InitUIData(const Values&) override;
    void ShowToggle1();
    void ShowToggle2();

private:
    BOUND(ExpeditionHelpUI)
    void HelpDesc(int type);

    Handle<Toggle> tog1, tog2;
    Handle<SceneObject> content;  // part of the window that only the first page shows
    Handle<Text> help;
};

// The window with the rewards of a finished chapter of the story. When it closes, the chapter's last conversation
// begins.
class ChapterRewardTips : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the chapter's row in PlotTask]
    void OnClosedByPlayer() override;
    void OnExit() override;

private:
    BOUND(ChapterRewardTips)
    Handle<SceneObject> rewardTf;
    OvrenUtils::Cells cells_;
    Ref<Ovren::GDS::PlotTask> plotTask;
};

// The popup that asks whether the player wants to go to the missions.
class ConfirmForBattle : public BaseUI {
public:
    void GoToBattle();
    void CloseUI() override;

private:
    BOUND(ConfirmForBattle)
};
