#include "alliance/members/joining/AllianceApplyListInfo.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceApplyListInfo, LoopScroll, NoListObj, answers, AgreeAll, RefuseAll)

void AllianceApplyListInfo::InitUIData(const Values&) {
    LoopScroll->RegisterHandler({this, &AllianceApplyListInfo::Refresh});
    ShowApplicants();
    Model<AllianceModel>()->Follow({this, &AllianceApplyListInfo::Ask});
}

void AllianceApplyListInfo::Ask() {
    Model<AllianceModel>()->CheckApplyList({this, &AllianceApplyListInfo::ShowApplicants});
}

// Shows the remaining applicants, or closes the window if there are none.
void AllianceApplyListInfo::Refresh() {
    Model<AllianceModel>()->GetApplications().empty() ? CloseImmediate(false) : ShowApplicants();
}

void AllianceApplyListInfo::ShowApplicants() {
    const auto& applicants = Model<AllianceModel>()->GetApplications();
    NoListObj->SetActive(applicants.empty());
    answers->SetActive(!applicants.empty());
    FillCells(LoopScroll, applicants);
}

void AllianceApplyListInfo::RefuseAll() {
    if (waitsFor_ > 0) return;
    waitsFor_ = 1;  // 1, not the number of applicants: RefuseAllAllianceApply reports only the last response
    const auto answered = [this] {
        waitsFor_ = 0;
        Refresh();
    };
    Model<AllianceModel>()->RefuseAllAllianceApply({this, answered});
}

void AllianceApplyListInfo::AgreeAll() {
    if (waitsFor_ > 0) return;
    const auto model = Model<AllianceModel>();
    const auto count = [this, model](int errorCode) {
        ++(errorCode < 1 ? accepted_ : failed_);
        if (--waitsFor_ == 0) model->GetMyAllianceInfo({this, &AllianceApplyListInfo::AgreeEnd});
    };
    const AllianceModel::Members applicants = model->GetUnansweredApplications();
    waitsFor_ = static_cast<int>(applicants.size());
    accepted_ = failed_ = 0;
    for (const auto& applicant : applicants) model->ReplyApply(applicant->playerUid, true, {this, count});
}

void AllianceApplyListInfo::AgreeEnd() {
    const auto& info = *Model<AllianceModel>()->GetAllianceInfo();
    const bool isFull = info.playerCount >= info.maxPlayerCount;
    const char* message = failed_ == 0    ? "Tips.JoinLeagueSuccess"
                          : isFull        ? (accepted_ > 0 ? "Tips.LeagueNumberFullJoin" : "Tips.LeagueNumberFull")
                          : accepted_ > 0 ? "Tips.NotAllJoinLeagueSuccess"
                                          : "Tips.JoinLeagueFail";
    UIManager::ShowNoticeByLangueKey(message, {accepted_});
    Model<AllianceModel>()->CheckApplyList({this, &AllianceApplyListInfo::Refresh});
}
