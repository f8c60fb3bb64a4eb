#include "gds/BuffState.h"
#include "gds/ServerConfig.h"
#include "rules/BuffId.h"
#include "rules/EffectId.h"
#include "rules/MapRules.h"
#include "server/city/Bag.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

auto& Buffs(Player& player) { return player.Get<Msg::BuffList>().buffList; }

int BuffOfItem(int item) {
    for (const auto& [id, row] : BuffStateManager::Instance()->GetAllDataDict())
        for (const int possible : row->GetCanUseItem())
            if (possible == item) return id;
    throw Refusal("ErrorCode_NoSuchThing");
}

void End(Player& player, int64_t buff) {
    const auto isIt = [buff](const auto& each) { return each->buffId == buff; };
    if (std::ranges::none_of(Buffs(player), isIt)) return;
    City(player).ChangeEffects([&] { std::erase_if(Buffs(player), isIt); });
}

void EndAllWith(Player& player, int effect) {
    const auto running = Buffs(player);
    for (const auto& buff : running) {
        const auto row = BuffStateManager::Instance()->GetDataByID(buff->buffId);
        if (row && std::ranges::any_of(row->GetEffect(), [=](const auto& each) { return each.at(0) == effect; }))
            End(player, buff->buffId);
    }
}

}  // namespace

bool IsAtWar(Player& player) {
    return std::ranges::any_of(March::AllOf(player), [&](const March* march) {
        if (march->captain != 0) march = player.world.Peek<March>(march->captain);
        return march && march->IsThreat() && !MapRules::IsBeast(march->target.type);
    });
}

static const Timer buffEnds("BuffEnds", End);

void DropShield(Player& player) { EndAllWith(player, EffectId::BattleProtect); }
void DropJammer(Player& player) { EndAllWith(player, EffectId::ScoutProtect); }

void StartBuff(Player& player, int buff, int64_t seconds) {
    const auto now = static_cast<int32_t>(player.Now());
    City(player).ChangeEffects([&] {
        auto& buffs = Buffs(player);
        auto found = std::ranges::find_if(buffs, [buff](const auto& each) { return each->buffId == buff; });
        if (found == buffs.end())
            found = buffs.insert(buffs.end(), MakeRef(Msg::Buff{.buffId = buff, .startTime = now, .endTime = now}));
        (*found)->endTime = static_cast<int32_t>(std::min<int64_t>((*found)->endTime + seconds, INT32_MAX));
        buffEnds.Start(player, buff, (*found)->endTime);
    });
}

// A new player begins with a shield, which protects the city for some days.
static const Mirror<Msg::BuffList> buffs([](Player& player, Msg::BuffList& first) {
    const auto now = static_cast<int32_t>(player.Now());
    const int32_t end = now + ServerConfigManager::Instance()->GetNoviceProtectionTime();
    first.buffList.push_back(MakeRef(Msg::Buff{.buffId = BuffId::BeginnersPeace, .startTime = now, .endTime = end}));
    buffEnds.Start(player, BuffId::BeginnersPeace, end);
});

static const EffectSource ofBuffs([](Player& player, EffectSums& sums) {
    for (const auto& buff : Buffs(player))
        if (const auto row = BuffStateManager::Instance()->GetDataByID(buff->buffId)) sums.Add(row->GetEffect());
});

// Ends the beginners' shield once the main ship, the central building of the city, has the level that ServerConfig
// names for this.
static const OnEffects endPeace([](Player& player) {
    if (City(player).ShipLevel() < ServerConfigManager::Instance()->GetUnprotect()) return;
    const auto isPeace = [](const auto& buff) { return buff->buffId == BuffId::BeginnersPeace; };
    if (std::erase_if(Buffs(player), isPeace) > 0) City(player).SumEffects();
});

static const ItemEffect fromBag({ItemEffectId::Buff}, [](Player& player, const ItemUse& use) {
    const int buff = BuffOfItem(use.item);
    Require(buff != BuffId::Shield || !IsAtWar(player), "ErrorCode_AtWar");
    StartBuff(player, buff, use.amount);
});

static const Handler onUseBuffItem([](Player& player, const Msg::UseBuffItem& request) {
    BuffOfItem(request.itemId);  // refuses items that give no buff
    if (request.isBuy)
        Bag(player).PayFor(request.itemId, request.count);
    else
        Bag(player).Take(request.itemId, request.count);
    ItemEffect::Work(player, request.itemId, request.count);
});

}  // namespace server
