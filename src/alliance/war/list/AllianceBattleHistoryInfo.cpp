/*
 * Lists the alliance's finished wars in a window of its own. It asks AllianceModel for them, is
 * told by an event when the list is there, and then sorts its own copy and fills the cells, which
 * fetch their war through UpdateData. When the model reports a change, it asks again.
 */
#include "alliance/war/list/AllianceBattleHistoryInfo.h"

#include "alliance/war/list/AllianceBattleItem.h"
#include "net/ModelManager.h"
#include "ui/widgets/FillCells.h"

BIND(AllianceBattleHistoryInfo, battleListScroll, tipsGo)

static constexpr auto kPastWars = AllianceBattleType::AllianceBattleType_History;

void AllianceBattleHistoryInfo::InitUIData(const Values&) {
    // Registered before Ask, so that the answer can't arrive unheard.
    AddEventHandler(EventName::AllianceBattle_Update, &AllianceBattleHistoryInfo::OnAllianceBattleList);
    tipsGo->SetActive(false);
    battleListScroll->RegisterHandler({this, &AllianceBattleHistoryInfo::UpdateData});
    Ask();
    Model<AllianceModel>()->Follow({this, &AllianceBattleHistoryInfo::Ask});
}

void AllianceBattleHistoryInfo::Ask() { Model<AllianceModel>()->OnAllianceBattle(kPastWars, true); }

void AllianceBattleHistoryInfo::OnAllianceBattleList(const Value& type) {
    // The same event announces the other lists of wars too, so anything but the history is
    // ignored.
    if (type.As<int>() != static_cast<int>(kPastWars)) return;
    if (const auto list = Model<AllianceModel>()->GetAllianceBattleList(kPastWars)) battles_ = list->battles;
    // Sorts the latest war to the front: end times 100, 300, 200 become 300, 200, 100. Wars that
    // ended together keep their order. Only this window's vector is sorted, not the model's list.
    std::ranges::stable_sort(battles_, std::greater(), [](const auto& battle) { return battle->endTime; });
    tipsGo->SetActive(battles_.empty());
    FillCells(battleListScroll, battles_);
}

void AllianceBattleHistoryInfo::UpdateData(Handle<BaseItemData> cell) {
    // The cell's index refers to the sorted battles_, so the cells must be refilled whenever that
    // changes.
    if (const auto row = Cast<AllianceBattleItem>(cell))
        row->InitData(battles_.at(row->GetMyIndex()), kPastWars, Model<AllianceModel>()->GetAllianceInfo()->allianceId);
}
