#include "city/bag/BagModel.h"
#include "city/bag/ItemCellEntity.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/ItemQuickUse.h"
#include "net/ServerRequests.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

int64_t ValueOf(int itemId) {
    const auto row = ItemNewManager::Instance()->GetDataByID(itemId);
    return row ? BagModel::GetItemEffectValue(*row) : 0;
}

BagModel::Item MakeItem(int id, int64_t count) {
    return MakeRef(Msg::BagInfo{.id = id, .count = static_cast<int32_t>(count)});
}

void SortByIdDownwards(BagModel::Items& items) {
    std::ranges::sort(items, std::greater(), [](const BagModel::Item& item) { return item->id; });
}

}  // namespace

// ---- Requests

void BagModel::UseBagItem(int id, int count, std::function<void(const Msg::DropItems&)> action) {
    const auto answered = [action](const Msg::DropItems& answer) {
        if (answer.ErrorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.ErrorCode);
        if (action) action(answer);
    };
    SendUnlessPending<Msg::DropItems>({RouteName::UseItems, Msg::UseItem{.id = id, .count = count}}, answered);
}

void BagModel::AskToUse(const Msg::QuickUseItems& useItems, Action action, bool isBlockNow) {
    SendOrder(useItems, std::move(action), /*refused=*/{}, isBlockNow);
}

void BagModel::SendUseItemData(const Msg::QuickUseItems& useItems, Action action, bool isBlockNow) {
    const auto used = [items = useItems.items, action] {
        AudioManager::PlayFrequent("item_used");
        for (const auto& [id, count] : items) TellUsed(id, count);
        OvrenEventManager::SendMessage(EventName::Refresh_QuickUse);
        if (action) action();
    };
    AskToUse(useItems, used, isBlockNow);
}

void BagModel::SendUseItemData(int quickUseItemId, const std::string& blockId,
                               const OrderedMap<int32_t, int32_t>& items, bool isBuy, Action action) {
    SendUseItemData(
        Msg::QuickUseItems{.quickUseId = quickUseItemId, .items = items, .targetId = blockId, .IsBuy = isBuy},
        std::move(action));
}

void BagModel::SendUseItemData(const ItemCellEntity& entity, int count, bool isBuy, Action action) {
    SendUseItemData(entity.quickUseItemId, entity.blockId, {{entity.bagInfo->id, count}}, isBuy, std::move(action));
}

void BagModel::TellUsed(int itemId, int count) {
    if (const auto row = ItemNewManager::Instance()->GetDataByID(itemId))
        UIManager::ShowNoticeByLangueKey("Balloon.CommonlyItem", {count, Word(row->GetName())});
}

// ---- Choosing items for a need

std::vector<int> BagModel::SortQuickUseItem(std::span<const int> quickUseArray) {
    std::vector<int> ids(quickUseArray.begin(), quickUseArray.end());
    std::ranges::sort(ids);
    return ids;
}

std::vector<int> BagModel::SortQuickUseItem(std::vector<int> quickUseArray) {
    std::ranges::sort(quickUseArray, std::greater());
    return quickUseArray;
}

std::vector<int> BagModel::GetQuickUseOffers(int quickUseId) const {
    const auto row = ItemQuickUseManager::Instance()->GetDataByID(quickUseId);
    if (!row) return {};
    std::vector<int> ids;
    for (const int id : row->GetQucikUseItem())
        if (GetBagInfoForId(id)->count > 0) ids.push_back(id);
    for (const int id : row->GetQuickBuyItem())
        if (id > 0 && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    return ids;
}

int BagModel::CountOf(const Items& items) {
    int count = 0;
    for (const Item& item : items) count += item->count;
    return count;
}

int64_t BagModel::AllTimeForItemUse(const Items& items) {
    int64_t sum = 0;
    for (const Item& item : items) sum += ValueOf(item->id) * item->count;
    return sum;
}

// Takes of each item, in the order given, as many as fit into the need without wasting anything.
BagModel::Items BagModel::AutoUseItem(const std::vector<int>& itemIds, int64_t need) const {
    Items picks;
    for (const int id : itemIds) {
        const int64_t value = ValueOf(id), held = GetBagInfoForId(id)->count;
        if (value < 1 || held < 1) continue;
        const int64_t count = std::min(held, need / value);
        if (count < 1) continue;
        picks.push_back(MakeItem(id, count));
        need -= count * value;
    }
    SortByIdDownwards(picks);
    return picks;
}

BagModel::Items BagModel::SelectMethod(const std::vector<int>& itemIds, int64_t need) const {
    if (need < 1) return {};
    const Items fromSmall = AutoUseItem(SortQuickUseItem(std::span(itemIds)), need);
    const std::vector<int> ids = SortQuickUseItem(itemIds);
    Items picks = AutoUseItem(ids, need);
    if (picks.empty() || CountOf(picks) > CountOf(fromSmall)) picks = fromSmall;

    // Covers the rest of the need with the single item that wastes least.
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
    SortByIdDownwards(picks);
    return picks;
}

BagModel::Items BagModel::GetOneClickUse(int64_t need, const std::vector<int>& itemIds,
                                         const std::vector<int>& itemBuyIds) const {
    Items picks = SelectMethod(itemIds, need);
    if (picks.empty() && !itemIds.empty()) {
        const int lowest = std::ranges::min(itemIds);
        if (GetBagInfoForId(lowest)->count > 0) picks.push_back(MakeItem(lowest, 1));
    }
    std::vector<int> others;  // items of itemBuyIds that itemIds lacks, so that no item is counted twice
    for (const int id : itemBuyIds)
        if (std::find(itemIds.begin(), itemIds.end(), id) == itemIds.end()) others.push_back(id);
    const Items more = SelectMethod(others, need - AllTimeForItemUse(picks));
    picks.insert(picks.end(), more.begin(), more.end());
    return picks;
}

// Removes items that became unnecessary when the last one was chosen.
BagModel::Items BagModel::LeaveOutNeedless(Items picks, int64_t need) {
    int64_t over = AllTimeForItemUse(picks) - need;
    for (const Item& pick : picks) {
        const int64_t value = ValueOf(pick->id);
        const int64_t needless = over > 0 && value > 0 ? std::min<int64_t>(pick->count, over / value) : 0;
        pick->count -= static_cast<int>(needless);
        over -= needless * value;
    }
    std::erase_if(picks, [](const Item& pick) { return pick->count < 1; });
    return picks;
}
