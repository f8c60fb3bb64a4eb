/*
 * Fills the report popups: each InitUIData takes its report out of the parameters and either lists
 * its entries or passes it on to an embedded view. In the list popups a missing report becomes an
 * empty one, so they open with nothing listed. The popup for one side of a battle keeps its
 * report, because its tabs fill the list again when they change.
 */
#include "social/mail/views/ReportWindows.h"

#include "net/ModelManager.h"
#include "social/mail/cells/ArmyCells.h"
#include "social/mail/views/BattleReportViews.h"
#include "social/mail/views/ScoutReportViews.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(BattleReportDetailUi, DefaultToggle, LoopScroll, OnValueChangeAttack, OnValueChangeDefence)
BIND(BattleProcessInfo, scrollRect)
BIND(MailTroopGarrisonDetailUi, LoopScroll)
BIND(ChatShareBattleAndScoutUi, BattleReport, ScoutReport)

namespace {
template <class Report>
Ref<Report> ReportOrEmpty(const Value& parameter) {
    return parameter.Is<Ref<Report>>() ? parameter.As<Ref<Report>>() : MakeRef<Report>();
}
}  // namespace

void BattleReportDetailUi::InitUIData(const Values& parameters) {
    ReportInfo = ReportOrEmpty<Msg::BattleReportInfo>(parameters[0]);
    // ReportInfo must be set by now, as Refresh returns without it. A toggle that is already on
    // has its change raised by hand, so the first list appears in that case too.
    DefaultToggle->IsOn() ? DefaultToggle->RaiseChange(true) : DefaultToggle->SetOn(true);
}

void BattleReportDetailUi::OnValueChangeAttack(bool isOn) {
    if (isOn) Refresh(0);
}

void BattleReportDetailUi::OnValueChangeDefence(bool isOn) {
    if (isOn) Refresh(1);
}

void BattleReportDetailUi::Refresh(int type) {
    // While the window is being created, its selected tab already calls this function, but there is no report yet.
    if (!ReportInfo) return;
    std::vector<BattleReportDetailData> datas;
    // A side without data leaves the list empty; the flag beside each troop marks attackers.
    if (const auto& side = type == 0 ? ReportInfo->attackerInfo : ReportInfo->defencerInfo)
        for (const auto& troop : side->BattleTroops) datas.push_back({type == 0, troop});
    LoopScroll->ClearCells();
    FillCells(LoopScroll, datas);
}

void BattleProcessInfo::InitUIData(const Values& parameters) {
    const auto report = ReportOrEmpty<Msg::BattleReportInfo>(parameters[0]);
    Model<ReportModel>()->InitBattleProcessData(*report);
    FillCells(scrollRect, report->battleProcess);
}

void MailTroopGarrisonDetailUi::InitUIData(const Values& parameters) {
    FillCells(LoopScroll, ReportOrEmpty<Msg::SpyReport>(parameters[0])->FriendArmys);
}

void ChatShareBattleAndScoutUi::InitUIData(const Values& parameters) {
    // The type of the first parameter picks the view, and the second must hold the matching
    // content; with another type both views stay as they are.
    if (parameters[0].Is<Ref<Msg::SpyReport>>()) {
        BattleReport->Hide();
        ScoutReport->Owner().SetActive(true);
        ScoutReport->ShowShared(parameters[0].As<Ref<Msg::SpyReport>>(), *parameters[1].As<Ref<Msg::MsgContentSpy>>());
    } else if (parameters[0].Is<Ref<Msg::BattleReportInfo>>()) {
        ScoutReport->Hide();
        BattleReport->Owner().SetActive(true);
        BattleReport->ShowShared(parameters[0].As<Ref<Msg::BattleReportInfo>>(),
                                 parameters[1].As<Ref<Msg::MsgContentBattleReport>>());
    }
}
