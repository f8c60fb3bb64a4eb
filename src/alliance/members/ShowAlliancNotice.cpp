#include "alliance/members/ShowAlliancNotice.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenEventManager.h"
#include "gds/LeagueTask.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/windows/UIManager.h"

BIND(ShowAlliancNotice, Notice, goal, NoticButton, EditorNotice, OpenTasks)

void ShowAlliancNotice::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto model = Model<AllianceModel>();
    Notice->SetText(AsPlainLetter(model->GetAllianceInfo()->announcement));
    UIManager::SetButtonInteractable(NoticButton, model->IsLeader());
    OvrenEventManager::UnRegisterMessage(EventName::AllianceTaskRefresh, this, &ShowAlliancNotice::ShowGoal);
    OvrenEventManager::RegisterMessage(EventName::AllianceTaskRefresh, this, &ShowAlliancNotice::ShowGoal);
    ShowGoal();
}

void ShowAlliancNotice::ShowGoal() {
    const auto model = Model<AllianceModel>();
    AllianceModel::Tasks tasks = AllianceModel::GetLeagueTask();
    const int group = AllianceModel::GetGoalOfWeek();
    std::erase_if(tasks, [=](const auto& task) { return task->GetGroupId() != group; });
    goal->Owner().SetActive(!tasks.empty());
    if (tasks.empty()) return;
    int most = 0;
    for (const auto& task : tasks) most = std::max(most, AllianceModel::GetTaskGoal(*task));
    const int done = std::min(model->GetTaskProgress(group), most);
    goal->SetText(Word("UI.GoalOfWeek", {Word(tasks.front()->GetGroupName())}) + "\n" +
                  (done < most ? Word("UI.TaskSchedule", {done, most}) : Word("UI.Finished")) + "\n" +
                  model->GetOwnPartText());
}

void ShowAlliancNotice::OpenTasks() { Model<AllianceModel>()->OpenAllianceController(AlliancePage::Tasks, 0); }

void ShowAlliancNotice::EditorNotice() {
    if (!Model<AllianceModel>()->IsLeader()) return UIManager::ShowNoticeByLangueKey("Tips.OnlyLeaderCanEditorNotice");
    UIManager::OpenPopupByName(UIName::UI_AllianceNoticeEdit);
}
