#include "alliance/members/ShowAlliancNotice.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/war/rally/GroupJoining.h"
#include "alliance/war/rally/RallyTarget.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueTask.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

BIND(ShowAlliancNotice, Notice, goal, partText, NoticButton, faces, online, EditorNotice, TakePart)

void ShowAlliancNotice::OnCreate() {
    InfoUiBase::OnCreate();
    Model<AllianceModel>()->Follow({this, &ShowAlliancNotice::AskForRallies});
}

void ShowAlliancNotice::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto model = Model<AllianceModel>();
    Notice->SetText(AsPlainLetter(model->GetAllianceInfo()->announcement));
    UIManager::SetButtonInteractable(NoticButton, model->IsLeader());
    OvrenEventManager::UnRegisterMessage(EventName::AllianceTaskRefresh, this, &ShowAlliancNotice::ShowWhatToDo);
    OvrenEventManager::RegisterMessage(EventName::AllianceTaskRefresh, this, &ShowAlliancNotice::ShowWhatToDo);
    ShowWhatToDo();
    AskForRallies();
    FetchFromServer<Msg::AllianceMemberListResult>(
        Msg::AllianceMemberList{.allianceId = model->GetAllianceInfo()->allianceId},
        {this, &ShowAlliancNotice::ShowWhoIsThere}, /*isBlock=*/false);
    CallEvery(1.0, &ShowAlliancNotice::ShowWhatToDo);
}

void ShowAlliancNotice::ShowWhoIsThere(const Ref<Msg::AllianceMemberListResult>& list) {
    AllianceModel::Members others = list->players;
    std::erase_if(others, [](const auto& member) {
        return !member->online || Model<PlayerInfoModel>()->IsMe(member->playerUid);
    });
    for (size_t i = 0; i < faces.size(); ++i) {
        faces[i]->Owner().SetActive(i < others.size());
        if (i < others.size()) RoleModel::SetHeadImage(faces[i], others[i]->headIconId);
    }
    online->SetText(others.empty() ? "" : Word("UI.OthersOnline", {std::ssize(others)}));
}

// ---- What the player can do together with the others

void ShowAlliancNotice::AskForRallies() {
    if (Owner().IsActiveInScene())
        FetchFromServer<Msg::AllianceBattleList>(Msg::GetAllianceBattle{}, {this, &ShowAlliancNotice::ChooseRally},
                                                 /*isBlock=*/false);
}

void ShowAlliancNotice::ChooseRally(const Ref<Msg::AllianceBattleList>& wars) {
    const auto canJoin = [alliance = Model<AllianceModel>()->GetAllianceInfo()->allianceId](const auto& war) {
        const Msg::AllianceBattleTeam& group = *war->attacker;
        return group.allianceId == alliance && war->result == kWarGathers && !war->join &&
               group.userCount < group.userTotalCount && group.soliderScore < group.totalScore;
    };
    const auto found = std::ranges::find_if(wars->battles, canJoin);
    // Players without the building for rallies see the goal of the week instead.
    const bool isAble = WorldMarchContainer::IsRally(/*showTips=*/false);
    rally = found == wars->battles.end() || !isAble ? nullptr : *found;
    ShowWhatToDo();
}

void ShowAlliancNotice::ShowWhatToDo() {
    const auto left = rally ? rally->endTime - OvrenUtils::GetCurrentSeverTime() : 0;
    if (left <= 0) rally = nullptr;
    partText->SetText(Word(rally ? "Btn.JoinRally" : "Btn.go"));
    if (!rally) return ShowGoal();
    const Msg::AllianceBattleTeam& target = *rally->defence;
    const auto name =
        RallyTarget::NameOf({.toName = target.userName, .toCid = target.cid, .toType = target.Type}).value_or("");
    goal->Owner().SetActive(true);
    goal->SetText(Word("UI.RallyNow", {rally->attacker->userName}) + "\n" + Word("UI.RallyNowAgainst", {name}) + "\n" +
                  Word("allianceBattle.Rallying", {OvrenUtils::GetHoursString(static_cast<int>(left)), true}));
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

void ShowAlliancNotice::TakePart() {
    if (!rally) return Model<AllianceModel>()->OpenAllianceController(AlliancePage::Tasks, 0);
    if (!WorldMarchContainer::IsRally(/*showTips=*/true)) return;
    const std::string id = rally->battleId;
    UIManager::CloseWithOutTime(false);
    GroupJoining::ToRally(id);
}

void ShowAlliancNotice::EditorNotice() {
    if (!Model<AllianceModel>()->IsLeader()) return UIManager::ShowNoticeByLangueKey("Tips.OnlyLeaderCanEditorNotice");
    UIManager::OpenPopupByName(UIName::UI_AllianceNoticeEdit);
}
