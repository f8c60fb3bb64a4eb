#include "city/bag/BagModel.h"
#include "city/bag/ItemCellEntity.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/AskServer.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

int64_t ValueOf(int itemId) {
    const auto row = ItemNewManager::Instance()->GetDataByID(itemId);
    return row ? BagModel::GetItemEffectValue(*row) : 0;
}

int CountOf(const BagModel::Items& items) {
    int count = 0;
    for (const auto& item : items) count += item->count;
    return count;
}

BagModel::Item MakeItem(int id, int64_t count) {
    return MakeRef<Msg::BagInfo>(Msg::BagInfo{.id = id, .count = static_cast<int32_t>(count)});
}

}  // namespace

// ---- Requests

void BagModel::UseBagItem(int id, int count, std::function<void(const Msg::DropItems&)> action) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::UseItems, Msg::UseItem{.id = id, .count = count},
        [action](const Msg::DropItems& answer) {
            if (answer.ErrorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.ErrorCode);
            if (action) action(answer);
        },
        /*isBlock=*/true);
}

void BagModel::SendUseItemData(const Msg::QuickUseItems& useItems, Action action) {
    AskServer(RouteName::QuickUseItem, useItems, [items = useItems.items, action] {
        for (const auto& [id, count] : items)
            if (const auto row = ItemNewManager::Instance()->GetDataByID(id))
                UIManager::ShowNoticeByLangueKey("Balloon.CommonlyItem",
                                                 {count, LocalizationMgr::GetTextForKey(row->GetName())});
        OvrenEventManager::SendMessage(EventName::Refresh_QuickUse);
        if (action) action();
    });
}

void BagModel::SendUseItemData(const ItemCellEntity& entity, int count, bool isBuy, Action action) {
    SendUseItemData(Msg::QuickUseItems{.quickUseId = entity.quickUseItemId,
                                       .items = {{entity.bagInfo->id, count}},
                                       .targetId = entity.blockId,
                                       .IsBuy = isBuy},
                    std::move(action));
}

// ---- Choosing items for a need

int64_t BagModel::AllTimeForItemUse(const Items& items) {
    int64_t sum = 0;
    for (const Item& item : items) sum += ValueOf(item->id) * item->count;
    return sum;
}

// Takes of each item, in the order given, as many as fit into the need without wasting anything.
BagModel::Items BagModel::AutoUseItem(std::vector<int> itemIds, int64_t need) const {
    Items picks;
    for (const int id : itemIds) {
        const int64_t value = ValueOf(id), held = GetBagInfoForId(id)->count;
        if (value < 1 || held < 1) continue;
        const int64_t count = std::min(held, need / value);
        if (count < 1) continue;
        picks.push_back(MakeItem(id, count));
        need -= count * value;
    }
    return picks;
}

BagModel::Items BagModel::SelectMethod(const std::vector<int>& itemIds, int64_t need) const {
    if (need < 1) return {};
    std::vector<int> ids = itemIds;
    std::sort(ids.begin(), ids.end());
    const Items fromSmall = AutoUseItem(ids, need);
    std::reverse(ids.begin(), ids.end());
    Items picks = AutoUseItem(ids, need);
    if (picks.empty() || CountOf(picks) > CountOf(fromSmall)) picks = fromSmall;

    // What is left is covered by the one item that wastes least.
    const int64_t rest = need - AllTimeForItemUse(picks);
    const auto taken = [&](int id) {
        return std::find_if(picks.begin(), picks.end(), [id](const Item& pick) { return pick->id == id; });
    };
    int best = 0;
    for (const int id : ids) {
        const auto pick = taken(id);
        const int used = pick == picks.end() ? 0 : (*pick)->count;
        if (rest < 1 || ValueOf(id) < rest || GetBagInfoForId(id)->count <= used) continue;
        if (best == 0 || ValueOf(id) < ValueOf(best)) best = id;
    }
    if (best != 0) {
        if (const auto pick = taken(best); pick != picks.end())
            ++(*pick)->count;
        else
            picks.push_back(MakeItem(best, 1));
    }
    std::sort(picks.begin(), picks.end(), [](const Item& a, const Item& b) { return a->id > b->id; });
    return picks;
}

BagModel::Items BagModel::GetOneClickUse(int64_t need, const std::vector<int>& itemIds,
                                         const std::vector<int>& itemBuyIds) const {
    Items picks = SelectMethod(itemIds, need);
    std::vector<int> others;  // an item that stands in both lists must not be counted twice
    for (const int id : itemBuyIds)
        if (std::find(itemIds.begin(), itemIds.end(), id) == itemIds.end()) others.push_back(id);
    const Items more = SelectMethod(others, need - AllTimeForItemUse(picks));
    picks.insert(picks.end(), more.begin(), more.end());
    return picks;
}
