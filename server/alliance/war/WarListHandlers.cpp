// The wars of an alliance: rallies and attacks of its members, attacks on them, and past wars.
#include "engine/Dice.h"
#include "rules/ChatType.h"
#include "rules/NoticeId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/world/fights/Battle.h"
#include "server/world/map/Homes.h"
#include "server/world/marches/Garrison.h"
#include "server/world/marches/Rally.h"

namespace server {

namespace {

using WarSide = Ref<Msg::AllianceBattleTeam>;

constexpr size_t kRememberedWars = 50;
enum WarRole { kAttacking = 1, kDefending = 2, kEitherRole = kAttacking | kDefending };

WarSide SideOfPlayer(World& world, int64_t uid, MapTile tile, int nodeType, int cid) {
    const auto* player = world.Peek<Msg::PlayerInfo>(uid);
    return MakeRef(Msg::AllianceBattleTeam{.allianceId = AllianceIdOf(world, uid),
                                           .allianceName = TagOf(world, uid),
                                           .userId = uid,
                                           .userName = NameOf(world, uid),
                                           .userHead = player ? player->HeadId : 0,
                                           .point = MakeRef<Msg::WPoint>(tile.Point()),
                                           .Type = nodeType,
                                           .cid = cid});
}

void CountGroup(Msg::AllianceBattleTeam& side, const std::vector<const March*>& group, NodeKind::Garrison most) {
    side.userCount = static_cast<int32_t>(group.size());
    side.soliderScore = CountSoldiers(group);
    side.userTotalCount = most.marches;
    side.totalScore = most.soldiers;
}

// Counts the marches that have fought and their soldiers, including the fallen ones. Soldiers at home in a city don't
// count.
void CountFighters(Msg::AllianceBattleTeam& side, const std::vector<Party>& parties) {
    side.userCount = side.soliderScore = 0;
    for (const Party& party : parties) {
        if (party.army.march == 0) continue;
        ++side.userCount;
        side.soliderScore += party.army.Count();
    }
}

Ref<Msg::AllianceBattle> DescribeWar(World& world, const March& attack, const MapNode& place) {
    const NodeKind& kind = NodeKind::Of(place);
    auto war = MakeRef(Msg::AllianceBattle{
        .battleId = attack.Name(),
        .result = attack.IsWaiting() ? kWarGathers : kWarMarches,
        .startTime = attack.start,
        .endTime = attack.end,
        .attacker = SideOfPlayer(world, attack.owner, HomeOf(world, attack.owner), MapRules::City, 0),
        .defence = SideOfPlayer(world, kind.HolderOf(world, place), place.tile, place.type, place.cid)});
    if (attack.isRally) CountGroup(*war->attacker, WithMembers(world, attack), RoomInRally(world, attack));
    const NodeKind::Garrison room = kind.GarrisonOf(world, place);
    CountGroup(*war->defence, GuardsOf(world, place), room);
    // In the list of wars, a defender is named only if a city is attacked. Other places with a garrison are defended by
    // several allies, so `userId` is 0 for them.
    if (place.type != MapRules::City && room.marches != 0) war->defence->userId = 0;
    return war;
}

// Returns whether an attack counts as a war. Against a place that no player holds, only a rally does. Against a
// player's place, each attack does, unless the attacker or an ally has taken the place since the march left.
bool IsWar(World& world, const March& attack, const MapNode& place) {
    const int64_t holder = NodeKind::Of(place).HolderOf(world, place);
    return holder == 0 ? attack.isRally : !AreAllies(world, attack.owner, holder);
}

// Adapts a war to the player who looks at it: hides the number of soldiers on the other side, and adds the number of
// the player's server to the places, as the client expects.
void FitWarTo(Player& viewer, Msg::AllianceBattle& war) {
    for (const WarSide& side : {war.attacker, war.defence}) {
        side->point = MapTile{side->point->x, side->point->y}.For(viewer);
        if (side->allianceId != AllianceIdOf(viewer.world, viewer.uid)) side->soliderScore = side->totalScore = 0;
    }
}

struct War {
    const March* attack;
    MapNode place;
    WarRole role;
};

// Returns the wars in which the alliance has one of these roles: attacker, defender or both. Those that end first come
// first.
std::vector<War> WarsOf(World& world, int64_t alliance, WarRole roles) {
    std::vector<War> wars;
    for (const March* march : March::All(world)) {
        if (!march->IsThreat() || alliance == 0) continue;
        const auto place = Atlas(world).Now(march->target);
        if (!place || !IsWar(world, *march, *place)) continue;
        const bool isOurs = AllianceIdOf(world, march->owner) == alliance;
        if (!isOurs && AllianceIdOf(world, NodeKind::Of(*place).HolderOf(world, *place)) != alliance) continue;
        if (const WarRole role = isOurs ? kAttacking : kDefending; role & roles) wars.push_back({march, *place, role});
    }
    std::ranges::stable_sort(wars, {}, [](const War& war) { return war.attack->end; });
    return wars;
}

Msg::AllianceBattleList ListWars(Player& player, WarRole roles) {
    World& world = player.world;
    Msg::AllianceBattleList list;
    for (const War& one : WarsOf(world, AllianceIdOf(world, player.uid), roles)) {
        Ref<Msg::AllianceBattle> war;
        world.Attempt(one.attack->owner, [&] { war = DescribeWar(world, *one.attack, one.place); });
        if (!war) continue;
        const auto ours = one.role == kAttacking ? WithMembers(world, *one.attack) : GuardsOf(world, one.place);
        war->join = std::ranges::count(ours, player.uid, &March::owner) > 0;
        FitWarTo(player, *war);
        list.battles.push_back(war);
    }
    return list;
}

std::vector<int64_t> OwnersOf(const std::vector<Party>& side) {
    std::vector<int64_t> owners;
    for (const Party& party : side) owners.push_back(party.army.owner);
    return owners;
}

// Adds a fight between players to the logs of their alliances. If the defence has held, the log names all defenders.
void TellNews(World& world, const Msg::AllianceBattle& war, const Fight& fight) {
    const std::string &attacker = war.attacker->userName, &defender = war.defence->userName;
    if (defender.empty()) return;
    if (const int64_t ours = war.attacker->allianceId)
        Alliance(world, ours)
            .Log(war.result == kAttackerWon ? Alliance::Event::Won : Alliance::Event::Lost, {attacker, defender});
    const int64_t ours = war.defence->allianceId;
    if (ours != 0 && war.result == kAttackerWon)
        Alliance(world, ours).Log(Alliance::Event::Attacked, {defender, attacker});
    else if (ours != 0)
        Alliance(world, ours).Log(Alliance::Event::HeldOut, {NamesOf(world, OwnersOf(fight.defenders)), attacker});
}

}  // namespace

static const AllianceMark warsGoOn([](const Alliance& alliance, std::vector<int32_t>& marks) {
    const auto wars = WarsOf(alliance.Where(), alliance.Id(), kEitherRole);
    if (std::ranges::count(wars, kAttacking, &War::role) > 0) marks.push_back(AllianceRedPointType::Attacks);
    if (std::ranges::count(wars, kDefending, &War::role) > 0) marks.push_back(AllianceRedPointType::Defences);
});

// Only a member's latest rally stays in the log. Otherwise a member could fill it by calling and ending rallies.
static const OnSetOut rallyIsNews([](World& world, const March& march) {
    if (!march.isRally) return;
    const Alliance alliance(world, AllianceIdOf(world, march.owner));
    const std::vector<std::string> caller{NameOf(world, march.owner)};
    std::erase_if(world.Get<Msg::AllianceLogsResult>(alliance.Id()).infos,
                  [&](const auto& entry) { return entry->id == Alliance::Event::Rallied && entry->key == caller; });
    alliance.Log(Alliance::Event::Rallied, caller);
});

static const OnSetOut warBegins([](World& world, const March& march) {
    if (!march.IsThreat() || (!march.isRally && march.warned == 0)) return;
    for (const int64_t uid : {march.owner, march.warned})
        if (const int64_t alliance = AllianceIdOf(world, uid)) Alliance(world, alliance).Tell();
});

static const OnAttackOff warIsOff([](World& world, const March& march) {
    const auto place = Atlas(world).Now(march.target);
    const int64_t victim = place ? NodeKind::Of(*place).HolderOf(world, *place) : march.target.owner;
    if (!march.isRally && victim == 0) return;
    for (const int64_t uid : {march.owner, victim})
        if (const int64_t alliance = AllianceIdOf(world, uid)) Alliance(world, alliance).Tell();
});

static const OnBattle warIsRemembered([](World& world, const MapNode& place, const March& leader, const Fight& fight) {
    if (!IsWar(world, leader, place)) return;
    const auto war = DescribeWar(world, leader, place);
    war->result = leader.hasLost ? kDefenderWon : kAttackerWon;
    war->endTime = world.Now();
    if (leader.isRally) CountFighters(*war->attacker, fight.attackers);
    CountFighters(*war->defence, fight.defenders);
    for (const int64_t alliance : {war->attacker->allianceId, war->defence->allianceId}) {
        if (alliance == 0) continue;
        auto& history = world.Get<Msg::AllianceBattleList>(alliance).battles;
        history.push_back(Msg::Clone(*war));
        if (history.size() > kRememberedWars) history.erase(history.begin());
    }
    TellNews(world, *war, fight);
    for (const int64_t alliance : {war->attacker->allianceId, war->defence->allianceId})
        if (alliance != 0) Alliance(world, alliance).Tell();
});

// Lets a bot among these fighters cheer in the alliance's chat, together with the human players beside whom it has
// fought. `phrases` is the key of the kCheers texts.
void Cheer(World& world, const std::vector<int64_t>& fighters, std::vector<int64_t> players, const char* phrases) {
    constexpr int kCheers = 6;
    std::erase_if(players, [&](int64_t uid) { return IsNeighbour(world, uid); });
    const int64_t bot = AnyNeighbour(world, fighters);
    if (bot == 0 || players.empty() || !AreAllies(world, bot, players.front())) return;
    const bool isArabic = IsArabic(world.Read<Msg::PlayerInfo>(players.front()).Langue);
    SayToAllies(world, bot, [&](const std::string& voice) {
        auto cheers = PhrasesInVoice(voice, phrases, kCheers, isArabic);
        for (std::string& cheer : cheers) cheer = WithName(cheer, NamesOf(world, players));
        return cheers;
    });
}

static const OnBattle cityIsHeld([](World& world, const MapNode& place, const March&, const Fight& fight) {
    if (place.type == MapRules::City && !fight.isWon)
        Cheer(world, OwnersOf(fight.defenders), {place.owner}, "Chat.Held{}");
});

// Thanks the players of a rally that has killed a boss, by name and before their whole alliance: all its members get a
// gift for this victory. The alliance's log remembers it, too. If human players took part, a bot of the rally cheers
// with them.
static const OnBattle bossIsKilled([](World& world, const MapNode& place, const March& leader, const Fight& fight) {
    const bool isBoss = place.type == MapRules::Boss || place.type == MapRules::GroupBoss;
    const int64_t alliance = AllianceIdOf(world, leader.owner);
    if (!isBoss || !fight.isWon || !leader.isRally || alliance == 0) return;
    std::vector<int64_t> players = OwnersOf(fight.attackers);
    const bool isColossus = place.type == MapRules::Boss;
    std::vector<std::string> names{NamesOf(world, players)};
    Announce(world, alliance, isColossus ? NoticeId::ColossusHasFallen : NoticeId::SwarmIsBroken, names);
    Cheer(world, players, players, "Chat.Hunted{}");
    std::erase_if(players, [&](int64_t uid) { return IsNeighbour(world, uid); });
    if (!players.empty()) names.push_back(NamesOf(world, players));
    Alliance(world, alliance)
        .Log(isColossus ? Alliance::Event::ColossusHasFallen : Alliance::Event::SwarmIsBroken, names);
});

static const Handler onGetAllianceBattle([](Player& player, const Msg::GetAllianceBattle&) {
    return ListWars(player, kEitherRole);
});

static const Handler onAllianceBattleAttack([](Player& player, const Msg::AllianceBattleAttack&) {
    return ListWars(player, kAttacking);
});

static const Handler onAllianceBattleDefence([](Player& player, const Msg::AllianceBattleDefence&) {
    return ListWars(player, kDefending);
});

static const Handler onAllianceBattleHistory([](Player& player, const Msg::AllianceBattleHistory&) {
    Msg::AllianceBattleList list;
    if (const auto* history = player.world.Peek<Msg::AllianceBattleList>(AllianceIdOf(player.world, player.uid)))
        for (const auto& war : history->battles) FitWarTo(player, *list.battles.emplace_back(Msg::Clone(*war)));
    return list;
});

}  // namespace server
