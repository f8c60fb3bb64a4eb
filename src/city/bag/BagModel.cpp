#include "city/bag/BagModel.h"

#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "engine/input/TapJudge.h"
#include "gds/ServerConfig.h"
#include "rules/ItemId.h"
#include "ui/windows/MainUiButton.h"

namespace {

constexpr BagType kTabsOfTypes[] = {BagType::SpeedUp, BagType::War, BagType::Resource, BagType::Other, BagType::Hero};
constexpr int kSeveralItems = -1;  // parameter of Refresh_BagItemData if several items have changed

// Returns the item id from ServerConfigManager's getter `name`, or 0 if `getters` lacks this getter.
int ConfiguredItem(const std::string& name) {
    using Config = ServerConfigManager;
    static const std::map<std::string, int32_t (Config::*)()> getters = {
        {"GetGashaponNormalItemId", &Config::GetGashaponNormalItemId},
        {"GetGashaponGoldItemId", &Config::GetGashaponGoldItemId},
        {"GetChangeNameItemID", &Config::GetChangeNameItemID},
        {"GetAllianceBuildFireRepairItemId", &Config::GetAllianceBuildFireRepairItemId},
        {"GetAllianceBeaconCostId", &Config::GetAllianceBeaconCostId},
        {"GetMoveItem", &Config::GetMoveItem},
        {"GetRandomMoveItem", &Config::GetRandomMoveItem},
        {"GetNewMoveItem", &Config::GetNewMoveItem},
    };
    const auto getter = getters.find(name);
    return getter == getters.end() ? 0 : std::invoke(getter->second, *Config::Instance());
}

int SumOfCounters(const std::map<int, int>& counters) {
    int sum = 0;
    for (const auto& [id, count] : counters) sum += count;
    return sum;
}

}  // namespace

void BagModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&BagModel::ReceiveBagData);
    RegisterWebSocketHandler(&BagModel::ReceiveUpdateBagInfo);
    RegisterWebSocketHandler(&BagModel::ReceiveGMTRecoveryData);
    MainUiButton::SetCounter(MainButtonType::Bag, {this, &BagModel::GetItemSum});
}

// ---- The player's items

BagModel::Item BagModel::GetBagInfoForId(int id) const {
    const Item* held = BagInfos.Find(id);
    return held ? *held : MakeRef(Msg::BagInfo{.id = id});
}

const BagModel::Items& BagModel::GetBagList(BagType bagType) const {
    static const Items none;
    const auto list = tabs_.find(bagType);
    return list == tabs_.end() ? none : list->second;
}

Value BagModel::GetValueForName(const std::string& name) const {
    int id = 0;
    const char* end = name.data() + name.size();
    if (std::from_chars(name.data(), end, id).ptr != end) id = ConfiguredItem(name);
    return int64_t{id < 1 ? 0 : GetBagInfoForId(id)->count};
}

Ref<Ovren::GDS::Shop> BagModel::GetShopByItemId(int itemId) { return ShopManager::Instance()->GetDataByID(itemId); }

int BagModel::PriceToUse(int itemId) const {
    const auto shop = GetBagInfoForId(itemId)->count > 0 ? nullptr : GetShopByItemId(itemId);
    return shop ? shop->GetDiscountPrice() : 0;
}

// ---- Changes

// Receives the whole bag, which comes with each login. Marks items as new if their count has grown since the previous
// login.
void BagModel::ReceiveBagData(const Ref<Msg::BagList>& list) {
    const auto before = std::exchange(BagInfos, {});
    std::map<int, int> counts;
    // Other objects may still hold these records, so items that are gone must show a count of 0.
    for (const auto& [id, item] : before) counts[id] = std::exchange(item->count, 0);
    tabs_.clear();
    for (const Item& info : list->bagInfo) {
        const Item* kept = before.Find(info->id);
        if (kept) (*kept)->count = info->count;
        UpdateBagInfo(kept ? *kept : info, /*notInit=*/false);
        if (!before.empty() && info->count > counts[info->id]) AddNewItemTips(info->id, info->count - counts[info->id]);
    }
    SortListData();
    NotifyUI();
    // The first bag that arrives needs no events, because no screen shows the bag yet.
    if (!std::exchange(isFilled_, true)) return;
    AddNewItemAction(nullptr);
    OvrenEventManager::SendMessage(EventName::Refresh_BagItemData, kSeveralItems);
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
}

void BagModel::ReceiveUpdateBagInfo(const Item& info) {
    UpdateBagInfo(info, /*notInit=*/true);
    SortListData();
    NotifyUI();
    AddNewItemTips(*info);
    // If an item is used up, taps are ignored for a moment, because something else now stands at the tapped place. But
    // the last piece of hero equipment disappears when a hero puts it on: the next tap is then meant for the hero's
    // promotion.
    const bool isWorn = info->id >= ItemId::FirstEquipment;
    if (info->count < 1 && !isWorn) TapJudge::Current().NoteUsedUp();
    OvrenEventManager::SendMessage(EventName::Refresh_BagItemData, info);
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
}

void BagModel::UpdateBagInfo(const Item& bagInfo, bool notInit) {
    if (!ItemNewManager::Instance()->GetDataByID(bagInfo->id))
        return OvrenDebug::LogWarning(fmt::format("id not exist:{}", bagInfo->id));
    const Item* held = BagInfos.Find(bagInfo->id);
    const bool isNew = !held || (*held)->count < bagInfo->count;
    if (held) (*held)->count = bagInfo->count;  // changes the item's existing record, which other objects may hold
    if (!held)
        BagInfos.Set(bagInfo->id, bagInfo);
    else if (bagInfo->count == 0)
        BagInfos.Remove(bagInfo->id);
    UpdateLists(GetBagInfoForId(bagInfo->id));
    if (notInit) AddNewItemAction(isNew ? bagInfo : nullptr);
}

void BagModel::UpdateDropItems(const Items& infos) {
    for (const Item& drop : infos) {
        const Item held = GetBagInfoForId(drop->id);
        held->count += drop->count;
        BagInfos.Set(drop->id, held);
        UpdateLists(held);
    }
    SortListData();
    OvrenEventManager::SendMessage(EventName::Refresh_BagItemData, kSeveralItems);
}

int BagModel::AddOwnItem(int itemId, int count) {
    const Item held = GetBagInfoForId(itemId);
    held->count += count;
    BagInfos.Set(itemId, held);
    if (!IsListed(itemId)) return 0;
    UpdateLists(held);
    AddNewItemAction(nullptr);
    return held->count;
}

int BagModel::ReduceOwnItem(int itemId, int count) {
    if (!BagInfos.Contains(itemId)) return 0;
    const Item held = GetBagInfoForId(itemId);
    held->count -= count;
    if (held->count <= 0) BagInfos.Remove(itemId);
    if (IsListed(itemId)) UpdateLists(held);
    return held->count;
}

void BagModel::AddNewItemAction(const Item& add) {
    OvrenEventManager::SendMessage(EventName::CanGetHeroOrUpStar, add ? Value(add) : Value());
}

// ---- The tabs

bool BagModel::IsListed(int itemId) const {
    return std::ranges::any_of(GetAllBagCount(), [itemId](const Item& item) { return item->id == itemId; });
}

void BagModel::UpdateLists(const Item& info) {
    const ItemRow row = ItemNewManager::Instance()->GetDataByID(info->id);
    if (!row || !row->GetIsShow()) return;
    UpdateBagData(tabs_[BagType::ALL], info);
    for (const BagType tab : kTabsOfTypes)
        if (row->GetItemType() == static_cast<int>(tab)) UpdateBagData(tabs_[tab], info);
}

void BagModel::UpdateBagData(Items& list, const Item& info) {
    const auto entry = std::ranges::find_if(list, [&](const Item& item) { return item->id == info->id; });
    if (entry == list.end()) {
        if (info->count > 0) list.push_back(info);
    } else if (info->count > 0) {
        *entry = info;
    } else {
        list.erase(entry);
    }
}

void BagModel::SortListData() {
    for (auto& [tab, list] : tabs_)
        std::ranges::sort(list, [](const Item& x, const Item& y) { return BagDataSort(x, y) < 0; });
}

int BagModel::BagDataSort(const Item& x, const Item& y) {
    const auto place = [](const Item& item) {
        return std::pair(ItemNewManager::Instance()->GetDataByID(item->id)->GetShowOrder(), item->id);
    };
    const auto order = place(x) <=> place(y);
    return order < 0 ? -1 : order > 0;
}

// ---- New items

void BagModel::AddNewItemTips(int Id, int AddCount) {
    const ItemRow row = ItemNewManager::Instance()->GetDataByID(Id);
    if (!row || !row->GetIsShow()) return;
    auto& counters = bagRedTipsDic[row->GetItemType()];
    if (AddCount < 1 && counters.contains(Id))
        counters.erase(Id);
    else
        counters[Id] += AddCount;
}

bool BagModel::IsShowNewItemTips(BagType bagType, int id) {
    const auto ofType = bagRedTipsDic.find(static_cast<int>(bagType));
    if (ofType == bagRedTipsDic.end()) return false;
    auto& counters = ofType->second;
    if (id >= 1) return counters.contains(id) && !GetBagList(bagType).empty() && counters[id] > 0;
    if (SumOfCounters(counters) <= 0) return false;
    std::erase_if(counters, [this](const auto& counter) { return GetBagInfoForId(counter.first)->count < 1; });
    return SumOfCounters(counters) > 0;
}

void BagModel::RemoveEachitemAddCount(int itemType, int key, int count) {
    const auto ofType = bagRedTipsDic.find(itemType);
    if (ofType == bagRedTipsDic.end() || !ofType->second.contains(key)) return;
    if (count <= 0 || (ofType->second[key] -= count) <= 0) ofType->second.erase(key);
}

int BagModel::GetItemSum() const {
    int sum = 0;
    for (const auto& [type, counters] : bagRedTipsDic) sum += SumOfCounters(counters);
    return sum;
}
