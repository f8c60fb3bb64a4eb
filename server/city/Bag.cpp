#include "server/city/Bag.h"

#include "engine/Dice.h"
#include "gds/Drop.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "rules/ResourcesType.h"
#include "server/city/City.h"
#include "server/player/Level.h"
#include "server/player/Strength.h"

namespace server {

namespace {

// The types of resources, in the order in which the items that bring resources are numbered.
constexpr int kResources[] = {ResourcesType::Energy, ResourcesType::Metal, ResourcesType::Adamantium,
                              ResourcesType::Psychic};

}  // namespace

static const Beginning<Msg::BagList> bag([](Player&, Msg::BagList& first) {
    const auto config = ServerConfigManager::Instance();
    const auto &ids = config->GetInitItemId(), &counts = config->GetInitItemNum();
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        first.bagInfo.push_back(MakeRef(Msg::BagInfo{.id = ids[i], .count = counts[i]}));
});

// The client gets the whole bag at the login, and after that only changes.
static const OnEnter fillBag([](Player& player) { player.Push(player.Get<Msg::BagList>()); });

int Bag::Count(int item) const {
    const auto held = FindWith(player_.Get<Msg::BagList>().bagInfo, &Msg::BagInfo::id, item);
    return held ? held->count : 0;
}

void Bag::Take(int item, int count) {
    Require(count > 0 && Count(item) >= count, "ErrorCode_NoItem");
    Change(item, -count);
}

void Bag::Change(int item, int by) {
    auto& items = player_.Get<Msg::BagList>().bagInfo;
    auto held = std::find_if(items.begin(), items.end(), [item](const auto& info) { return info->id == item; });
    if (held == items.end()) held = items.insert(items.end(), MakeRef(Msg::BagInfo{.id = item}));
    Add((*held)->count, by);
    if (isTold_) player_.Push(Msg::BagInfo{.id = item, .count = (*held)->count, .addCount = std::max(0, by)});
    if ((*held)->count < 1) items.erase(held);
}

void Bag::Give(int item, int count) {
    auto& purse = City(player_).Resources();
    const int resource = (item - ItemId::Energy) / 10;
    if (item == ItemId::Diamonds) {
        Add(purse.money, count);
    } else if (item == ItemId::VipPoints) {
        ItemEffect::Work(player_, ItemEffectId::VipPoints, {.amount = count});
    } else if (item == ItemId::Honour) {
        Add(player_.Get<Msg::PlayerInfo>().allianceScore, count);
    } else if (item == ItemId::Stamina) {
        Strength(player_, Strength::Marches).Add(count);
    } else if (item == ItemId::PlayerExp) {
        GainExperience(player_, count);
    } else if (item >= ItemId::Energy && item < ItemId::Diamonds) {
        purse.resources.resize(std::max<size_t>(purse.resources.size(), std::size(kResources) + 1));
        Add(purse.resources[kResources[resource]], count);
    } else {
        Change(item, count);
    }
}

void Bag::Give(const OrderedMap<int32_t, int32_t>& items) {
    for (const auto& [item, count] : items) Give(item, count);
}

void Bag::Give(const std::vector<std::vector<int32_t>>& items) {
    for (const auto& item : items)
        if (item.size() > 1 && item[0] != 0) Give(item[0], item[1]);
}

void Bag::GiveUntold(int item, int count) {
    Bag quiet(player_);
    quiet.isTold_ = false;
    quiet.Give(item, count);
}

OrderedMap<int32_t, int32_t> Bag::ContentsOf(int dropGroup) {
    OrderedMap<int32_t, int32_t> contents;
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        if (drop->GetDropGroup() != dropGroup) continue;
        const auto &items = drop->GetDropIds(), &counts = drop->GetDropNums();
        for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i) contents.Set(items[i], counts[i]);
    }
    return contents;
}

Msg::ItemData Bag::Draw(int group) {
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        if (drop->GetDropGroup() != group) continue;
        const auto& weights = drop->GetDropWeight();
        const bool isRandom = std::accumulate(weights.begin(), weights.end(), 0) > 0;
        std::discrete_distribution<size_t> choose(weights.begin(), weights.end());
        const size_t place = isRandom ? choose(Dice::Source()) : 0;
        return {drop->GetDropTypeIds().at(place), drop->GetDropIds().at(place), drop->GetDropNums().at(place)};
    }
    throw Refusal("ErrorCode_NoSuchThing");
}

}  // namespace server
