/*
 * Offers the growth fund for sale and lets the player collect its payments step by step as the
 * ship grows. ActivityModel holds the state, and UpdateFund redraws the list, the buttons and the
 * totals from it on each notification. A tap on a cell reaches Handler, which either explains why
 * nothing is paid or asks the model for the payment. HasShipFor supplies the level rule for the
 * totals, the taps and the look of the buttons alike.
 */
#include "events/activities/panels/GrowthFundUiInfo.h"

#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "gds/RechargeGift.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "rules/ItemId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(GrowthFundUiInfo, scroll, titleTxt, desTxt, totalText, priceText, buttonGo, activeGo, OnBuyGrowthFund)
BIND(GrowthFundItem, bgImage, moneyText, conditionText, buttonText, receiveButton)

static bool HasShipFor(const FundItem& step) { return Model<BuildingInfoModel>()->GetShipLevel() >= step.lev; }

void GrowthFundUiInfo::OnEnable() {
    Model<ActivityModel>()->RegisterDataNotify({this, &GrowthFundUiInfo::UpdateFund});
    if (activityInfo) UpdateFund();  // the fund may have been bought while the store covered this panel
}

void GrowthFundUiInfo::OnDisable() {
    // The model may be gone by the time the panel is switched off, so it is checked before use.
    if (const auto model = Model<ActivityModel>()) model->UnRegisterDataNotify({this, &GrowthFundUiInfo::UpdateFund});
}

void GrowthFundUiInfo::ShowActivity() {
    if (activityCenter) InitData(activityCenter->GetActivityTitle(), activityCenter->GetActivityDesc());
    UpdateFund();
    // The store is asked for a price only if the tables have a row for the fund's offer; otherwise
    // the text stays as it is.
    if (RechargeGiftManager::Instance()->GetDataByID(ServerConfigManager::Instance()->GetGrowthFundId()))
        priceText->SetText(Store::Current().PriceOf(ServerConfigManager::Instance()->GetGrowthFundId()));
}

void GrowthFundUiInfo::InitData(const std::string& title, const std::string& des) {
    titleTxt->SetText(Word(title));
    desTxt->SetText(Word(des));
}

void GrowthFundUiInfo::UpdateFund() {
    const auto activity = Model<ActivityModel>();
    scroll->RegisterHandler({this, &GrowthFundUiInfo::Handler});
    FillCells(scroll, activity->GrowthFunds());
    buttonGo->SetActive(!activity->IsFundBought());
    activeGo->SetActive(activity->IsFundBought());
    // total adds up all steps, now only those that the ship has reached. For steps of 100, 200 and
    // 300 diamonds at levels 5, 10 and 15, a ship of level 10 gives 600 and 300.
    int total = 0, now = 0;
    for (const auto& step : activity->GrowthFunds()) {
        total += step.fundData->GetReturnDiamonds();
        if (HasShipFor(step)) now += step.fundData->GetReturnDiamonds();
    }
    totalText->SetText(activity->IsFundBought() ? "" : Word("UI.FundTotal", {total, now}));
}

void GrowthFundUiInfo::Handler(Handle<BaseItemData> cell) {
    const FundItem& step = Cast<GrowthFundItem>(cell)->fundData;
    // A step that is already paid ignores the tap. The state is tested before the level, so a step
    // in FundState_0 gets its own notice whatever the ship's level.
    if (step.state == FundState::FundState_2) return;
    if (step.state == FundState::FundState_0) return UIManager::ShowNoticeByLangueKey("Tips.GrowthFundReceive");
    if (!HasShipFor(step)) return UIManager::ShowNoticeByLangueKey("Tips.ShipLevelLow");
    // The reward also pops up for players who have closed the window before the response.
    Model<ActivityModel>()->GetGrowthFundGift(step.id, ShowBuyTips);
}

void GrowthFundUiInfo::ShowBuyTips(int id) {
    // Only the id comes back with the response, so the amount is read from the table; an id
    // without a row pops up nothing.
    if (const auto step = GrowthFundManager::Instance()->GetDataByID(id))
        ActivityRewards::PopUp({ItemInfoEntity::Of(ItemId::Diamonds, step->GetReturnDiamonds())});
}

void GrowthFundUiInfo::OnBuyGrowthFund() {
    // Tested again here because the button stays visible until UpdateFund runs, and the fund is
    // bought only once.
    if (!Model<ActivityModel>()->IsFundBought())
        Store::Current().Buy({.offer = ServerConfigManager::Instance()->GetGrowthFundId()});
}

void GrowthFundItem::ChangeData(int /*index*/, const Value& item) {
    fundData = item.As<FundItem>();
    const auto& row = *fundData.fundData;
    bgImage->SetSprite(
        AssetManager::Instance()->LoadSprite(row.GetIcon(), AssetManager::UISprite_Path_RechargeGiftPath));
    moneyText->SetText(OvrenUtils::GetStrForNumber(int64_t{row.GetReturnDiamonds()}));
    conditionText->SetText(Word("UI.ShipLevelReach", {fundData.lev}));
    const bool isPaid = fundData.state == FundState::FundState_2;
    buttonText->SetText(Word(isPaid ? "UI.Received" : "Btn.Receive"));
    // The button accepts taps until the step is paid, so that Handler can give the reason for a
    // refusal. The next line sets the look: a step for level 10 in FundState_1 does not look ready
    // at ship level 9, but a tap shows Tips.ShipLevelLow.
    receiveButton->SetInteractable(!isPaid);
    UIManager::SetButtonInteractable(receiveButton, fundData.state == FundState::FundState_1 && HasShipFor(fundData));
}
