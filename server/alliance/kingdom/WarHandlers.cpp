// The wars for the castles, from the applications to the winners. They follow the calendar of their activities.
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/city/City.h"
#include "server/player/Power.h"
#include "server/world/map/NodeKind.h"
#include "server/world/map/Views.h"
#include "server/world/marches/Garrison.h"
#include "server/world/marches/MarchMails.h"
#include "server/world/marches/MarchNews.h"

namespace server {

namespace {

// In seconds: a gate that an alliance has taken wounds soldiers in the king's city every kStrikeInterval. Bots send a
// wave of marches against each castle every kWaveInterval.
constexpr int kStrikeInterval = 30 * 60, kWaveInterval = 2 * 3600;
constexpr int kStruckPercent = 3;
constexpr size_t kLongestCastleLog = 50;

// The state of the wars of one kind, for example those for the capitals. Stored by the type of their activity.
struct WarCalendar {
    // Number of the last war that was announced, and of the last that was opened. The wars of each kind are counted
    // from 1.
    int32_t announced = 0, opened = 0;
    bool isOn = false;
    BOUND_RECORD(WarCalendar)
};
BIND(WarCalendar, announced, opened, isOn)

Ref<Ovren::GDS::ActivityCenter> WarRow(int type) {
    for (const auto& [id, row] : ActivityCenterManager::Instance()->GetAllDataDict())
        if (row->GetType() == type) return row;
    return nullptr;
}

int64_t AnnouncedAt(int type, const ActivityRun& run) { return run.start - WarRow(type)->GetLoopPreviewDay() * kDay; }

int64_t NextOpening(World& world, int type) {
    const auto run = WarRun(world, type);
    if (!run) return 0;
    return world.Now() < run->start ? run->start : run->start + WarRow(type)->GetLoopIntervalDay() * kDay;
}

void MailAllAlliances(World& world, SystemMailId::Id mail, int64_t time) {
    for (const Alliance& alliance : Alliance::All(world))
        SendCastleMail(world, alliance.Read().members, mail, {std::to_string(time)});
}

// ---- The war for one castle

// Rewards the members of the alliance that has won a castle. Members who joined after the castle was taken get the mail
// without a gift. Gates bring no gifts. For a capital, the alliance's leader gets an additional gift.
void Reward(World& world, const Castle& castle) {
    const auto& row = castle.Row();
    const std::vector words{std::to_string(castle.id), std::to_string(row.GetCoordinate().at(0)),
                            std::to_string(row.GetCoordinate().at(1))};
    AttemptForEach(world, Alliance(world, castle.alliance).Read().members, [&](Player& member) {
        std::vector<int32_t> items;
        const bool isKnown = castle.heldSince != 0;  // earlier versions didn't store when the castle was taken
        const bool wasThere = !isKnown || member.Read<Membership>().joined <= castle.heldSince;
        if (wasThere && castle.Type() != MapRules::Barrack) items.push_back(row.GetJoinGift().at(0));
        if (castle.Type() == MapRules::Capital && member.uid == castle.lord) items.push_back(row.GetType().at(0));
        SendCastleMail(world, {member.uid}, SystemMailId::CastleWon, words, items);
    });
}

std::vector<const March*> AttacksOn(World& world, const Castle& castle) {
    auto attacks = March::All(world);
    std::erase_if(attacks, [node = castle.Node(world)](const March* march) {
        return !march->IsThreat() || !march->target.IsSameAs(node);
    });
    return attacks;
}

// Shows the marches against a castle on the radar of its new holder, except those of allies.
void WarnLord(World& world, const Castle& castle) {
    for (const March* next : AttacksOn(world, castle))
        Warn(world, world.Get<March>(next->id), AreAllies(world, next->owner, castle.lord) ? 0 : castle.lord);
}

void TurnAway(World& world, const March& march) {
    MailTurnedAway(world, march);
    GoHome(world, world.Get<March>(march.id));
}

// Ends the fight for a castle. The alliance that holds it keeps it until the next war, and its leader rules the castle.
// If no alliance holds it, it stays without a lord.
void Decide(World& world, Castle& castle) {
    for (const March* guard : GuardsOf(world, castle.Node(world))) GoHome(world, world.Get<March>(guard->id));
    castle.husks.clear();
    castle.applicants.clear();
    const auto winners = Alliance(world, castle.alliance).Read().members;
    if (winners.empty()) {
        castle = {.id = castle.id};
    } else {
        castle.lord = Alliance(world, castle.alliance).Leader();
        ChangeEffectsOf(world, winners, [&] { castle.state = CastleRules::BattleState_Occupy; });
        LogAtCastle(world, castle, CastleNews::Won, castle.lord);
        Reward(world, castle);
        if (castle.Type() == MapRules::KingsCity) Crown(world, castle);
    }
    ShowNode(world, castle.Node(world));
    for (const March* late : AttacksOn(world, castle)) TurnAway(world, *late);
}

// Wounds some of the guards in the king's city, because an alliance has taken this gate of the city. Does nothing if
// the same alliance holds the city.
void Strike(World& world, const Castle& gate) {
    const Castle& city = Kingdom::Of(world).Find(CastleRules::kKingsCity);
    if (city.alliance == gate.alliance) return;
    for (const int64_t id : city.Node(world).marches) {
        March& guard = world.Get<March>(id);
        world.Attempt(guard.owner, [&] {
            Player owner(world, guard.owner);
            for (const auto& [kind, count] : guard.Soldiers()) {
                const int wounded = count * kStruckPercent / 100;
                if (wounded == 0) continue;
                guard.Lose(world, kind, wounded);
                AddTo(owner.Get<Msg::SoldierList>().WoundedSoldiers, kind, wounded);
            }
            SumPower(owner);
            ShowRecord(world, guard);
        });
    }
}

void AwaitStrike(World& world, Castle& gate);

// If the war still goes on and an alliance holds the gate, lets the gate wound soldiers in the king's city, and starts
// this timer again for the next time.
const Timer gateStrikes("CastleHoldEnds", [](World& world, int64_t id) {
    Castle& gate = Kingdom::Of(world).Find(static_cast<int>(id));
    const auto run = WarRun(world, gate.War());
    const bool isAtWar = run && run->start <= world.Now() && gate.state == CastleRules::BattleState_Battle_Occupy;
    // Earlier versions have started this timer for other castles, too, but only gates strike.
    if (!isAtWar || gate.Type() != MapRules::Barrack) return;
    Strike(world, gate);
    AwaitStrike(world, gate);
});

void AwaitStrike(World& world, Castle& gate) {
    gate.heldUntil = world.Now() + kStrikeInterval;
    gateStrikes.Start(world, gate.id, gate.heldUntil);
    ShowNode(world, gate.Node(world));
}

const Timer rivalsMarch("CastleRivals", [](World& world, int64_t id) {
    const Castle& castle = Kingdom::Of(world).Find(static_cast<int>(id));
    if (!castle.IsOpen()) return;
    SendRivals(world, castle);
    rivalsMarch.Start(world, id, world.Now() + kWaveInterval);
});

void LeaveToHusks(Castle& castle) {
    castle.state = CastleRules::BattleState_Battle;
    castle.alliance = castle.lord = 0;
    castle.husks.clear();
    for (const auto& [kind, count] : CastleRules::GarrisonOf(castle.Row())) castle.husks.push_back({kind, count});
}

void OpenCastle(World& world, Castle& castle) {
    if (castle.lord != 0) LogAtCastle(world, castle, CastleNews::GivenUp, castle.lord);
    if (castle.Type() == MapRules::KingsCity) Depose(world);
    ChangeEffectsOf(world, Alliance(world, castle.alliance).Read().members, [&] { LeaveToHusks(castle); });
    ShowNode(world, castle.Node(world));
    rivalsMarch.Start(world, castle.id, world.Now() + kWaveInterval);
}

// ---- The calendar of wars

void OpenWar(World& world, int type) {
    if (type == ActivityType::ImperialCity) EnlistRivals(world);
    for (Castle& castle : Kingdom::Of(world).castles)
        if (castle.War() == type) OpenCastle(world, castle);
}

void CloseWar(World& world, int type) {
    for (Castle& castle : Kingdom::Of(world).castles)
        if (castle.War() == type && castle.IsOpen()) Decide(world, castle);
    MailAllAlliances(world, SystemMailId::CastleWarOver, NextOpening(world, type));
}

// Announces, opens or closes a war if that is due, and starts this timer again for the next date. `number` is the type
// of the war's activity.
const Timer warGoesOn("CastleWar", [](World& world, int64_t number) {
    const auto type = static_cast<int>(number);
    WarCalendar& war = world.Get<WarCalendar>(type);
    const auto run = WarRun(world, type);
    if (war.isOn && (!run || run->season != war.opened)) {
        war.isOn = false;
        CloseWar(world, type);
    }
    if (!run || (!war.isOn && IsDeserted(world))) return;
    if (world.Now() < AnnouncedAt(type, *run)) return warGoesOn.Start(world, type, AnnouncedAt(type, *run));
    if (std::exchange(war.announced, run->season) != run->season)
        MailAllAlliances(world, SystemMailId::CastleWarComes, run->start);
    if (world.Now() < run->start) return warGoesOn.Start(world, type, run->start);
    if (std::exchange(war.opened, run->season) != run->season) {
        war.isOn = true;
        OpenWar(world, type);
    }
    warGoesOn.Start(world, type, run->end);
});

const OnEnter warsAreWound([](Player& player) {
    for (const int type : {ActivityType::ImperialCity, ActivityType::PlanetWar})
        warGoesOn.StartOnce(player.world, type, player.Now());
});

// Returns whether the player has no part in these wars yet: a small city can't hold a castle, and only officers apply
// for one. So the calendar of a player's first week has less to read.
bool IsSpectator(Player& player, int /*activity*/) {
    constexpr int kLargeShip = 18;
    return City(player).ShipLevel() < kLargeShip &&
           (AllianceIdOf(player.world, player.uid) == 0 || player.Get<Membership>().position < Alliance::kOfficer);
}

const ActivityKind warForCapitals(ActivityType::ImperialCity, {.isUseless = IsSpectator}),
    warForCrown(ActivityType::PlanetWar, {.isUseless = IsSpectator});

}  // namespace

std::optional<ActivityRun> WarRun(World& world, int type) {
    const auto row = WarRow(type);
    // ActivityRun::Next needs a player, because some activities begin on a player's first day. The uid 0 belongs to no
    // player, and stands for the world's first day.
    Player nobody(world, 0);
    return row ? ActivityRun::Next(nobody, *row) : std::nullopt;
}

bool TakesApplications(World& world) {
    const auto run = WarRun(world, ActivityType::ImperialCity);
    return run && AnnouncedAt(ActivityType::ImperialCity, *run) <= world.Now() && world.Now() < run->start;
}

int64_t Castle::PhaseEnd(World& world) const {
    if (state == CastleRules::BattleState_Battle) return 0;
    if (state != CastleRules::BattleState_Battle_Occupy) return NextOpening(world, War());
    const auto run = WarRun(world, War());
    const int64_t end = run && run->start <= world.Now() ? run->end : world.Now();
    return Type() == MapRules::Barrack ? std::min(heldUntil, end) : end;
}

void LogAtCastle(World& world, const Castle& castle, CastleNews news, int64_t uid) {
    // The client shows this name unchanged, so it has to include the alliance's tag.
    const std::string tag = TagOf(world, uid);
    const std::string name = (tag.empty() ? "" : "[" + tag + "]") + NameOf(world, uid);
    auto& entries = world.Get<Msg::CastleBattleRecord>(castle.id).record;
    entries.insert(entries.begin(), MakeRef(Msg::CastleBattle{.type = static_cast<int32_t>(news),
                                                              .time = world.Now(),
                                                              .args = {name, std::to_string(castle.id)}}));
    if (entries.size() > kLongestCastleLog) entries.pop_back();
}

void Conquer(World& world, Castle& castle, int64_t conqueror) {
    const int64_t before = castle.alliance;
    if (before != 0) {
        LogAtCastle(world, castle, CastleNews::Lost, castle.lord);
        // Among bots, a castle changes hands every few hours. The castle's log is enough for that.
        if (!IsNeighbour(world, castle.lord) || !IsNeighbour(world, conqueror))
            AttemptForEach(world, Alliance(world, before).Read().members, [&](Player& member) {
                RepeatSystemMail(member, SystemMailId::CastleLost, {std::to_string(castle.id)});
            });
    }
    castle.state = CastleRules::BattleState_Battle_Occupy;
    castle.alliance = AllianceIdOf(world, conqueror);
    castle.lord = conqueror;
    castle.heldSince = world.Now();
    castle.husks.clear();
    LogAtCastle(world, castle, CastleNews::Conquered, conqueror);
    WarnLord(world, castle);
    for (const March* late : GuardsOf(world, castle.Node(world)))
        if (!AreAllies(world, late->owner, conqueror)) TurnAway(world, *late);
    for (const int64_t alliance : {before, castle.alliance})
        if (world.Has<AllianceRecord>(alliance)) Alliance(world, alliance).Tell();
    if (castle.Type() == MapRules::Barrack) return AwaitStrike(world, castle);
    ShowNode(world, castle.Node(world));
}

// Called when a player's bonuses (effects) change, which also happens when the player leaves an alliance. If the player
// has taken a castle in a war that still goes on, the alliance keeps the castle, and the alliance's leader now holds
// it. If the alliance has no other members, husks (old war machines) guard the castle again, as at the beginning of the
// war.
static const OnEffects castleGetsAnotherLord([](Player& player) {
    World& world = player.world;
    const auto isLeft = [&](const Castle& castle) {
        return castle.IsOpen() && castle.lord == player.uid && castle.alliance != AllianceIdOf(world, player.uid);
    };
    const Kingdom* kingdom = world.Peek<Kingdom>(0);
    if (!kingdom || std::ranges::none_of(kingdom->castles, isLeft)) return;
    for (Castle& castle : Kingdom::Of(world).castles) {
        if (!isLeft(castle)) continue;
        const MapNode node = castle.Node(world);
        castle.lord = NodeKind::Of(node).HolderOf(world, node);
        if (castle.lord == 0) LeaveToHusks(castle);
        WarnLord(world, castle);
        ShowNode(world, node);
    }
});

// ---- Requests

static const Handler onGetCastleReg([](Player& player, const Msg::GetCastleReg&) {
    if (TakesApplications(player.world)) EnlistRivals(player.world);
    Msg::CastleRegInfo applied;
    for (const Castle& castle : Kingdom::Of(player.world).castles)
        if (castle.HasApplied(AllianceIdOf(player.world, player.uid))) applied.castleId.push_back(castle.id);
    return applied;
});

static const Handler onEnterForCastle([](Player& player, const Msg::EnterForCastle& request) {
    const Alliance alliance = Alliance::Of(player, Alliance::kOfficer);
    Castle& capital = Kingdom::Of(player.world).Find(request.id);
    Require(capital.Type() == MapRules::Capital, "ErrorCode_NoSuchThing");
    Require(TakesApplications(player.world), "ErrorCode_NotOpen");
    Require(!capital.HasApplied(alliance.Id()), "ErrorCode_AlreadyDone");
    capital.applicants.push_back(alliance.Id());
});

static Msg::CastleRegDetailInfo ListApplicants(Player& player, const Msg::GetCastleRegDetail& request) {
    World& world = player.world;
    SettleNeighbours(world);
    if (TakesApplications(world)) EnlistRivals(world);
    Msg::CastleRegDetailInfo listed;
    for (const int64_t id : Kingdom::Of(world).Find(request.id).applicants)
        if (world.Peek<AllianceRecord>(id))
            listed.alliance.push_back(MakeRef<Msg::AllianceInfo>(Alliance(world, id).ShowTo(player.uid)));
    return listed;
}
static const Handler onGetCastleRegDetail(RouteName::GetCastleRegDetail, ListApplicants);

static const Handler onGetCastleDetail([](Player& player, const Msg::GetCastleDetail& request) {
    World& world = player.world;
    const Castle& castle = Kingdom::Of(world).Find(request.castleId);
    const auto node = DescribeNode(player, castle.Node(world));
    Msg::CastleDetailInfo detail{.state = node->state,
                                 .time = node->timeLeft,
                                 .allianceId = node->allianceId,
                                 .allianceName = node->allianceName,
                                 .allianceShortName = node->allianceShortName,
                                 .allianceLogo = node->allianceFlag};
    if (node->userId != 0) detail.leader = DescribeLord(world, node->userId);
    return detail;
});

static const Handler onGetCastleBattle([](Player& player, const Msg::GetCastleBattle& request) {
    return player.world.Get<Msg::CastleBattleRecord>(Kingdom::Of(player.world).Find(request.id).id);
});

}  // namespace server
