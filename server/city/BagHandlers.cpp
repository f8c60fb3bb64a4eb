#include "gds/ItemNew.h"
#include "gds/ItemQuickUse.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "rules/EffectId.h"
#include "rules/TaskKindId.h"
#include "rules/UselessItems.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "server/hero/Titan.h"

namespace server {

// The items with a daily limit that the player has bought today. An item's id stands in the list once for each piece.
// Purchases of mission stamina are counted in Msg::StrengthData instead.
struct BoughtGoods {
    std::vector<int> today;
    BOUND_RECORD(BoughtGoods)
};
BIND(BoughtGoods, today)

namespace {

std::map<int, ItemEffect::Action>& Effects() {
    static std::map<int, ItemEffect::Action> effects;
    return effects;
}

std::map<int, SpeedUp::Action>& SpeedUps() {
    static std::map<int, SpeedUp::Action> speedUps;
    return speedUps;
}

bool Contains(const std::vector<int32_t>& items, int item) {
    return std::find(items.begin(), items.end(), item) != items.end();
}

// Returns whether the item gives mission stamina. All such items share one daily limit, which follows from the VIP
// level.
bool IsForMissions(int item) {
    const auto row = ItemNewManager::Instance()->GetDataByID(item);
    return row && !row->GetEffect().empty() && row->GetEffect()[0].at(0) == ItemEffectId::MissionStamina;
}

}  // namespace

void Bag::PayFor(int item, int count) {
    const auto offer = ShopManager::Instance()->GetDataByID(item);
    Require(offer && count > 0 && !IsUseless(item), "ErrorCode_NoSuchThing");
    if (IsForMissions(item) || SoldInADay(item) > 0) {
        const int left = LeftToday(item);
        Require(left > 0, "ErrorCode_LimitReached");
        Require(count <= left, "ErrorCode_TooMany");
        auto& today = player_.Get<BoughtGoods>().today;
        if (IsForMissions(item))
            player_.Get<Msg::StrengthData>().buyCount += count;
        else
            today.insert(today.end(), count, item);
    }
    City(player_).PayMoney(int64_t{offer->GetDiscountPrice()} * count);
}

bool Bag::IsUseless(int item) const {
    // Without heroes, a golden call brings supplies, which are worth less than its price.
    if (item == ItemId::GoldenTicket && !GoldenCallsBringHeroes(player_)) return true;
    const auto isOneOf = [item](const auto& items) { return std::ranges::find(items, item) != items.end(); };
    if (isOneOf(ServerConfigManager::Instance()->GetTitanLevelupItem()) && Titan(player_).IsAtTopLevel()) return true;
    if (isOneOf(ServerConfigManager::Instance()->GetCurrencyHeroFragment()) && !Heroes(player_).NeedShards(item))
        return true;
    const auto row = ItemNewManager::Instance()->GetDataByID(item);
    if (row && !row->GetEffect().empty() && row->GetEffect()[0].at(0) == ItemEffectId::SpeedUpBuilding &&
        City(player_).IsComplete())
        return true;
    return row && ::IsUseless(row->GetRecoveryConditions(), player_.Get<Msg::VipInfo>().vipLv,
                              player_.Get<Msg::PlayerInfo>().level);
}

int Bag::SoldInADay(int item) const {
    if (IsForMissions(item)) return City(player_).Effect(EffectId::StaminaPurchases);
    const auto offer = ShopManager::Instance()->GetDataByID(item);
    return offer ? offer->GetSelfLimit() : 0;
}

int Bag::LeftToday(int item) const {
    const auto bought = IsForMissions(item) ? player_.Get<Msg::StrengthData>().buyCount
                                            : std::ranges::count(player_.Get<BoughtGoods>().today, item);
    return SoldInADay(item) - static_cast<int>(bought);
}

static const OnNewDay soldAgain([](Player& player) {
    player.Get<BoughtGoods>().today.clear();
    player.Get<Msg::StrengthData>().buyCount = 0;
});

ItemEffect::ItemEffect(std::initializer_list<int> effects, const Action& action) {
    for (const int effect : effects) Effects()[effect] = action;
}

std::pair<int, int64_t> ItemEffect::Of(int item) {
    const auto row = ItemNewManager::Instance()->GetDataByID(item);
    Require(row && !row->GetEffect().empty() && row->GetEffect()[0].size() > 1, "ErrorCode_NoSuchThing");
    return {row->GetEffect()[0][0], row->GetEffect()[0][1]};
}

void ItemEffect::Work(Player& player, int effect, const ItemUse& use) {
    const auto found = Effects().find(effect);
    Require(found != Effects().end(), "ErrorCode_NoSuchThing");
    found->second(player, use);
}

void ItemEffect::Work(Player& player, int item, int count) {
    const auto [effect, amount] = ItemEffect::Of(item);
    Work(player, effect, {.item = item, .amount = amount * count});
}

SpeedUp::SpeedUp(int quickUseId, Action action) { SpeedUps()[quickUseId] = std::move(action); }

void SpeedUp::Work(Player& player, int quickUseId, int block, int seconds) {
    const auto work = SpeedUps().find(quickUseId);
    Require(work != SpeedUps().end(), "ErrorCode_NoJob");
    work->second(player, block, seconds);
}

static const ActionCounter hurrying(TaskKindId::SpeedUp), usingItems(TaskKindId::UseItems);

static const ItemEffect speedUp({ItemEffectId::SpeedUp, ItemEffectId::SpeedUpBuilding, ItemEffectId::SpeedUpResearch,
                                 ItemEffectId::SpeedUpTraining, ItemEffectId::SpeedUpHealing},
                                [](Player& player, const ItemUse& use) {
                                    SpeedUp::Work(player, use.quickUseId, std::atoi(use.target.c_str()),
                                                  static_cast<int>(std::min<int64_t>(use.amount, INT32_MAX)));
                                    hurrying.Count(player);
                                });

static const Handler onQuickUseItem([](Player& player, const Msg::QuickUseItems& request) {
    const auto offer = Known(ItemQuickUseManager::Instance()->GetDataByID(request.quickUseId));
    for (const auto& [item, count] : request.items) {
        const bool isOffered = Contains(offer->GetQucikUseItem(), item) || Contains(offer->GetQuickBuyItem(), item);
        Require(isOffered && count > 0, "ErrorCode_NoSuchThing");
        if (request.IsBuy)
            Bag(player).PayFor(item, count);
        else
            Bag(player).Take(item, count);
        usingItems.Count(player, count, item);
        const auto [effect, amount] = ItemEffect::Of(item);
        ItemEffect::Work(
            player, effect,
            {.item = item, .amount = amount * count, .quickUseId = request.quickUseId, .target = request.targetId});
    }
});

static const Handler onUseItems(RouteName::UseItems, [](Player& player, const Msg::UseItem& request) {
    Msg::DropItems answer;
    Bag(player).Take(request.id, request.count);
    usingItems.Count(player, request.count, request.id);
    const auto [effect, amount] = ItemEffect::Of(request.id);
    if (effect != ItemEffectId::Chest) {
        ItemEffect::Work(player, request.id, request.count);
        return answer;
    }
    for (const auto& [item, count] : Bag::ContentsOf(static_cast<int>(amount))) {
        int all = 0;
        Add(all, int64_t{count} * request.count);
        Bag(player).GiveUntold(item, all);
        answer.items.push_back(MakeRef(Msg::BagInfo{.id = item, .count = all, .addCount = all}));
    }
    return answer;
});

}  // namespace server
