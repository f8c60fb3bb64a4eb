#include "events/shop/ShopModel.h"

#include "app/AppConfig.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/RechargeGift.h"
#include "msg/shop.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"

namespace {

constexpr int kDailyOffers = 3;  // a list of the shop
constexpr int kGiftWaits = 1;    // a state of week cards

// Those that the operator makes come first, by their rank; then the one that ends soonest. The server has put them into
// an order in which nothing counts after the last of the operator's.
Ref<Msg::RechargeGiftInfo> ChooseForCity(const std::vector<Ref<Msg::RechargeGiftInfo>>& gifts) {
    Ref<Msg::RechargeGiftInfo> best;
    for (const auto& gift : gifts) {
        if (gift->LeftSec < 1) continue;
        const bool isOperators = best && best->IsGmtGift;
        if (isOperators && !gift->IsGmtGift) break;
        const bool isBetter = !best || (gift->IsGmtGift && !isOperators) ||
                              (gift->IsGmtGift ? gift->giftLevel > best->giftLevel : gift->LeftSec < best->LeftSec);
        if (isBetter) best = gift;
    }
    return best;
}

}  // namespace

void ShopModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&ShopModel::ReceiveSubscribeInfo);
    RegisterWebSocketHandler(&ShopModel::RechargeGift);
    RegisterWebSocketHandler(&ShopModel::UpdateMonthCardInfo);
    RegisterWebSocketHandler(&ShopModel::UpdateWeekCardList);
}

void ShopModel::ReceiveSubscribeInfo(const Ref<Msg::SubscribeInfo>& info) {
    subscribe_ = info;
    if (const auto role = Model<RoleModel>()) role->SetSubHead(IsSubscribed());
}

bool ShopModel::IsSubscribed() const { return OvrenUtils::GetCurrentSeverTime() < GetSubscribeExpire(); }

// ---- The offer on the main screen

void ShopModel::RechargeGift(const Msg::RechargeGiftListS2C& list) {
    if (list.ShopType == kDailyOffers) return CheckDailyRedable(list);
    showCityRechargeInfo = ChooseForCity(list.List);
    if (showCityRechargeInfo) expireRechargeTime = OvrenUtils::GetCurrentSeverTime() + showCityRechargeInfo->LeftSec;
    NotifyUI();
}

const Ref<Msg::RechargeGiftInfo>& ShopModel::GetCityShowGiftInfo() const {
    static const Ref<Msg::RechargeGiftInfo> none;
    return OvrenUtils::GetCurrentSeverTime() < expireRechargeTime ? showCityRechargeInfo : none;
}

// ---- What waits

void ShopModel::CheckDailyRedable(const Msg::RechargeGiftListS2C& list) {
    const bool isFree = std::ranges::any_of(list.List, [](const auto& gift) {
        const auto row = RechargeGiftManager::Instance()->GetDataByID(gift->Id);
        return row && row->GetIsFree();
    });
    if (std::exchange(IsDailyGet, isFree) != isFree) OvrenEventManager::SendMessage(EventName::UpdateShopRedPoint);
}

void ShopModel::UpdateMonthCardInfo(const Ref<Msg::MonthCardGiftInfo>& card) {
    MonthCardInfo = card;
    OvrenEventManager::SendMessage(EventName::UpdateShopRedPoint);
}

void ShopModel::UpdateWeekCardList(const Msg::WeekCardList& cards) {
    IsWeekCardsGet = std::ranges::any_of(cards.weekCard, [](const auto& card) { return card->status == kGiftWaits; });
    OvrenEventManager::SendMessage(EventName::UpdateShopRedPoint);
}

bool ShopModel::IsShowRedPoint() const {
    const auto config = AppConfig::Instance();
    const bool hasMonthCard = config && config->OpenMonthCard && MonthCardInfo && MonthCardInfo->remainDay > 0;
    return IsWeekCardsGet || IsDailyGet || (hasMonthCard && !MonthCardInfo->isGet);
}

bool ShopModel::HasMonthCard() const { return MonthCardInfo && MonthCardInfo->remainDay >= 1; }
