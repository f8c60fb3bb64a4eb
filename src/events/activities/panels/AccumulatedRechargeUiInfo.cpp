/*
 * Fills the panel of an activity about purchases with its texts, its dates and a cell for each row
 * of CumulativeRecharge. ShowActivity takes the texts from activityCenter and the start from
 * activityInfo, while PurchaseGiftsCell reads the player's count from ShopModel each time it is
 * filled. The message UpdateCumulativeInfo refreshes the list's cells.
 */
#include "events/activities/panels/AccumulatedRechargeUiInfo.h"

#include "core/OvrenEventManager.h"
#include "events/shop/ShopModel.h"
#include "gds/CumulativeRecharge.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AccumulatedRechargeUiInfo, titleTxt, desTxt, timeTxt, scroll)
BIND(PurchaseGiftsCell, tileText, gifts)

void AccumulatedRechargeUiInfo::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::UpdateCumulativeInfo, scroll.Get(),
                                       &LoopScrollRect::RefreshCellsInPlaying);
}

void AccumulatedRechargeUiInfo::ShowActivity() {
    if (!activityCenter) return;
    InitData(activityCenter->GetActivityTitle(), activityCenter->GetActivityDesc());
    // Cleared first, because a time type of 0 sets no dates and the old text would stay.
    timeTxt->SetText("");
    if (activityCenter->GetTimeType() != 0) InitTimeFormat(activityInfo->startTime, activityCenter->GetLastDay());
    std::vector<Ref<Ovren::GDS::CumulativeRecharge>> tiers;
    for (const auto& [id, tier] : CumulativeRechargeManager::Instance()->GetAllDataDict()) tiers.push_back(tier);
    FillCells(scroll, tiers);
}

void AccumulatedRechargeUiInfo::InitData(const std::string& title, const std::string& des) {
    titleTxt->SetText(Word(title));
    desTxt->SetText(Word(des));
}

void AccumulatedRechargeUiInfo::InitTimeFormat(int64_t StartTime, int lastDay) {
    const auto date = [](int64_t time) { return OvrenUtils::GetFormatTime(time, "yyyy.MM.dd"); };
    // The start day counts as day 1, so 7 days from the 1st run to the 7th, which is 6 days later.
    timeTxt->SetText(date(StartTime) + "-" + date(StartTime + (lastDay - 1) * ActivityModel::kDay));
}

void PurchaseGiftsCell::ChangeData(int, const Value& item) {
    const auto tier = item.As<Ref<Ovren::GDS::CumulativeRecharge>>();
    // Without any CumulativeInfo the text shows a count of 0.
    const auto spent = Model<ShopModel>()->CumulativeInfo();
    tileText->SetText(Word(tier->GetChargePackageDes(), {tier->GetChargePrice(), spent ? spent->curRechargeCount : 0}));
    ActivityRewards::Show(ItemInfoEntity::OfPairs(tier->GetPropsReward()), gifts, giftCells_);
}
