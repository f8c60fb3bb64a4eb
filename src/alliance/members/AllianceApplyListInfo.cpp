/*
 * Shows the applications to join the alliance and answers them singly or all at once. The list
 * comes from AllianceModel, and Refresh reads it again after a change. A reply to everybody sends
 * one request per applicant and counts the answers, and the last answer to arrive ends the round.
 * Accepting then shows a summary, while refusing just refreshes the list.
 */
#include "alliance/members/AllianceApplyListInfo.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceApplyListInfo, LoopScroll, AgreeAll, RefuseAll)
TEMPLATES(AllianceApplyListInfo, "AllianceMemberApply")

void AllianceApplyListInfo::InitUIData(const Values&) {
    LoopScroll->RegisterHandler([self = Handle(this)](const Handle<BaseItemData>&) {
        if (self) self->Refresh();
    });
    FillCells(LoopScroll, Model<AllianceModel>()->GetApplications());
}

// The window goes with the last one.
void AllianceApplyListInfo::Refresh() {
    const auto& left = Model<AllianceModel>()->GetApplications();
    if (left.empty()) return CloseImmediate(false);
    FillCells(LoopScroll, left);
}

void AllianceApplyListInfo::AgreeAll() { ReplyAll(true); }
void AllianceApplyListInfo::RefuseAll() { ReplyAll(false); }

void AllianceApplyListInfo::ReplyAll(bool agree) {
    const auto model = Model<AllianceModel>();
    // Iterates over a copy, so the loop stays valid if replies change the model's list.
    const auto applicants = model->GetApplications();
    // The full number is set before the first request; counting up while sending could end the
    // round early if an answer came at once.
    waitsFor_ = static_cast<int>(applicants.size());
    accepted_ = failed_ = 0;
    for (const auto& applicant : applicants)
        model->ReplyApply(applicant, agree, {this, [this, agree](int errorCode) {
                                                 // Codes below 1 mean success. With three applicants
                                                 // and the codes 0, 0 and 7, accepted_ is 2 and
                                                 // failed_ is 1 when waitsFor_ reaches 0.
                                                 ++(errorCode < 1 ? accepted_ : failed_);
                                                 if (--waitsFor_ > 0) return;
                                                 agree ? AgreeEnd() : Refresh();
                                             }});
}

void AllianceApplyListInfo::AgreeEnd() {
    const auto& info = *Model<AllianceModel>()->GetAllianceInfo();
    // A full alliance matters to the message only if some reply failed: 2 accepted and 1 failed
    // gives LeagueNumberFullJoin when full, and NotAllJoinLeagueSuccess otherwise.
    const bool isFull = info.playerCount >= info.maxPlayerCount;
    const char* message = failed_ == 0    ? "Tips.JoinLeagueSuccess"
                          : isFull        ? (accepted_ > 0 ? "Tips.LeagueNumberFullJoin" : "Tips.LeagueNumberFull")
                          : accepted_ > 0 ? "Tips.NotAllJoinLeagueSuccess"
                                          : "Tips.JoinLeagueFail";
    UIManager::ShowNoticeByLangueKey(message, {accepted_});
    Refresh();
}
