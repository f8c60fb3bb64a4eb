#include "server/world/marches/March.h"

#include "rules/HeroStatus.h"
#include "rules/TroopPrice.h"
#include "server/city/City.h"
#include "server/hero/Heroes.h"
#include "server/player/Power.h"
#include "server/player/Strength.h"
#include "server/world/fights/Army.h"
#include "server/world/map/Homes.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchMails.h"
#include "server/world/marches/MarchNews.h"

namespace server {

BIND(SoldierStack, kind, count)
BIND(March, id, owner, kind, type, state, target, warned, isRally, captain, wait, from, to, fromType, toType, start,
     end, plannedEnd, way, soldiers, heroes, hasTitan, hasLost, showType, stamina, cargo, gathersInHour, tax, finds,
     gatheredUntil)

namespace {

using State = Msg::MarchState;

// Seconds that a march stays in a fight. Then the outcome is sent, a second before the client stops showing the fight.
constexpr int kFightIsSeen = 9;

// The ids of a player's marches. Stored by the player's uid; the record 0 has the ids of all marches.
struct MarchList {
    std::vector<int64_t> ids;
    BOUND_RECORD(MarchList)
};
BIND(MarchList, ids)

// Fills a new list with the marches that already exist. There are some if the list was lost or damaged.
const Beginning<MarchList> fromTheMarches([](World& world, int64_t list, MarchList& first) {
    for (const int64_t id : world.Ids<March>())
        if (const March* march = world.Peek<March>(id); march && (list == 0 || march->owner == list))
            first.ids.push_back(id);
});

std::vector<const March*> Listed(World& world, int64_t list) {
    std::vector<const March*> marches;
    for (const int64_t id : world.Read<MarchList>(list).ids)
        if (const March* march = world.Peek<March>(id)) marches.push_back(march);
    return marches;
}

std::map<std::string, const MarchKind*>& MarchKinds() {
    static std::map<std::string, const MarchKind*> kinds;
    return kinds;
}

void SetHeroes(Player& player, const March& march, TeamStatus status) {
    for (const int id : march.heroes) {
        Msg::Hero& hero = Heroes(player).Get(id);
        hero.status = status;
        hero.statusUpdateTS = player.Now();
    }
}

void Arrive(World& world, March& march) {
    Player owner(world, march.owner);
    EndWarning(world, march);
    // If the arrival fails with an error, the transaction is repeated without it, and the soldiers go home. Another try
    // would fail, too, as long as a record of the target is damaged.
    world.Attempt(march.owner, [&] {
        try {
            if (const auto target = Atlas(world).Now(march.target))
                march.Kind().Arrive(owner, march, *target);
            else
                MailTargetGone(world, march);
        } catch (const Refusal& refusal) {
            LogInfo("march {} turns round: {}", march.id, refusal.what());
            MailTurnedAway(world, march);
        }
    });
    if (march.IsOutbound()) GoHome(world, march);
}

void Depart(World& world, March& march);

// Seconds until the server tries again to go on with a march that can't be read. A later version may be able to.
constexpr int64_t kNextTry = 3600;

const Timer marchGoesOn("MarchGoesOn", [](World& world, int64_t id) {
    if (!world.Peek<March>(id)) {
        LogError("march {} is lost or can't be read", id);
        for (const March* march : March::All(world))
            if (march->captain == id) GoHome(world, world.Get<March>(march->id));
        if (world.Has<March>(id)) marchGoesOn.Start(world, id, std::llrint(Clock::UnixTime()) + kNextTry);
        return;
    }
    March& march = world.Get<March>(id);
    const int64_t owner = march.owner;
    try {
        if (march.IsWaiting()) return Depart(world, march);
        if (march.IsOutbound()) return Arrive(world, march);
        march.state == State::Return ? ComeHome(world, march) : GoHome(world, march);
    } catch (const engine::DatabaseError&) {
        throw;
    } catch (const std::exception& failure) {
        // Adds the player's uid to the error. The timer belongs to the world, so the log wouldn't name the player
        // otherwise.
        throw std::runtime_error(fmt::format("player {}: {}", owner, failure.what()));
    }
});

void Begin(World& world, March& march, State state, int64_t seconds) {
    march.state = state;
    march.start = world.Now();
    march.end = march.plannedEnd = march.start + seconds;
    marchGoesOn.Start(world, march.id, march.end);
}

void Depart(World& world, March& march) {
    bool departs = false;
    // If the departure fails with an error, the transaction is repeated without it, and the soldiers come home.
    world.Attempt(march.owner, [&] {
        if (!Atlas(world).Now(march.target)) return MailTargetGone(world, march);
        try {
            Player owner(world, march.owner);
            march.Kind().Depart(owner, march);
            departs = true;
        } catch (const Refusal&) {
            MailTurnedAway(world, march);
        }
    });
    if (!departs) return ComeHome(world, march);
    Begin(world, march, State::March, march.way);
    ShowMarch(world, march);
    march.Kind().Changed(world, march);
}

void TellAttackOff(World& world, const March& march) { OnAttackOff::RunAll(world, march.owner, world, march); }

void LeavePlace(World& world, March& march) {
    if (march.state != State::Occupy) return;
    Player owner(world, march.owner);
    march.Kind().Leave(owner, march);
    if (auto node = Atlas(world).At(march.to); node && std::erase(node->marches, march.id) > 0) Atlas(world).Put(*node);
}

// Returns how much of the way to the target is covered, from 0 to 1. Time that speed-ups have saved counts as passed.
double ShareCovered(World& world, const March& march) {
    if (!march.IsOutbound() || march.plannedEnd == march.start) return 1;
    const auto left = static_cast<double>(march.end - world.Now());
    return std::clamp(1 - left / static_cast<double>(march.plannedEnd - march.start), 0.0, 1.0);
}

}  // namespace

// ---- Kinds of marches

MarchKind::MarchKind(std::string name, Msg::MarchType type, Warning warning)
    : name(std::move(name)), type(type), warning(warning) {
    if (!MarchKinds().emplace(this->name, this).second)
        throw std::logic_error(fmt::format("two kinds of marches are named {}", this->name));
}

const MarchKind& MarchKind::Named(const std::string& name) { return *MarchKinds().at(name); }

const MarchKind& MarchKind::For(const Msg::C2SWorldMarch& request, const MapNode& target) {
    for (const auto& [name, kind] : MarchKinds())
        if (kind->type == request.type && kind->Fits(request, target)) return *kind;
    throw Refusal("ErrorCode_NotOpen");
}

// ---- The record of a march

std::vector<const March*> March::All(World& world) { return Listed(world, 0); }
std::vector<const March*> March::AllOf(Player& player) { return Listed(player.world, player.uid); }

const March* March::Find(World& world, const std::string& name) {
    const auto marches = All(world);
    const auto found = std::ranges::find(marches, name, &March::Name);
    return found == marches.end() ? nullptr : *found;
}

March& March::Own(Player& player, const std::string& name) {
    const March* march = Find(player.world, name);
    Require(march && march->owner == player.uid, "ErrorCode_NoMarch");
    return player.world.Get<March>(march->id);
}

const MarchKind& March::Kind() const { return MarchKind::Named(kind); }

MapTile March::Place(World& world) const {
    const double share = IsWaiting() ? 0 : ShareCovered(world, *this);
    const auto along = [share](int begin, int goal) {
        return begin + static_cast<int>(std::lround((goal - begin) * share));
    };
    return {along(from.x, to.x), along(from.y, to.y)};
}

Troops March::Soldiers() const {
    Troops troops;
    for (const SoldierStack& stack : soldiers) AddTo(troops, stack.kind, stack.count);
    return troops;
}

int64_t March::Carried() const { return std::accumulate(cargo.begin(), cargo.end(), int64_t{0}); }

void March::Lose(World& world, int soldierKind, int count) {
    std::ranges::find(soldiers, soldierKind, &SoldierStack::kind)->count -= count;
    std::erase_if(soldiers, [](const SoldierStack& stack) { return stack.count == 0; });
    TakeTroops(world.Get<Msg::SoldierList>(owner).marchSoldiers, soldierKind, count);
}

int CountSoldiers(const std::vector<const March*>& marches) {
    int count = 0;
    for (const March* march : marches)
        for (const SoldierStack& stack : march->soldiers) count += stack.count;
    return count;
}

// Brings home the soldiers and heroes of marches whose record is lost. Only their cargo is lost. If a record can't be
// read, the soldiers stay away: they would be there twice as soon as a later version can read it.
static const OnEnter lostMarchesEnd([](Player& player) {
    World& world = player.world;
    for (const int64_t id : std::vector(world.Get<MarchList>(player.uid).ids)) {
        if (world.Peek<March>(id)) continue;
        if (world.Has<March>(id)) return;
        LogError("player {}: march {} is lost; its soldiers are at home again", player.uid, id);
        for (const int64_t list : {int64_t{0}, player.uid}) std::erase(world.Get<MarchList>(list).ids, id);
        world.Delete<March>(id);
    }
    Troops marching;
    std::vector<int32_t> heroes;
    for (const March* march : March::AllOf(player)) {
        for (const SoldierStack& stack : march->soldiers) AddTo(marching, stack.kind, stack.count);
        std::ranges::copy(march->heroes, std::back_inserter(heroes));
    }
    auto& soldiers = player.Get<Msg::SoldierList>();
    for (const auto& [kind, count] : std::exchange(soldiers.marchSoldiers, marching))
        AddTo(soldiers.soldiers, kind, count - EntryOf(marching, kind));
    for (const auto& hero : player.Get<Msg::HeroInfo>().heros)
        if (hero->status == TeamStatus_March && std::ranges::count(heroes, hero->heroId) == 0)
            hero->status = TeamStatus_Idle;
});

static const PowerSource ofMarches(&Msg::PlayerTgS2C::SoldierPower, [](Player& player) {
    return TroopPower(player.Get<Msg::SoldierList>().marchSoldiers);
});

// ---- Steps of a march

void SetOut(World& world, March& march) {
    Player owner(world, march.owner);
    auto& soldiers = owner.Get<Msg::SoldierList>();
    for (const SoldierStack& stack : march.soldiers) {
        TakeTroops(soldiers.soldiers, stack.kind, stack.count);
        AddTo(soldiers.marchSoldiers, stack.kind, stack.count);
    }
    SetHeroes(owner, march, TeamStatus_March);
    for (const int64_t list : {int64_t{0}, march.owner}) {
        auto& ids = world.Get<MarchList>(list).ids;
        if (std::ranges::count(ids, march.id) == 0) ids.push_back(march.id);
    }
    march.wait > 0 ? Begin(world, march, State::Wait, march.wait) : Begin(world, march, State::March, march.way);
    ShowMarch(world, march);
    OnSetOut::RunAll(world, march.owner, world, march);
}

void EndWait(World& world, March& rally) { Depart(world, rally); }

void BeginFight(World& world, March& march) {
    ShowFight(world, march);
    Begin(world, march, State::Battlle, kFightIsSeen);
    ShowRecord(world, march);
    march.Kind().Changed(world, march);
}

void Stay(World& world, March& march, int64_t until) {
    const bool isNew = march.state != State::Occupy, isThreat = march.IsThreat();
    if (isNew) Begin(world, march, State::Occupy, 0);
    march.end = march.plannedEnd = std::max(until, march.start);
    until == 0 ? marchGoesOn.Stop(world, march.id) : marchGoesOn.Start(world, march.id, until);
    if (isNew) {
        MapNode node = Atlas(world).At(march.to).value();
        node.marches.push_back(march.id);
        Atlas(world).Put(node);
    }
    ShowMarch(world, march);
    if (isThreat) TellAttackOff(world, march);
}

void Halt(World& world, March& march, int64_t until) {
    Begin(world, march, State::Occupy, until - world.Now());
    marchGoesOn.Stop(world, march.id);
    ShowMarch(world, march);
}

void Follow(World& world, March& march, const March& leader) {
    marchGoesOn.Stop(world, march.id);
    march.state = State::Follow;
    march.target = leader.target;
    march.from = leader.from;
    march.to = leader.to;
    march.toType = leader.toType;
    march.start = leader.start;
    march.end = leader.end;
    march.plannedEnd = leader.plannedEnd;
    ShowRecord(world, march);
}

void SpeedUpMarch(World& world, March& march, int percent) {
    march.end = world.Now() + (march.end - world.Now()) * (100 - std::clamp(percent, 0, 100)) / 100;
    marchGoesOn.Start(world, march.id, march.end);
    ShowMarch(world, march);
    march.Kind().Changed(world, march);
}

void GoHome(World& world, March& march) {
    if (march.state == State::Return) return;
    if (march.IsWaiting()) return ComeHome(world, march);
    const bool isThreat = march.IsThreat();
    march.Kind().TurnRound(world, march);
    EndWarning(world, march);
    LeavePlace(world, march);
    const double share = ShareCovered(world, march);
    const MapTile home = HomeOf(world, march.owner);
    march.from = march.Place(world);
    march.fromType = share < 1 ? 0 : march.toType;
    march.to = home;
    march.toType = MapRules::City;
    Begin(world, march, State::Return, std::max<int64_t>(1, std::llround(march.way * share)));
    ShowMarch(world, march);
    if (march.hasLost) ShowLooks(world, march);
    if (isThreat) TellAttackOff(world, march);
}

void ComeHome(World& world, March& record) {
    if (record.state != State::Return) record.Kind().TurnRound(world, record);
    EndWarning(world, record);
    LeavePlace(world, record);
    const March march = record;
    marchGoesOn.Stop(world, march.id);
    for (const int64_t list : {int64_t{0}, march.owner}) std::erase(world.Get<MarchList>(list).ids, march.id);
    world.Delete<March>(march.id);
    HideMarch(world, march);

    Player owner(world, march.owner);
    auto& soldiers = owner.Get<Msg::SoldierList>();
    for (const SoldierStack& stack : march.soldiers) {
        TakeTroops(soldiers.marchSoldiers, stack.kind, stack.count);
        AddTo(soldiers.soldiers, stack.kind, stack.count);
    }
    SetHeroes(owner, march, TeamStatus_Idle);
    Add(City(owner).Resources().money, march.cargo[0]);
    City(owner).Refund(march.cargo, 100);
    if (march.stamina > 0) Strength(owner, Strength::Marches).Add(march.stamina);
    march.Kind().Unload(owner, march);
    if (march.IsThreat()) TellAttackOff(world, march);
}

void BringAllHome(Player& player) {
    for (auto marches = March::AllOf(player); !marches.empty(); marches = March::AllOf(player))
        ComeHome(player.world, player.world.Get<March>(marches.front()->id));
}

}  // namespace server
