/*
 * Pairs the soldiers to promote with the best unlocked kind and lets an order panel take the
 * number. InitUIData keeps the two kinds, and ShowArmyDetailInfo reads the counts afresh each time
 * it runs. Both a refresh event and an instant order lead back to it, so it also decides when the
 * window has nothing left to do.
 */
#include "city/troops/UnitUpGrade.h"

#include "city/screen/EffectModel.h"
#include "city/troops/TrainOrder.h"
#include "city/troops/TroopUnit.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(UnitUpGrade, currentUnit, targetUnit, order)

void UnitUpGrade::InitUIData(const Values& parameters) {
    blockId = parameters[0].As<int>();
    currentSelect = parameters[1].As<TroopModel::Unit>();
    targetArmy = Model<TroopModel>()->MaxUnlockedArmy();
    AddEventHandler(EventName::RefreshSoldierInfo, &UnitUpGrade::ReceiveCounts);
    ShowArmyDetailInfo();
}

// Updates the numbers, except while an order is pending: if no soldiers are left, this would close the window before
// the answer arrives.
void UnitUpGrade::ReceiveCounts() {
    if (!order->IsWaiting()) ShowArmyDetailInfo();
}

void UnitUpGrade::ShowArmyDetailInfo() {
    const auto troops = Model<TroopModel>();
    const int held = troops->GetOwnTroopCountById(currentSelect->GetID());
    if (!targetArmy || held < 1) return CloseImmediate(false);
    currentUnit->SetItem(0, UnitCellData{currentSelect->GetID(), held});
    targetUnit->SetItem(1, UnitCellData{targetArmy->GetID(), troops->GetOwnTroopCountById(targetArmy->GetID())});
    // The limit is the smaller of stock and training capacity: with 50 soldiers held and a
    // capacity of 30, at most 30 can be ordered.
    order->Show({.blockId = blockId,
                 .unit = currentSelect,
                 .target = targetArmy,
                 .most = std::min(held, Model<EffectModel>()->GetTrainTroopMaxNum(currentSelect->GetBuildId()))},
                {this, &UnitUpGrade::OnOrdered});
}

void UnitUpGrade::OnOrdered(const Msg::TrainTroops& ordered) {
    // Only an instant order keeps the window open, so that the player can promote more.
    if (!ordered.instant) return UIManager::CloseAllUi();
    UIManager::ShowNoticeByLangueKey("Tips.TroopUnitPromotion",
                                     {ordered.count, LocalizationMgr::GetTextForKey(targetArmy->GetUnitName())});
    ShowArmyDetailInfo();
}
