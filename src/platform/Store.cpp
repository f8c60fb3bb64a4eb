#include "platform/Store.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/data/Json.h"
#include "engine/data/WholeNumber.h"
#include "engine/device/Device.h"
#include "events/shop/ShopModel.h"
#include "gds/ItemNew.h"
#include "gds/RechargeGift.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "platform/PlatformSettings.h"
#include "protocol/RepeatedRequest.h"
#include "rules/ItemId.h"
#include "rules/Offers.h"
#include "rules/RewardRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr const char* kOpenOrders = "OpenOrders";

// Ids of the ordered offers, by the keys of their orders (see RepeatedRequest::NewOrder).
using Orders = std::map<uint64_t, int>;

Orders OpenOrders() {
    Orders orders;
    const std::string kept = PlayerPreferenceData::GetStringFromPref(kOpenOrders);
    if (kept.empty()) return orders;
    Guarded("the open orders", [&] {
        const Json open = Json::Parse(kept);
        for (const auto& [number, offer] : open.GetMembers())
            orders.emplace(ParseWhole<uint64_t>(number).value(), static_cast<int>(offer.AsInteger()));
    });
    return orders;
}

void KeepOrders(const Orders& orders) {
    Json open = Json::Object();
    for (const auto& [number, offer] : orders) open.Set(std::to_string(number), offer);
    PlayerPreferenceData::SaveStringToPref(kOpenOrders, open.ToText());
}

// Returns the size of an item in brackets, such as " (8 h)"; empty if it comes in one size only.
std::string SizeOf(const Ovren::GDS::ItemNew& item) {
    const std::string label = BagModel::GetItemLabel(item);
    return label.empty() ? "" : fmt::format(" ({})", label);
}

// Returns the items that an offer brings, as pairs of item and count, without its crystals.
std::vector<std::vector<int32_t>> ItemsOf(const Ref<Ovren::GDS::RechargeGift>& row,
                                          const Ref<Msg::RechargeGiftInfo>& operators) {
    std::vector<std::vector<int32_t>> items;
    if (operators)
        for (const auto& item : operators->Items) items.push_back({item->Id, item->Count});
    else if (row)
        items = RewardRules::ItemsFor(row->GetDropShow(), Model<BuildingInfoModel>()->GetShipLevel());
    std::erase_if(items, [](const auto& item) { return item[0] < 1; });  // stands in the table if there are no items
    return items;
}

int CrystalsOf(const Ref<Ovren::GDS::RechargeGift>& row, const Ref<Msg::RechargeGiftInfo>& operators) {
    if (operators) return operators->BaseMoney + operators->ExtraMoney;
    return row ? row->GetNormalDiamond() + row->GetExtraDiamond() : 0;
}

// Shows everything that has arrived. Passes and similar offers bring nothing that could be shown.
void ShowGoods(int offer) {
    const auto row = RechargeGiftManager::Instance()->GetDataByID(offer);
    const auto operators = Model<ShopModel>()->GetServerGift(offer);
    auto goods = ItemsOf(row, operators);
    if (const int crystals = CrystalsOf(row, operators); crystals > 0)
        goods.insert(goods.begin(), {ItemId::Diamonds, crystals});
    if (!goods.empty()) UIManager::OpenRewardsTips(ItemInfoEntity::OfPairs(goods));
}

// Returns what an offer brings, as words: "550 × Crystals, 5 × Speed-up (8 h)". Empty for passes and similar offers.
std::string ContentsOf(const Ref<Ovren::GDS::RechargeGift>& row, const Ref<Msg::RechargeGiftInfo>& operators) {
    auto items = ItemsOf(row, operators);
    constexpr int kPacksOfCrystals = 0;
    if (items.empty() && row->GetGiftType() != kPacksOfCrystals) return "";
    if (const int crystals = CrystalsOf(row, operators); crystals > 0)
        items.insert(items.begin(), {ItemId::Diamonds, crystals});
    std::vector<std::string> words;
    for (const auto& item : items)
        if (const auto kind = ItemNewManager::Instance()->GetDataByID(item[0]))
            words.push_back(fmt::format("{} × {}{}", item[1], Word(kind->GetName()), SizeOf(*kind)));
    if (words.empty()) return "";
    return Word("Store.Contents",
                {fmt::format("{}", fmt::join(words, LocalizationMgr::IsRightToLeft() ? "، " : ", "))});
}

}  // namespace

Store& Store::Current() { return Engine::Get<LocalStore>(); }

std::string LocalStore::PriceOf(int offer) const {
    const auto row = RechargeGiftManager::Instance()->GetDataByID(offer);
    if (!row) return "";
    return row->GetNowPrice() > 0 ? row->GetNowPriceShow() : Word("UI.Free");
}

void LocalStore::Buy(Order order, Delegate<void()> completed) {
    const auto row = RechargeGiftManager::Instance()->GetDataByID(order.offer);
    if (!row) return LogError("The store has no offer {}", order.offer);
    const auto operators = Model<ShopModel>()->GetServerGift(order.serverOffer);
    const int id = operators ? operators->Id : row->GetID();
    const auto deliver = [this, id, completed] {
        if (!OvrenNetworkManager::Instance()->IsNetWork())
            return OvrenUtils::ErrorCodeShow(OvrenNetworkManager::kConnectionLost);
        Orders orders = OpenOrders();
        // After a double tap or a lost connection, an order for this offer may still be open. It is sent again then, so
        // that the player doesn't get the offer twice.
        const auto open = std::ranges::find(orders, id, &Orders::value_type::second);
        const uint64_t number = open == orders.end() ? RepeatedRequest::NewOrder() : open->first;
        orders.emplace(number, id);
        KeepOrders(orders);
        Send(number, id, completed);
    };
    if (order.isTrial || row->GetNowPrice() <= 0) return deliver();
    const std::string name = operators ? operators->Name : Word(row->GetRechargeGiftName());
    std::string question = Word("Store.Ask", {name, PriceOf(order.offer)});
    if (const std::string contents = ContentsOf(row, operators); !contents.empty()) question += "\n" + contents;
    if (!order.note.empty()) question += "\n" + order.note;
    UIManager::OpenConfirmPopupUI({question, 0, Word("Btn.BuyFor", {PriceOf(order.offer)})}, deliver);
}

void LocalStore::SendOpenOrders() {
    for (const auto& [number, offer] : OpenOrders()) Send(number, offer, {});
}

void LocalStore::Send(uint64_t number, int offer, Delegate<void()> completed) {
    const auto network = OvrenNetworkManager::Instance();
    if (network->IsAsking(number)) return;
    const auto answered = [=](const Msg::Result& answer) {
        if (answer.errorCode != OvrenNetworkManager::kConnectionLost) {
            Orders orders = OpenOrders();
            orders.erase(number);
            KeepOrders(orders);
        }
        if (answer.errorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.errorCode);
        UIManager::ShowNoticeByLangueKey("Store.Delivered");
        ShowGoods(offer);
        Model<ShopModel>()->RemoveServerGift(offer);
        completed();
        const auto row = RechargeGiftManager::Instance()->GetDataByID(offer);
        if (row && row->GetLimit() > 0) OvrenEventManager::SendMessage(EventName::RechargeResultInSDK);
    };
    network->SendMessageByWebSocket(kLocalPurchaseRoute, Msg::BuyItem{.id = offer, .count = 1}, answered,
                                    /*isBlock=*/true, /*isBlockNow=*/false, number);
}

void LocalStore::ManageSubscriptions() { Device::Current().OpenPage(PlatformSettings::Load()->subscriptionsPage); }
