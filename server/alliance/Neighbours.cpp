#include "server/alliance/Neighbours.h"

#include "engine/Dice.h"
#include "gds/AIRandomName.h"
#include "gds/Army.h"
#include "gds/ServerConfig.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "rules/MilestoneUnlock.h"
#include "rules/TroopPrice.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/territory/Estate.h"
#include "server/city/City.h"
#include "server/city/Troops.h"
#include "server/events/activities/Activities.h"
#include "server/host/Phrases.h"
#include "server/player/Power.h"

namespace server {

namespace {

constexpr int kCount = 120, kMaxCount = 180;  // number of bots in a new world, and at most later
constexpr int kMinutesOfDay = 24 * 60;
constexpr int64_t kSteadyFrom = 90;  // age of the world in days from which on bots grow by a fixed amount a day
constexpr int kMaxKills = 250'000, kMaxStores = 400'000, kStrongestHunt = 14;
constexpr int kShieldedEach = 8;
constexpr int kFirstFace = 201, kFaces = 24, kNextFace = 5;  // portraits; kNextFace is the step from one to the next

struct Settlement {
    bool isThere = false;
    int64_t lastDay = 0;  // the last day on which the bots have grown, in days since 1970
    BOUND_RECORD(Settlement)
};
BIND(Settlement, isThere, lastDay)

struct Neighbour {
    int32_t wakesUp = 0;  // minute of the day at which the bot comes online
    // The bot's power from its buildings, its research and its heroes.
    int64_t buildings = 0, research = 0, heroes = 0;
    BOUND_RECORD(Neighbour)
};
BIND(Neighbour, wakesUp, buildings, research, heroes)

// The bot that greets and helps a player before all other bots do, stored by the player's uid.
struct Companion {
    int64_t uid = 0;  // the bot's uid; 0 means none
    BOUND_RECORD(Companion)
};
BIND(Companion, uid)

PowerSource Beside(PowerSource::Part part, int64_t Neighbour::*his) {
    return {part, [his](Player& player) {
                const auto* neighbour = player.world.Peek<Neighbour>(player.uid);
                return neighbour ? neighbour->*his : 0;
            }};
}
const PowerSource ofTheirBuildings = Beside(&Msg::PlayerTgS2C::BuildingPower, &Neighbour::buildings);
const PowerSource ofTheirResearch = Beside(&Msg::PlayerTgS2C::TechPower, &Neighbour::research);
const PowerSource ofTheirHeroes = Beside(&Msg::PlayerTgS2C::HeroPower, &Neighbour::heroes);

std::vector<std::string> Names(int type) {
    std::vector<std::string> names;
    for (const auto& [id, row] : AIRandomNameManager::Instance()->GetAllDataDict())
        if (row->GetType() == type) names.push_back(row->GetName());
    return names;
}

// Returns a bot's strength as a share of the strongest bot's, by its index in the list of bots: 1 for the first, nearly
// 0 for the last of a new world. Those who settle later have about an average strength. Each bot and each alliance has
// better and worse times, which become longer as the world grows older. So alliances overtake each other, and bots
// overtake players. No bot becomes weaker, because all grow faster than their luck falls: once they grow by a fixed
// amount a day, their luck also changes at half the speed.
double StrengthOf(int place, double days) {
    constexpr double kOfAlliance = 0.22, kOfBot = 0.08, kFirstTurn = 20;
    constexpr double kCalm = 7, kSettled = 21;  // days after which luck begins to count, and counts fully
    static const size_t alliances = Names(3).size();
    const double early = std::min(days, static_cast<double>(kSteadyFrom));
    const double late = std::log((kFirstTurn + days) / (kFirstTurn + early));
    const auto luck = [turns = std::log1p(early / kFirstTurn) + late / 2](double phase) {
        return std::sin(2 * std::numbers::pi * (turns + phase));
    };
    const double own = kOfBot * luck(place * 0.618);
    const double common = kOfAlliance * luck(static_cast<double>(place % alliances) * 0.375);
    const int strength = place < kCount ? place : (kCount + place % kCount) / 2;
    const double weight = std::clamp((days - kCalm) / (kSettled - kCalm), 0.0, 1.0);
    return std::pow(0.965, strength) * (1 + weight * (own + common));
}

// Returns a bot's language: Arabic if the player who is online when the bots are created plays in Arabic, otherwise
// English. In one of the alliances it is the other way round.
int32_t LanguageOf(World& world, size_t place) {
    static constexpr int32_t kEnglish = 1, kArabic = 2;
    const size_t alliances = Names(3).size();
    const bool isForeign = place % alliances == alliances / 2;
    const bool isArabic = !world.online.empty() && IsArabic(world.Get<Msg::PlayerInfo>(*world.online.begin()).Langue);
    return isArabic != isForeign ? kArabic : kEnglish;
}

// Returns the power of the strongest bot in a world that is `days` days old. It follows a player who plays a little
// each day: such a player is among the five strongest all year.
int64_t StrongestPower(int64_t days) {
    constexpr int64_t kFirst = 16'000, kFaster = 650;  // growth on the first day, and half of what each day adds to it
    const int64_t early = std::min(days, kSteadyFrom), late = days - early;
    return 30'000 + kFirst * early + kFaster * early * early + (kFirst + 2 * kFaster * kSteadyFrom) * late;
}

// Returns the level of the main ship, a city's central building, for a player with about this power.
int ShipAt(World& world, int64_t power) {
    const auto limit = ShipLimitByMilestones([&](int id) { return world.Has<Msg::MilestoneData>(id); });
    return std::clamp(static_cast<int>(std::cbrt(power / 50)), 1, limit.limitLevel);
}

// Replaces the soldiers in a bot's city, so that all its soldiers together have this power. The new ones are of the
// best kind that its barracks could train: a march has room for a limited number, and should still be strong.
void Train(Player& neighbour, int ship, int64_t power) {
    constexpr int kBarracksBehind = 2;  // levels by which the barracks are lower than the main ship
    constexpr int64_t kSample = 100;
    const auto knows = [ship](int kind) {
        const auto row = ArmyManager::Instance()->GetDataByID(kind);
        return row && row->GetBuildLevel() <= ship - kBarracksBehind;
    };
    int kind = ServerConfigManager::Instance()->GetInitialArms()[0];
    while (knows(kind + 1)) ++kind;
    auto& soldiers = neighbour.Get<Msg::SoldierList>();
    soldiers.soldiers.clear();
    const int64_t missing = power - TroopPower(soldiers.marchSoldiers) - TroopPower(soldiers.WoundedSoldiers);
    const int64_t count = missing * kSample / TroopPower({{kind, kSample}});
    if (count > 0) AddTroops(neighbour, kind, static_cast<int>(count));
}

// Returns the portrait of the bot with this index: a robot, which no player can choose. So everybody sees who is a
// person. The bots of an alliance have indices that are `alliances` apart; their portraits are all different.
int32_t FaceOf(int place) {
    static const int alliances = static_cast<int>(Names(3).size());
    return kFirstFace + (place / alliances * kNextFace + place % alliances * 3) % kFaces;
}

// Sets a bot's portrait, level, buildings, soldiers and resources to what fits its index in the list of bots and the
// age of the world. This also replaces what other players have plundered or killed.
void GrowUp(Player neighbour, int place) {
    const int64_t days = (neighbour.Now() - WorldBirth(neighbour.world)) / kDay;
    const double strength = StrengthOf(place, static_cast<double>(days));
    const double growth = 1 + static_cast<double>(days) / 30;
    const auto power = static_cast<int64_t>(StrongestPower(days) * strength);
    const int ship = ShipAt(neighbour.world, power);
    auto& info = neighbour.Get<Msg::PlayerInfo>();
    info.HeadId = FaceOf(place);
    info.level = 1 + ship * 3 / 2;
    info.monsterLv = 1 + static_cast<int>(kStrongestHunt * std::min(strength * growth, 2.0));
    auto& statistics = neighbour.Get<Msg::PlayerTgS2C>();
    statistics.TgKillSoldier = static_cast<int64_t>(kMaxKills * strength * strength * growth);
    statistics.TgBattleWin = static_cast<int32_t>(statistics.TgKillSoldier / 700);
    statistics.TgBattleFail = statistics.TgBattleWin / 3;
    for (const auto& building : neighbour.Get<Msg::BuildingList>().buildings)
        for (const int type : {BuildType::Bridge, BuildType::Monastery})
            if (BuildingRules::TypeOf(building->buildLevelId) == type)
                building->buildLevelId = BuildingRules::LevelId(type, ship);
    City(neighbour).SetLevelId(1, 100 + ship);
    // Splits the bot's power into buildings, research, heroes and soldiers, in about the proportions of a player's
    // city. The soldiers' part is so small that, in the first weeks, one march of an equally strong player has about
    // the power of all the bot's soldiers.
    auto& parts = neighbour.Get<Neighbour>();
    parts.buildings = power * 25 / 100;
    parts.research = power * 5 / 100;
    parts.heroes = power * 25 / 100;
    Train(neighbour, ship, power * 45 / 100);
    const auto stores = static_cast<int64_t>(kMaxStores * strength * growth);
    auto& held = City(neighbour).Resources().resources;
    held.resize(5);
    for (const auto& [type, wanted] : {std::pair(1, stores), {2, stores}, {3, stores / 10}})
        held[type] = std::max(held[type], wanted);
}

// Lets one bot grow stronger. Each bot has a timer of its own, so that no request waits until all bots have grown. If
// the server was off for several days, the bot grows only once, but by as much as in all these days.
const Timer neighbourGrows("NeighbourGrows", [](Player& neighbour, int64_t place) {
    GrowUp(neighbour, static_cast<int>(place));
});

void Settle(Player neighbour, const std::string& name, int place) {
    neighbour.Get<Neighbour>().wakesUp = static_cast<int32_t>(neighbour.uid * 377 % kMinutesOfDay);
    neighbour.Get<Msg::PlayerInfo>().name = name;
    neighbour.Get<Msg::PlayerBaseInfo>().name = name;
    // Each bot begins with the beginners' shield, as all players do. Most bots lose it here, as if they had played for
    // some time.
    if (place % kShieldedEach != 0) neighbour.Get<Msg::BuffList>().buffList.clear();
    GrowUp(neighbour, place);
}

// Replaces the entries about the founding in the alliance's log with news of the last days, as if the founding were
// long ago. They are so old that no bot speaks of them.
void WritePast(const Alliance& alliance) {
    using enum Alliance::Event;
    World& world = alliance.Where();
    const std::vector<int64_t>& members = alliance.Read().members;
    const auto name = [&](size_t place) { return NameOf(world, members[place % members.size()]); };
    world.Delete<Msg::AllianceLogsResult>(alliance.Id());
    const auto write = [&](int hoursAgo, Alliance::Event event, std::vector<std::string> words) {
        alliance.Log(event, std::move(words));
        world.Get<Msg::AllianceLogsResult>(alliance.Id()).infos.back()->time -= hoursAgo * 3600;
    };
    write(95, Placed, {name(0)});
    write(70, Researched, {name(4)});
    write(47, SwarmIsBroken, {name(1) + ", " + name(5)});
    write(29, Researched, {name(2)});
    write(21, ColossusHasFallen, {name(3) + ", " + name(0) + ", " + name(6)});
}

// Founds the bots' alliances, led by the strongest bots. The first alliance is the largest, and some bots stay without
// one.
void FoundAlliances(World& world, const std::vector<int64_t>& neighbours) {
    static constexpr int positions[] = {4, 3, 3, 2, 2, 2, 1, 1, 1, 1};
    static constexpr size_t kLargest = 15;
    static constexpr int kNotices = 5;
    const auto names = Names(3);
    std::vector<int64_t> founded;
    for (size_t number = 0; number < names.size(); ++number) {
        const int32_t language = world.Get<Msg::PlayerInfo>(neighbours[number]).Langue;
        AllianceRecord record{
            .name = names[number],
            .tag = names[number].substr(0, 3),
            .flag = fmt::format("{}_{}_{}_{}", 101 + number, number % 8 + 1, number % 8 + 1, 101 + number * 3 % 7),
            .notice = PhraseFor(fmt::format("Alliance.Notice{}", number % kNotices + 1), IsArabic(language)),
            .language = language,
            .isOpen = number % 3 != 2};
        for (char& letter : record.tag) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
        Alliance alliance = Alliance::Found(world, record, neighbours[number]);
        for (size_t place = 1; place < kLargest - number; ++place)
            alliance.Admit(neighbours[number + place * names.size()],
                           place < std::size(positions) ? positions[place] : 0);
        WritePast(alliance);
        founded.push_back(alliance.Id());
    }
    SettleLands(world, founded);
}

}  // namespace

bool IsNeighbour(World& world, int64_t uid) { return world.Has<Neighbour>(uid); }

int64_t AnyNeighbour(World& world, const std::vector<int64_t>& among) {
    std::vector<int64_t> found, awake;
    for (const int64_t uid : among)
        if (IsNeighbour(world, uid)) (LastSeen(world, uid) == world.Now() ? awake : found).push_back(uid);
    if (!awake.empty()) return Dice::PickFrom(awake);
    return found.empty() ? 0 : Dice::PickFrom(found);
}

int CharacterOf(World& world, int64_t uid) {
    // Turns the steps of FaceOf back into places: kNextFace * kNextFace is 1, counted in portraits.
    const int face = world.Read<Msg::PlayerInfo>(uid).HeadId - kFirstFace;
    return std::max(face, 0) * kNextFace % kFaces % kCharacters;
}

void WakeUp(World& world, int64_t uid) {
    if (IsNeighbour(world, uid) && LastSeen(world, uid) != world.Now())
        world.Get<Neighbour>(uid).wakesUp = static_cast<int32_t>(world.Now() / 60 % kMinutesOfDay);
}

int64_t CompanionOf(Player& player, const std::vector<int64_t>& among) {
    if (const int64_t known = player.Read<Companion>().uid; std::ranges::count(among, known) > 0) return known;
    const int64_t found = AnyNeighbour(player.world, among);
    if (found != 0) player.Get<Companion>().uid = found;
    return found;
}

void PutCompanionFirst(World& world, int64_t player, std::vector<int64_t>& uids) {
    const int64_t companion = world.Read<Companion>(player).uid;
    std::ranges::stable_partition(uids, [companion](int64_t uid) { return uid == companion; });
}

bool IsCompanion(World& world, int64_t uid) {
    return std::ranges::any_of(world.Ids<Companion>(),
                               [&](int64_t player) { return world.Read<Companion>(player).uid == uid; });
}

// Returns when the player was last in the game. A bot plays for some hours after waking up.
int64_t LastSeen(World& world, int64_t uid) {
    if (!IsNeighbour(world, uid)) {
        const auto* membership = world.Peek<Membership>(uid);
        return membership ? membership->lastSeen : 0;
    }
    static constexpr int64_t kPlays = 5 * 60;
    const auto* neighbour = world.Peek<Neighbour>(uid);
    const int64_t minute = world.Now() / 60, wakesUp = neighbour ? neighbour->wakesUp : 0;
    const int64_t awake = (minute - wakesUp % kMinutesOfDay + kMinutesOfDay) % kMinutesOfDay;
    return awake < kPlays ? world.Now() : world.Now() - (awake - kPlays) * 60;
}

bool IsDeserted(World& world) {
    static constexpr int64_t kPatience = 3 * kDay;
    return world.online.empty() && std::ranges::none_of(world.Ids<Msg::PlayerInfo>(), [&](int64_t uid) {
               return !IsNeighbour(world, uid) && LastSeen(world, uid) + kPatience > world.Now();
           });
}

// Returns the name of the bot with this index in the list of bots. No two have the same.
static std::string NameAt(int place) {
    const auto first = Names(1), last = Names(2);
    const size_t row = place / first.size(), column = place % first.size();
    return first[column] + last[(row + column) % last.size()];
}

// Creates the bot with this index in the list of bots, and returns its uid.
static int64_t AddNeighbour(World& world, int place) {
    const int64_t uid = world.NewId();
    Settle({world, uid}, NameAt(place), place);
    world.Get<Msg::PlayerInfo>(uid).Langue = LanguageOf(world, place);
    return uid;
}

void SettleAnother(World& world) {
    const auto count = static_cast<int>(world.Ids<Neighbour>().size());
    const auto isTaken = [&, name = NameAt(count)](int64_t uid) { return NameOf(world, uid) == name; };
    if (count < kMaxCount && std::ranges::none_of(world.Ids<Msg::PlayerInfo>(), isTaken)) AddNeighbour(world, count);
}

static void Settle(World& world) {
    auto& settlement = world.Get<Settlement>(0);
    const int64_t today = world.Now() / kDay;
    if (std::exchange(settlement.lastDay, today) == today) return;
    if (std::exchange(settlement.isThere, true)) {
        for (int place = 0; const int64_t uid : world.Ids<Neighbour>()) {
            Player neighbour(world, uid);
            neighbourGrows.Start(neighbour, place++, static_cast<int64_t>(Clock::UnixTime()));
        }
        return;
    }
    std::vector<int64_t> neighbours;
    for (int place = 0; place < kCount; ++place) neighbours.push_back(AddNeighbour(world, place));
    FoundAlliances(world, neighbours);
}

void SettleNeighbours(World& world) {
    world.Attempt(0, [&] { Settle(world); });
}

}  // namespace server
