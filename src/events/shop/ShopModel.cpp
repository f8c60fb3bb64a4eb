/*
 * Holds the latest offers, cards and purchase rewards that the server has sent, and derives from
 * them the offer for the main screen and the shop's red dot. InitAddServerMsgHandler ties the
 * pushes to their handlers; a handler stores the message before it notifies, so listeners read the
 * new state. Lists fetched by GetRecharGiftDataInfo update the same fields as the pushed ones. The
 * claim methods only send an order and leave the stored state alone.
 */
#include "events/shop/ShopModel.h"

#include "app/App.h"
#include "app/AppConfig.h"
#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/scene/CityManager.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "gds/ItemNew.h"
#include "gds/RechargeGift.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "gds/WeeklyCard.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/Store.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/VisibleButtonManager.h"

namespace {

// The values are compared with GetMultiUseType of the item table, so they must keep the table's
// numbers.
enum MultiUseKind { kGivesResource = 3, kGivesVipPoints = 4, kGivesBuff = 5, kGivesTime = 7 };

// Returns the offer for the main screen: the operator's offer with the highest giftLevel or, without such an offer, the
// one that ends soonest. The operator's offers stand together in the server's list. So once one of them has been found,
// the next other offer ends the search.
ShopModel::Gift ChooseForCity(const OrderedMap<int32_t, ShopModel::Gift>& gifts) {
    ShopModel::Gift best;
    for (const auto& [id, gift] : gifts) {
        if (gift->LeftSec < 1) continue;
        // This describes the best offer so far, not the current one.
        const bool isOperators = best && best->IsGmtGift;
        if (isOperators && !gift->IsGmtGift) break;
        // Offers of the same kind are compared with each other: the operator's by level, the
        // others by time left. With 500 and 300 seconds left, the second wins; an operator's offer
        // then replaces it whatever its time. On a tie the earlier offer stays.
        const bool isBetter = !best || (gift->IsGmtGift && !isOperators) ||
                              (gift->IsGmtGift ? gift->giftLevel > best->giftLevel : gift->LeftSec < best->LeftSec);
        if (isBetter) best = gift;
    }
    return best;
}

bool HasGiftWaiting(const Ref<Msg::WeekCardInfo>& card) { return card->status == WeekCardStatus::GiftWaits; }

// Also false as long as there is no AppConfig instance.
bool AreMonthCardsSold() { return AppConfig::Instance() && AppConfig::Instance()->OpenMonthCard; }

void AnnounceCards() {
    OvrenEventManager::SendMessage(EventName::UpdateRedPoint);
    OvrenEventManager::SendMessage(EventName::Update_ActivityInfo);
}

}  // namespace

void ShopModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&ShopModel::RechargeGift);
    RegisterWebSocketHandler(&ShopModel::UpdateFirstRechargeInfo);
    RegisterWebSocketHandler(&ShopModel::UpdateMonthCardInfo);
    RegisterWebSocketHandler(&ShopModel::UpdateDamageGiftButton);
    RegisterWebSocketHandler(&ShopModel::UpdateWeekCardList);
    RegisterWebSocketHandler(&ShopModel::UpdateWeekCardInfo);
    RegisterWebSocketHandler(&ShopModel::OnUpdateSub);
    RegisterWebSocketHandler(&ShopModel::OnCumulativeRechargeInfo);
    MainUiButton::SetAction(MainButtonType::ShopGift, {this, &ShopModel::OpenFromMainScreen});
    // Orders that the store still holds open are sent again at both events, so a purchase isn't
    // left behind by a restart or a lost connection.
    for (const EventName isInGame : {EventName::FirstChangeScene, EventName::ReConnect_Login})
        OvrenEventManager::RegisterMessage(isInGame, this, [](const Value&) { Store::Current().SendOpenOrders(); });
}

void ShopModel::OpenFromMainScreen() {
    UIManager::OpenMenuUI(UIName::UI_Shop, {static_cast<int>(IsDailyGet ? ShopType::Daily : ShopType::Gift)});
}

bool ShopModel::IsShowRedPoint() const {
    // HasMonthCard must come before the read of isGet, because it also rules out a null
    // MonthCardInfo.
    return IsWeekCardsGet || IsDailyGet || (AreMonthCardsSold() && HasMonthCard() && !MonthCardInfo->isGet);
}

// ---- Offers for real money

void ShopModel::InitShopDataInfo() {
    // Groups the rows by gift type once, so that GetGiftShopForPayShopType is a mere lookup.
    shop.Sort(RechargeGiftManager::Instance()->GetAllDataDict(), &Ovren::GDS::RechargeGift::GetGiftType);
}

void ShopModel::GetRecharGiftDataInfo(int Type, Delegate<void(const Msg::RechargeGiftListS2C&)> action) {
    const auto arrived = [this, Type, action](const Ref<Msg::RechargeGiftListS2C>& list) {
        // The caller gets the list before the model takes it over. Inside `action`, IsDailyGet and
        // the stored offers therefore still have their previous values. Lists of other types go to
        // the caller only.
        action(*list);
        if (Type == OfferList::Daily) CheckDailyRedable(*list);
        if (Type == OfferList::Gifts) RechargeGift(*list);
    };
    FetchFromServer<Msg::RechargeGiftListS2C>(Msg::RechargeGiftListC2S{.ShopType = Type}, {this, arrived});
}

// Takes a pushed or fetched list. The day's list only affects the free-offer flag; another list
// replaces the stored offers and the choice for the main screen.
void ShopModel::RechargeGift(const Msg::RechargeGiftListS2C& list) {
    if (list.ShopType == OfferList::Daily) {
        CheckDailyRedable(list);
        return NotifyUI();
    }
    // Starting from an empty map drops the offers that the server no longer lists. If an id occurs
    // twice, the first entry stays.
    shopGift = {};
    for (const auto& gift : list.List)
        if (!shopGift.Contains(gift->Id)) shopGift.Set(gift->Id, gift);
    showCityRechargeInfo = ChooseForCity(shopGift);
    // LeftSec counts from the arrival of the list, so it is turned into a fixed server time: 600
    // seconds left at time 1000 end at 1600. If no offer was chosen, the old end time does no
    // harm, as the stored offer is empty.
    if (showCityRechargeInfo) expireRechargeTime = OvrenUtils::GetCurrentSeverTime() + showCityRechargeInfo->LeftSec;
}

const ShopModel::Gift& ShopModel::GetCityShowGiftInfo() const {
    // The method returns a reference, so the empty result needs an object that outlives the call.
    static const Gift none;
    return OvrenUtils::GetCurrentSeverTime() < expireRechargeTime ? showCityRechargeInfo : none;
}

void ShopModel::CheckDailyRedable(const Msg::RechargeGiftListS2C& list) {
    const bool isFree = std::ranges::any_of(list.List, [](const auto& gift) {
        // An offer without a row in the table counts as not free.
        const auto row = RechargeGiftManager::Instance()->GetDataByID(gift->Id);
        return row && row->GetIsFree();
    });
    // Stores the new flag and compares it with the old one in a single step, so the event goes out
    // only on a change.
    if (std::exchange(IsDailyGet, isFree) != isFree) OvrenEventManager::SendMessage(EventName::UpdateShopRedPoint);
}

void ShopModel::AddServerGift(const Gift& gift) {
    if (gift) ServerGift[gift->Id] = gift;
}

ShopModel::Gift ShopModel::GetServerGift(int id) const {
    const auto found = ServerGift.find(id);
    return found == ServerGift.end() ? Gift() : found->second;
}

// ---- Items for diamonds

void ShopModel::GetShopListData(Delegate<void(const Ref<Msg::ShopList>&)> action) {
    FetchFromServer<Msg::ShopList>(Msg::GetShopList{}, std::move(action));
}

std::vector<int> ShopModel::GetCommodityID() {
    std::vector<int> ids;
    for (const auto& [id, row] : ShopManager::Instance()->GetAllDataDict()) ids.push_back(id);
    return ids;
}

std::string ShopModel::GetShopBuyDesc(int shopID, const Handle<Text>& /*text*/, int count) {
    const auto item = ItemNewManager::Instance()->GetDataByID(shopID);
    // Multiplied in 64 bits, as a large count times a large effect can exceed an int. Three pieces
    // worth 500 each give 1500.
    const int64_t amount = int64_t{count} * BagModel::GetItemEffectValue(*item);
    switch (item->GetMultiUseType()) {
        case kGivesResource:
        case kGivesVipPoints: return Word(item->GetDes(), {amount});
        case kGivesBuff:
        case kGivesTime: {
            // GetHoursString is given an int, so a larger amount is capped at INT32_MAX instead of
            // wrapping around.
            const auto time = OvrenUtils::GetHoursString(static_cast<int>(std::min<int64_t>(amount, INT32_MAX)));
            // The count is already part of the time, which is why the second argument stays 1.
            return Word(item->GetDes(), {time, 1, time, BuffModel::TextOfItem(shopID)});
        }
        default: return Word(item->GetDes());
    }
}

void ShopModel::ShowInShop(int item) {
    UIManager::OpenMenuUI(UIName::UI_Shop, {static_cast<int>(ShopType::Hot), item});
}

void ShopModel::QuickBuyHot(int id, int count) {
    UIManager::OpenMenuUI(UIName::UI_Shop, {static_cast<int>(ShopType::Hot), id, count});
}

// ---- The month card

void ShopModel::UpdateMonthCardInfo(const Ref<Msg::MonthCardGiftInfo>& card) {
    MonthCardInfo = card;
    // The card is stored even when month cards aren't sold, but then no listener is told.
    if (!AreMonthCardsSold()) return;
    NotifyUI();
    // The tips in the city can only be refreshed once the city exists and has finished loading.
    if (const auto city = CityManager::GetInstance(); city && city->IsLoadCityFinish()) city->InitEventSquareTips();
    OvrenEventManager::SendMessage(EventName::UpdateFirstRecharge);
    AnnounceCards();
}

// A card with remainDay 1 still counts; one with 0 doesn't.
bool ShopModel::HasMonthCard() const { return MonthCardInfo && MonthCardInfo->remainDay >= 1; }

int ShopModel::MonthCardOffer() const {
    const auto config = ServerConfigManager::Instance();
    // Until the server has sent the card's state, the offer for a first purchase is returned.
    return MonthCardInfo && MonthCardInfo->isBuy ? config->GetMonthlyCardId() : config->GetMonthlyCardFirstId();
}

void ShopModel::GetMonthCardItems(Action cb) { SendOrder(Msg::GetMonthCardGift{}, std::move(cb)); }

// ---- Week cards

void ShopModel::UpdateWeekCardList(const Msg::WeekCardList& cards) {
    WeekCards.clear();
    for (const auto& card : cards.weekCard)
        WeekCards.insert(HasGiftWaiting(card) ? WeekCards.begin() : WeekCards.end(), card);
    IsWeekCardsGet = std::ranges::any_of(WeekCards, HasGiftWaiting);
    // The events follow only after the list and the flag are complete, so a listener can read
    // both.
    for (const auto& card : WeekCards) OvrenEventManager::SendMessage(EventName::UpdateWeekGift, {card});
    AnnounceCards();
}

// Merges the push into the stored card with the same id, so holders of that reference see the
// change too. The card keeps its place in the list, and an unknown id isn't added.
void ShopModel::UpdateWeekCardInfo(const Ref<Msg::WeekCardInfo>& pushed) {
    for (const auto& card : WeekCards)
        if (card->id == pushed->id) Msg::MergeFrom(*card, *pushed);
    IsWeekCardsGet = std::ranges::any_of(WeekCards, HasGiftWaiting);
    OvrenEventManager::SendMessage(EventName::UpdateWeekGift, {pushed});
    AnnounceCards();
}

// Sorts by id, then swaps the waiting cards to the front, where they stay in order of id. With 2
// and 4 waiting, 1, 2, 3, 4 becomes 2, 4, 3, 1.
void ShopModel::SortWeekCards() {
    std::ranges::sort(WeekCards, {}, [](const auto& card) { return card->id; });
    size_t front = 0;
    for (auto& card : WeekCards)
        if (HasGiftWaiting(card)) std::swap(WeekCards[front++], card);
    // `front` has counted the waiting cards, so it also yields the flag.
    IsWeekCardsGet = front > 0;
}

const std::vector<Ref<Ovren::GDS::WeeklyCard>>& ShopModel::GetWeekList() {
    // Filled from the table at the first call; later calls return the same list.
    if (WeekList.empty())
        for (const auto& [id, row] : WeeklyCardManager::Instance()->GetAllDataDict()) WeekList.push_back(row);
    return WeekList;
}

Ref<Msg::WeekCardInfo> ShopModel::GetWeekCardInfo(int id) const {
    const auto found = std::ranges::find(WeekCards, id, [](const auto& card) { return card->id; });
    return found == WeekCards.end() ? Ref<Msg::WeekCardInfo>() : *found;
}

void ShopModel::GetWeekGift(int id, Action cb) { SendOrder(Msg::GetWeekCardGift{.id = id}, std::move(cb)); }

// ---- The subscription

void ShopModel::OnUpdateSub(const Ref<Msg::SubscribeInfo>& info) {
    subscribe_ = info;
    OvrenEventManager::SendMessage(EventName::UpdateSubInfo);
    // The role gets the state as it is at this push.
    if (const auto role = Model<RoleModel>()) role->SetSubHead(IsSubscribed());
}

int ShopModel::GetSubscribeExpire() const { return subscribe_ ? subscribe_->subscribeExpire : 0; }

// Without a subscription the end is 0, which lies before any current server time.
bool ShopModel::IsSubscribed() const { return OvrenUtils::GetCurrentSeverTime() < GetSubscribeExpire(); }

// ---- Rewards for purchases

void ShopModel::UpdateFirstRechargeInfo(const Ref<Msg::RechargeInfo>& info) {
    firstRecharge_ = info;
    NotifyUI();
    OvrenEventManager::SendMessage(EventName::UpdateCumulativeInfo);
    OvrenEventManager::SendMessage(EventName::UpdateFirstRecharge);
}

void ShopModel::OnCumulativeRechargeInfo(const Ref<Msg::CumulativeRechargeInfo>& info) {
    cumulative_ = info;
    OvrenEventManager::SendMessage(EventName::UpdateCumulativeInfo);
}

void ShopModel::GetFirstRechargeItems(Action cb) { SendOrder(Msg::GetFirstRecharge{}, std::move(cb)); }

void ShopModel::GetCumulativeRechargeItems(Action cb) { SendOrder(Msg::CumulativeRechargeReward{}, std::move(cb)); }

// ---- The offer after a lost battle

void ShopModel::UpdateDamageGiftButton(const Ref<Msg::DamageGiftButton>& offer) {
    damageGift_ = offer;
    NotifyUI();
    VisibleButtonManager::Instance()->Notify(ActivityButtonType::BT_Damage);
    // During the first messages the popup is queued at once. Later, only the flag is set, and the
    // popup waits for a call of AutoShowDamage.
    if (App::isFirstGetMsg)
        AutoShowDamage(/*firstCheck=*/true);
    else
        IsAutoShowDamageGift = true;
}

void ShopModel::AutoShowDamage(bool firstCheck) {
    if (!(IsAutoShowDamageGift || firstCheck) || !damageGift_) return;
    // The key joins the player's uid and the offer's end time, so another account or an offer with
    // a different end gets its own popup.
    const std::string key = fmt::format("{}{}{}", Model<PlayerInfoModel>()->GetPlayerInfo()->uid,
                                        PlayerPreferenceData::SaveDamageGift, damageGift_->expire);
    if (Preferences::Has(key)) return LogWarning("key already has:{}", key);
    if (damageGift_->giftId == 0) return;
    // The end time is only checked for offers that had to wait, since time may have passed since
    // their arrival.
    if (!firstCheck && OvrenUtils::GetCurrentSeverTime() >= damageGift_->expire) return LogError("time out!!!!!!!!!!!");
    AutomaticPopupManager::Instance()->AddPopup(AutomaticPopupManager::PopupLayer::DamageGift,
                                                UIName::UI_Damagepackage_win);
    // Marks the offer as seen when the popup is queued, so a repeated push of it is stopped by the
    // check above.
    Preferences::SetInt(key, 1);
    IsAutoShowDamageGift = false;
}
