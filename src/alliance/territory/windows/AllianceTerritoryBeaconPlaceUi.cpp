#include "alliance/territory/windows/AllianceTerritoryBeaconPlaceUi.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "gds/LeagueBuilding.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTerritoryBeaconPlaceUi, content, CostItemText, CostMoneyText, CostItemImage, CostMoneyImage, BuildNow)

void AllianceTerritoryBeaconPlaceUi::InitUIData(const Values& parameters) {
    static constexpr int kDiamonds = -1;
    building = parameters[0].As<TerritoryScreens::Building>();
    content->SetText(Word("UI.LeagueBeaconInstruction", {TerritoryScreens::BeaconsLeft()}));

    const int item = ServerConfigManager::Instance()->GetAllianceBeaconCostId();
    const auto held = Model<BagModel>()->GetBagInfoForId(item);
    hasItem_ = held && held->count > 0;
    useMoney = hasItem_ ? 1 : ShopManager::Instance()->GetDataByID(item)->GetDiscountPrice();
    hasItem_ ? BagModel::SetItemIcon(CostMoneyImage, item)
             : CostMoneyImage->SetSprite(ResourceModel::GetResourceSprite(kDiamonds));
    CostMoneyText->SetText(OvrenUtils::GetStrForNumber(useMoney));

    AllianceModel::SetAllianceAllScoreImage(CostItemImage);
    CostItemText->SetText(OvrenUtils::GetStrForNumber(building->GetNeedScore()));
}

void AllianceTerritoryBeaconPlaceUi::BuildNow(int type) {
    if (type == 1) PayHimself();
    if (type == 2) PayFromFunds();
}

void AllianceTerritoryBeaconPlaceUi::PayHimself() {
    if (hasItem_) return Place(Msg::CostType::Item, useMoney);
    OvrenUtils::OpenPurchaseUi(useMoney, {this, [this] { Place(Msg::CostType::Money, useMoney); }});
}

void AllianceTerritoryBeaconPlaceUi::PayFromFunds() {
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
