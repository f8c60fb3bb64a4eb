// Sending marches out, speeding them up and calling them back.
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/HeroStatus.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Skills.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "server/hero/Titan.h"
#include "server/world/map/Homes.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/MarchKind.h"

namespace server {

namespace {

constexpr size_t kHeroesOfAMarch = 3;

// Refuses if the player has too many marches already. Scouts are counted separately.
void RequireQueue(Player& player, Msg::MarchType type) {
    const bool isScout = type == Msg::MarchType::Scout;
    const int queues = isScout ? 1 : MarchRules::MostMarches(City(player).Effect(EffectId::MarchQueue));
    const auto out = std::ranges::count_if(March::AllOf(player), [isScout](const March* march) {
        return (march->type == Msg::MarchType::Scout) == isScout;
    });
    Require(out < queues, "ErrorCode_MarchIsFull");
}

void ChooseSoldiers(Player& player, const Msg::SoldierData& chosen, March& march) {
    Troops atHome = player.Get<Msg::SoldierList>().soldiers, taken;
    for (const auto& troop : chosen.troops) {
        TakeTroops(atHome, troop->troopId, troop->count);
        AddTo(taken, troop->troopId, troop->count);
    }
    Require(!taken.empty(), "ErrorCode_NotEnoughTroops");
    for (const auto& [kind, count] : taken) march.soldiers.push_back({kind, count});
}

void ChooseHeroes(Player& player, const Msg::SoldierData& chosen, March& march) {
    Require(chosen.heroId.size() <= kHeroesOfAMarch, "ErrorCode_TooMany");
    for (const int id : chosen.heroId) {
        Require(Heroes(player).Get(id).status == TeamStatus_Idle && std::ranges::count(march.heroes, id) == 0,
                "ErrorCode_HeroIsBusy");
        march.heroes.push_back(id);
    }
}

void RequireTitan(Player& player) {
    Titan(player).RequireEnergy(ServerConfigManager::Instance()->GetTitanEnergyConsumptionPvp());
    Titan(player).RequireAtHome();
    Require(player.Get<Msg::BridgeInfo>().TitanId == 0, "ErrorCode_HeroIsBusy");
}

void TakeTroopsAlong(Player& player, const Msg::C2SWorldMarch& request, March& march, int aimType) {
    Require(bool(request.soldiers), "ErrorCode_NotEnoughTroops");
    ChooseSoldiers(player, *request.soldiers, march);
    ChooseHeroes(player, *request.soldiers, march);
    march.hasTitan = request.titanType == 1;
    if (march.hasTitan) RequireTitan(player);

    const Army army = Army::Of(player.world, march);
    const int size =
        MarchRules::Size(army.Effect(EffectId::MarchSoldierScore), army.Effect(EffectId::MarchSoldierScoreAdd));
    Require(army.Count() <= size, "ErrorCode_TooMany");
    march.way = SecondsWithTroops(player.world, march, march.to, aimType);
}

// Returns the march on which the player uses a speed-up. If the player's own march travels in a rally, this is the
// leader's march, and so speeds up the whole rally.
March& MarchToHasten(Player& player, const std::string& name) {
    for (const March* own : March::AllOf(player))
        if (own->IsFollowing() && (own->Name() == name || std::to_string(own->captain) == name))
            return player.world.Get<March>(own->captain);
    return March::Own(player, name);
}

// Calls a march back. Refuses while the client shows its fight, because the server has already decided it.
void CallBack(Player& player, March& march) {
    Require(march.state != Msg::MarchState::Return && march.state != Msg::MarchState::Battlle, "ErrorCode_NoMarch");
    march.Kind().Recall(player, march);
    GoHome(player.world, march);
}

void UseOnMarch(Player& player, const Ref<Msg::ItemData>& item, int effect, const std::string& march) {
    Require(bool(item), "ErrorCode_NoItem");
    Bag(player).Take(item->id, 1);
    const auto [itsEffect, amount] = ItemEffect::Of(item->id);
    Require(itsEffect == effect, "ErrorCode_NoSuchThing");
    ItemEffect::Work(player, effect, {.item = item->id, .amount = amount, .target = march});
}

}  // namespace

int SecondsWithoutTroops(Player& player, MapTile to, int speed) {
    const MapTile from = HomeOf(player.world, player.uid);
    return MarchRules::Seconds(MarchRules::PlainSeconds(kMapSize, from.Point(), to.Point(), speed),
                               City(player).Effect(MarchRules::SpeedEffectsOf(MarchRules::Ordinary).front()),
                               MarchRules::Ordinary);
}

int SecondsWithTroops(World& world, const March& march, MapTile to, int aimType) {
    const Army army = Army::Of(world, march);
    if (army.soldiers.empty()) return march.way;
    const auto speedKind = MarchRules::SpeedKindOf(march.type, aimType);
    int speedEffect = 0;
    for (const int effect : MarchRules::SpeedEffectsOf(speedKind)) speedEffect += army.Effect(effect);
    const int speed = MarchRules::SlowestSpeed(army.soldiers);
    const MapTile from = HomeOf(world, march.owner);
    return MarchRules::Seconds(MarchRules::PlainSeconds(kMapSize, from.Point(), to.Point(), speed), speedEffect,
                               speedKind, aimType == MapRules::GroupBoss);
}

March& Dispatch(Player& player, const Msg::C2SWorldMarch& request) {
    World& world = player.world;
    const auto target = Atlas(world).At(MapTile::Of(request.point));
    Require(target.has_value(), "ErrorCode_TargetGone");
    const MarchKind& kind = MarchKind::For(request, *target);
    RequireQueue(player, request.type);
    const MapNode aim = kind.AimOf(world, request, *target);

    March march{.owner = player.uid,
                .kind = kind.name,
                .type = request.type,
                .target = *target,
                .warned = kind.warning == MarchKind::None ? 0 : NodeKind::Of(*target).HolderOf(world, *target),
                .from = HomeOf(world, player.uid),
                .to = target->tile,
                .fromType = MapRules::City,
                .toType = target->type,
                .showType = MarchRules::ShowTypeOf(request.type, aim.type, aim.cid, request.rallyTime != 0),
                .cargo = std::vector<int64_t>(March::kCargoKinds)};
    march.target.marches.clear();
    // Scouts and transports march without soldiers. If the player had chosen soldiers for another march before, the
    // request may still contain them; they stay at home.
    if (const int speed = kind.SpeedWithoutTroops())
        march.way = SecondsWithoutTroops(player, march.to, speed);
    else
        TakeTroopsAlong(player, request, march, aim.type);
    kind.Prepare(player, request, march);

    if (march.hasTitan) Titan(player).Spend(ServerConfigManager::Instance()->GetTitanEnergyConsumptionPvp());
    march.id = world.NewId();
    March& stored = world.Get<March>(march.id) = march;
    SetOut(world, stored);
    return stored;
}

static const Handler onWorldMarch(RouteName::WorldMarch, [](Player& player, const Msg::C2SWorldMarch& request) {
    Dispatch(player, request);
    return Msg::S2CWorldMarch{};
});

static const ActionCounter hurryingMarches(TaskKindId::SpeedUp);

static const ItemEffect hastensMarch({ItemEffectId::SpeedUpMarch}, [](Player& player, const ItemUse& use) {
    March& march = MarchToHasten(player, use.target);
    Require(march.IsMoving() && march.end > player.Now(), "ErrorCode_NoMarch");
    // If several items are used, each saves its percentage of the time that the one before it has left.
    const int64_t share = std::clamp<int64_t>(ItemEffect::Of(use.item).second, 1, 100);
    for (int64_t left = use.amount; left > 0 && march.end > player.Now(); left -= share)
        SpeedUpMarch(player.world, march, static_cast<int>(share));
    hurryingMarches.Count(player);
});

static const ItemEffect recallsMarch({ItemEffectId::RecallMarch}, [](Player& player, const ItemUse& use) {
    March& march = March::Own(player, use.target);
    Require(march.IsOutbound(), "ErrorCode_NoMarch");
    CallBack(player, march);
});

static const Handler onWorldSpeedUp(RouteName::WorldSpeedUp,
                                    [](Player& player, const Msg::C2SWorldMarchSpeedUp& request) {
    UseOnMarch(player, request.item, ItemEffectId::SpeedUpMarch, request.marchId);
});

// Calls a march back. That is free of charge for troops that stay somewhere; for troops on their way it takes an item.
static const Handler onWorldMarchRetreat(RouteName::WorldMarchRetreat,
                                         [](Player& player, const Msg::C2SWorldMarchRetreat& request) {
    March& march = March::Own(player, request.marchId);
    if (march.IsOutbound())
        UseOnMarch(player, request.item, ItemEffectId::RecallMarch, request.marchId);
    else
        CallBack(player, march);
    return Msg::S2CWorldMarch{};
});

static const SkillEffect homecoming(EffectId::Homecoming, [](Player& player, int, SkillGifts&) {
    Require(!March::AllOf(player).empty(), "ErrorCode_NoMarch");
    BringAllHome(player);
});

}  // namespace server
