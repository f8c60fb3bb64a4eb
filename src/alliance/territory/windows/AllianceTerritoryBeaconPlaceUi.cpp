/*
 * Lets the player pay for a beacon personally or from the alliance's funds, then hands the
 * building and the payment to AllianceModel. Opening the window stores the building's row and the
 * price shown, which the payment steps use later. BuildNow picks the payer, and both ways end in
 * Place once the payment is settled.
 */
#include "alliance/territory/windows/AllianceTerritoryBeaconPlaceUi.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/BagModel.h"
#include "city/bag/ItemOrPrice.h"
#include "city/screen/Purchase.h"
#include "gds/LeagueBuilding.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTerritoryBeaconPlaceUi, content, CostItemText, CostMoneyText, CostItemImage, CostMoneyImage, BuildNow)

static int CostItem() { return ServerConfigManager::Instance()->GetAllianceBeaconCostId(); }
static int PriceOfItem() { return Model<BagModel>()->PriceToUse(CostItem()); }

void AllianceTerritoryBeaconPlaceUi::InitUIData(const Values& parameters) {
    building = parameters[0].As<TerritoryScreens::Building>();
    content->SetText(Word("UI.LeagueBeaconInstruction", {TerritoryScreens::BeaconsLeft()}));

    // Kept because PayHimself passes this price to Offer, next to a function that reads the
    // current one.
    shownPrice_ = PriceOfItem();
    ShowItemOrPrice(CostMoneyImage, CostMoneyText, CostItem(), 1, shownPrice_);

    AllianceModel::SetAllianceAllScoreImage(CostItemImage);
    CostItemText->SetText(std::to_string(building->GetNeedScore()));
}

void AllianceTerritoryBeaconPlaceUi::BuildNow(int type) {
    if (type == 1) PayHimself();
    if (type == 2) PayFromFunds();
}

void AllianceTerritoryBeaconPlaceUi::PayHimself() {
    const auto place = [this] {
        // The price is read anew, since the bag may have changed while the window was open. A
        // price of 0 pays with one item; a price of 50 is sent as 50 of Money.
        const int price = PriceOfItem();
        price == 0 ? Place(Msg::CostType::Item, 1) : Place(Msg::CostType::Money, price);
    };
    Purchase{.price = &PriceOfItem, .buy = {this, place}}.Offer(shownPrice_);
}

void AllianceTerritoryBeaconPlaceUi::PayFromFunds() {
    // A score equal to the need is enough: with a need of 500, a score of 500 pays, while 499
    // leads to the question about donating.
    if (Model<AllianceModel>()->GetAllianceInfo()->Score >= building->GetNeedScore())
        return Place(Msg::CostType::AllianceContribution, building->GetNeedScore());
    const auto goDonating = [this] {
        CloseImmediate(false);
        AllianceModel::OpenAllianceTech(0);
    };
    UIManager::OpenConfirmPopupUI({Word("Tips.LeagueShopPoorPoint"), 0, Word("Btn.go")}, {this, goDonating});
}

void AllianceTerritoryBeaconPlaceUi::Place(Msg::CostType cost, int amount) {
    Model<AllianceModel>()->BuildNow(building, static_cast<int>(cost), amount);
}
