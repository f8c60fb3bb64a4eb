/*
 * Lists the packs of diamonds and, beside them, advertises the month card and the growth fund
 * while the player lacks them. The packs are fetched from the server when the tab opens and when a
 * cell asks for it. The two advertisements are built from what the models hold, at opening and
 * after each notice from ShopModel.
 */
#include "events/shop/tabs/ShopPayUIInfo.h"

#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "events/shop/ShopModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "rules/ActivityType.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ShopPayUIInfo, loopScrollRectPay, betterOffers, monthCard, monthCardText, fund, fundText, OpenMonthCard, OpenFund)
BIND(RechargeShopCell, Icon, Name, Diamond, Price, AddBonus, FirstCharge, firstIcon, BuyDiamond)

// Returns the growth fund's page in the centre of gifts, or nothing.
static Ref<Msg::ActivityInfo> FundPage() {
    for (const auto& page : Model<ActivityModel>()->GetActivityInfoList())
        if (page->type == ActivityType::FundActivity) return page;
    return nullptr;
}

void ShopPayUIInfo::OnCreate() {
    loopScrollRectPay->RegisterHandler({this, &ShopPayUIInfo::OnGetRecharge});
    Model<ShopModel>()->RegisterDataNotify({this, &ShopPayUIInfo::ShowBetterOffers});
}

void ShopPayUIInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    OnGetRecharge({});
    ShowBetterOffers();
}

void ShopPayUIInfo::ShowBetterOffers() {
    ShowMonthCard();
    ShowFund();
    // Comes last, because it reads what the two calls before have switched on or off. With neither
    // offer left, the whole block disappears.
    betterOffers->SetActive(monthCard->IsActive() || fund->IsActive());
}

void ShopPayUIInfo::ShowMonthCard() {
    const auto shop = Model<ShopModel>();
    monthCard->SetActive(ActivityModel::CheckWealOpen(ActivityType::MonthCardActivity) && !shop->HasMonthCard());
    const auto offer = RechargeGiftManager::Instance()->GetDataByID(shop->MonthCardOffer());
    // Without a row there is no price or amount to show, so the text stays as it is.
    if (!offer) return;
    // Adds the diamonds paid at once to those of the daily gifts: with 300 at once, 100 a day and
    // 30 days, that would be 3,300. Gifts of other kinds don't count.
    int crystals = offer->GetNormalDiamond() + offer->GetExtraDiamond();
    for (const auto& gift : ServerConfigManager::Instance()->GetMonthlyCardReward())
        if (gift.at(1) == kDiamondsInMonthGift) crystals += kMonthCardDays * gift.at(2);
    monthCardText->SetText(Word("Offer.MonthBrings", {OvrenUtils::GetStrForNumber(int64_t{crystals}), kMonthCardDays,
                                                      Store::Current().PriceOf(offer->GetID())}));
}

void ShopPayUIInfo::ShowFund() {
    const auto activity = Model<ActivityModel>();
    fund->SetActive(FundPage() && !activity->IsFundBought());
    int64_t total = 0, now = 0;
    for (const auto& step : activity->GrowthFunds()) {
        total += step.fundData->GetReturnDiamonds();
        // Sums up the steps that the ship's level has already reached, which is what the fund
        // would bring at once.
        if (Model<BuildingInfoModel>()->GetShipLevel() >= step.lev) now += step.fundData->GetReturnDiamonds();
    }
    // With steps of 500 at level 5 and 1,000 at level 10, level 4 gives the first text, level 7
    // the second with 500 of 1,500, and level 10 the third.
    const char* text = now == 0 ? "Offer.FundWillBring" : now < total ? "Offer.FundBrings" : "Offer.FundBringsAll";
    fundText->SetText(Word(text, {OvrenUtils::GetStrForNumber(total),
                                  Store::Current().PriceOf(ServerConfigManager::Instance()->GetGrowthFundId()),
                                  OvrenUtils::GetStrForNumber(now)}));
}

void ShopPayUIInfo::OpenMonthCard() { UIManager::OpenMenuUI(UIName::UI_MonthlyCard_win); }

void ShopPayUIInfo::OpenFund() {
    // Looked up again at the click, because the page may have gone since the button was shown.
    if (const auto page = FundPage()) UIManager::OpenMenuUI(UIName::UI_Activity, {ActivityOpenType::weal, page->id});
}

void ShopPayUIInfo::OnGetRecharge(Handle<BaseItemData> /*item*/) {
    Model<ShopModel>()->GetRecharGiftDataInfo(OfferList::Diamonds, {this, &ShopPayUIInfo::ShowPacks});
}

void ShopPayUIInfo::ShowPacks(const Msg::RechargeGiftListS2C& list) {
    ShopModel::GiftRows packs;
    // A pack without a row has no price or picture and is left out.
    for (const auto& offer : list.List)
        if (const auto row = RechargeGiftManager::Instance()->GetDataByID(offer->Id)) packs.push_back(row);
    std::ranges::stable_sort(packs, {}, [](const auto& pack) { return pack->GetOrder(); });
    FillCells(loopScrollRectPay, packs);
}

void RechargeShopCell::ChangeData(int, const Value& item) {
    rechargeGift = item.As<Ref<Ovren::GDS::RechargeGift>>();
    Icon->SetSprite(AssetManager::Instance()->LoadSprite(rechargeGift->GetMoneyLevelIcon(),
                                                         AssetManager::UISprite_Path_RechargeGiftPath));
    Name->SetText(Word(rechargeGift->GetRechargeGiftName()));
    Diamond->SetText(OvrenUtils::GetStrForNumber(int64_t{rechargeGift->GetNormalDiamond()}));
    Price->SetText(Store::Current().PriceOf(rechargeGift->GetID()));
    const bool isFirst = rechargeGift->GetIsLimit();
    const int64_t extra = rechargeGift->GetExtraDiamond();
    firstIcon->SetActive(isFirst);
    FirstCharge->SetText(isFirst ? Word("UI.FirstRecharge") : "");
    // A limited pack shows its bonus even if that is 0, any other only if there is one.
    AddBonus->SetText(isFirst || extra != 0 ? Word("UI.RechargetDouble", {OvrenUtils::GetStrForNumber(extra)}) : "");
}

void RechargeShopCell::BuyDiamond() {
    // Copied before the purchase, since the refilled list may have given this cell another pack
    // when it ends. Buying a limited pack changes what is on offer, so the list is fetched again.
    const auto bought = [this, isLimited = rechargeGift->GetIsLimit()] {
        if (isLimited) OnClick();
    };
    Store::Current().Buy({.offer = rechargeGift->GetID()}, {this, bought});
}
