/*
 * Fetches the offers for two tabs of the shop, joins each with its table row, sorts them and fills
 * the list. Both tabs register RequestData with their list, so that a cell whose offer has ended
 * or been bought can have everything fetched again. The day's tab also listens for time updates:
 * each answer starts this, and midnight or Hide stops it.
 */
#include "events/shop/tabs/ShopGiftUIinfo.h"

#include "core/OvrenUtils.h"
#include "events/shop/tabs/ShopGiftCell.h"
#include "net/ModelManager.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ShopGiftUIinfo, loopScrollRectGift)
BIND(ShopDailyUIInfo, loopScrollRectDaily, dailyRemainText)

// Converts the server's offers for the list. Offers without a row in the tables have no price and are left out.
static std::vector<Ref<GetGiftData>> GiftsToShow(const Msg::RechargeGiftListS2C& list, ShopType showType) {
    // Read once, so that all offers of an answer count from the same moment.
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    std::vector<Ref<GetGiftData>> gifts;
    for (const auto& offer : list.List) {
        // In the day's tab, even an offer marked as the operator's is looked up by its own id and
        // shown from the table.
        const bool isOperators = offer->IsGmtGift && showType != ShopType::Daily;
        const auto row = RechargeGiftManager::Instance()->GetDataByID(isOperators ? offer->RechargeId : offer->Id);
        if (!row) continue;
        // The server sends seconds left, which become a fixed end: 60 seconds at time 1,000 end at
        // 1,060. Without seconds left, 0 is passed instead of the current time, for an offer
        // without an end.
        gifts.push_back(MakeRef(GetGiftData{.clientGift = row,
                                            .ends = Countdown::Until(offer->LeftSec > 0 ? now + offer->LeftSec : 0),
                                            .order = isOperators ? offer->ShowLevel : row->GetOrder(),
                                            .serverId = offer->Id,
                                            .buyCount = offer->LeftBuyTimes,
                                            .serverGift = isOperators ? offer : ShopModel::Gift(),
                                            .showType = showType}));
    }
    return gifts;
}

// ---- Gift packs

void ShopGiftUIinfo::OnCreate() { loopScrollRectGift->RegisterHandler({this, &ShopGiftUIinfo::RequestData}); }

void ShopGiftUIinfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    RequestData({});
}

void ShopGiftUIinfo::RequestData(Handle<BaseItemData> /*item*/) {
    Model<ShopModel>()->GetRecharGiftDataInfo(OfferList::Gifts, {this, &ShopGiftUIinfo::ShowGifts});
}

void ShopGiftUIinfo::ShowGifts(const Msg::RechargeGiftListS2C& list) {
    auto gifts = GiftsToShow(list, ShopType::None);
    for (const auto& gift : gifts) Model<ShopModel>()->AddServerGift(gift->serverGift);
    // Sorts by order, then by the earlier end, then by the higher id: of ids 7 and 9 with equal
    // order and end, 9 comes first.
    std::ranges::stable_sort(
        gifts, {}, [](const auto& gift) { return std::tuple(gift->order, gift->ends.End(), -gift->serverId); });
    FillCells(loopScrollRectGift, gifts);
}

// ---- The day's offers

void ShopDailyUIInfo::OnCreate() {
    loopScrollRectDaily->RegisterHandler({this, &ShopDailyUIInfo::RequestData});
    Model<ShopModel>()->RegisterDataNotify({this, &ShopDailyUIInfo::FollowOffers});
}

void ShopDailyUIInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    RequestData({});
}

void ShopDailyUIInfo::Hide() {
    InfoUiBase::Hide();
    // The shop's window also hides its panels while it is destroyed, when the manager may be gone
    // already.
    if (const auto& seconds = OvrenTimeManager::Instance()) seconds->RemoveListener(this);
}

void ShopDailyUIInfo::RequestData(Handle<BaseItemData> /*item*/) {
    Model<ShopModel>()->GetRecharGiftDataInfo(OfferList::Daily, {this, &ShopDailyUIInfo::ShowGifts});
}

void ShopDailyUIInfo::ShowGifts(const Msg::RechargeGiftListS2C& list) {
    auto gifts = GiftsToShow(list, ShopType::Daily);
    std::ranges::stable_sort(gifts, {}, [](const auto& gift) { return gift->order; });
    dailyRemainText->Owner().SetActive(gifts.empty());
    midnight_ = Countdown::ToMidnight();
    // Needed even while offers are listed and the countdown is hidden, because midnight must
    // replace them too.
    OvrenTimeManager::Instance()->AddListener(this);
    FillCells(loopScrollRectDaily, gifts);
}

// Fetches the offers again after a push. The request at midnight may have come too early, because the server's day may
// begin a moment after this device's.
void ShopDailyUIInfo::FollowOffers() {
    // A hidden tab needs no request, since InitUIData fetches the offers when it is shown again.
    if (Owner().IsActiveInScene()) RequestData({});
}

void ShopDailyUIInfo::OvrenUpdate(float /*delta*/) {
    dailyRemainText->SetText(Word("UI.DailyGift", {OvrenUtils::GetHoursString(midnight_.Left())}));
    if (!midnight_.IsPast()) return;
    // Removed before the request, otherwise each update until the answer would send another one.
    // ShowGifts adds the listener again with the next midnight.
    OvrenTimeManager::Instance()->RemoveListener(this);
    RequestData({});
}
