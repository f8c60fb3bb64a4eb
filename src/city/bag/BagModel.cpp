#include "city/bag/BagModel.h"

#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "ui/windows/MainUiButton.h"

void BagModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&BagModel::ReceiveBagData);
    RegisterWebSocketHandler(&BagModel::ReceiveUpdateBagInfo);
    RegisterWebSocketHandler(&BagModel::ReceiveGMTRecoveryData);
    MainUiButton::SetCounter(MainButtonType::Bag, {this, &BagModel::GetItemSum});
}

void BagModel::ReceiveBagData(const Ref<Msg::BagList>& list) {
    BagInfos = {};
    for (const Item& info : list->bagInfo) BagInfos.Set(info->id, info);
    NotifyUI();
    OvrenEventManager::SendMessage(EventName::Refresh_BagItemData);
}

void BagModel::ReceiveUpdateBagInfo(const Item& info) {
    if (!ItemNewManager::Instance()->GetDataByID(info->id))
        return OvrenDebug::LogWarning(fmt::format("id not exist:{}", info->id));
    const bool isMore = info->count > GetBagInfoForId(info->id)->count;
    if (info->count > 0)
        BagInfos.Set(info->id, info);
    else
        BagInfos.Remove(info->id);
    OvrenEventManager::SendMessage(EventName::CanGetHeroOrUpStar, isMore ? Value(info) : Value());
    NotifyUI();
    AddNewItemTips(*info);
    OvrenEventManager::SendMessage(EventName::Refresh_BagItemData, info);
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
}

BagModel::Item BagModel::GetBagInfoForId(int id) const {
    const Item* held = BagInfos.Find(id);
    return held ? *held : MakeRef<Msg::BagInfo>(Msg::BagInfo{.id = id});
}

BagModel::Items BagModel::GetBagList(BagType tab) const {
    std::vector<std::pair<ItemRow, Item>> shown;
    for (const auto& [id, item] : BagInfos) {
        const ItemRow row = ItemNewManager::Instance()->GetDataByID(id);
        if (!row || !row->GetIsShow() || item->count < 1) continue;
        if (tab == BagType::ALL || row->GetItemType() == static_cast<int>(tab)) shown.emplace_back(row, item);
    }
    std::sort(shown.begin(), shown.end(), [](const auto& a, const auto& b) {
        return std::pair(a.first->GetShowOrder(), a.first->GetId()) <
               std::pair(b.first->GetShowOrder(), b.first->GetId());
    });
    Items items;
    for (const auto& [row, item] : shown) items.push_back(item);
    return items;
}

Value BagModel::GetValueForName(const std::string& name) const {
    const int id = std::atoi(name.c_str());
    return int64_t{id < 1 ? 0 : GetBagInfoForId(id)->count};
}

// ---- New items

void BagModel::AddNewItemTips(const Msg::BagInfo& info) {
    const ItemRow row = ItemNewManager::Instance()->GetDataByID(info.id);
    if (!row->GetIsShow()) return;
    auto& ofType = bagRedTipsDic[row->GetItemType()];
    if (info.addCount > 0 && info.count > 0)
        ofType[info.id] += info.addCount;
    else if (info.count < 1)
        ofType.erase(info.id);
}

bool BagModel::IsShowNewItemTips(BagType tab, int id) const {
    const auto ofType = bagRedTipsDic.find(static_cast<int>(tab));
    if (ofType == bagRedTipsDic.end()) return false;
    return id < 1 ? !ofType->second.empty() : ofType->second.contains(id);
}

void BagModel::RemoveEachitemAddCount(int id) {
    if (const ItemRow row = ItemNewManager::Instance()->GetDataByID(id)) bagRedTipsDic[row->GetItemType()].erase(id);
}

int BagModel::GetItemSum() const {
    int sum = 0;
    for (const auto& [type, items] : bagRedTipsDic)
        for (const auto& [id, count] : items) sum += count;
    return sum;
}
