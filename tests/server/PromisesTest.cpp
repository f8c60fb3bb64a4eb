/*
 * Compares what the tables promise with what the server does. For most tables, a test turns each
 * row into a Promise, and Expect measures the player without and with it, each time in a change
 * that is taken back. Measure collects the results under names, and PromisedBy translates an
 * effect into the names that have to move, so both must spell them alike. The last two tests let
 * armies fight instead and hold the results against the stated strengths.
 */
#include "gds/Army.h"
#include "gds/BuffState.h"
#include "gds/CastleDefense.h"
#include "gds/CastleOfficial.h"
#include "gds/Effect.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroCombo.h"
#include "gds/HeroNew.h"
#include "gds/HeroOfficial.h"
#include "gds/LeagueBuilding.h"
#include "gds/LeagueTech.h"
#include "gds/LibiaryTech.h"
#include "gds/Monster.h"
#include "gds/PlayerActiveSkill.h"
#include "gds/PlayerTech.h"
#include "gds/TitanEffect.h"
#include "gds/TitanLevelUp.h"
#include "gds/UnactiveSkill.h"
#include "gds/Vip.h"
#include "rules/BuffId.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "rules/HeroValues.h"
#include "rules/JobType.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/alliance/territory/Estate.h"
#include "server/events/Tasks.h"
#include "server/hero/Exploration.h"
#include "server/hero/Heroes.h"
#include "server/hero/Titan.h"
#include "server/world/fights/Battle.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/Rally.h"
#include "tests/world/server/RealmTest.h"

namespace {

using Effects = std::vector<std::vector<int32_t>>;
using Yield = std::map<std::string, double>;  // values of a player's city, troops and heroes; higher is better

constexpr std::array kTroops{"lancers", "sages", "marksmen", "walkers", "drones"};  // by their types, from 1
constexpr std::array kGoods{"energy", "metal", "velium", "aether"};                 // as effects count them
// A building that is grown has to be above the usual level, also in the case of the ship, since
// the test of the buildings measures the step between the two.
constexpr int kShip = 16, kUsual = 14, kGrown = 19;                                 // levels of buildings
// These are ids of four different things: a building type, a technology, a block in the city and a
// hero.
constexpr int kFirstBarracks = 12, kStudy = 102, kHospitalToGrow = 35, kHero = 20001;

// Fills each name into the pattern: "attack of {}" with kTroops gives five values. The pattern is
// known only at run time, which is why it needs fmt::runtime.
template <class Names>
std::vector<std::string> Each(const char* pattern, const Names& names) {
    std::vector<std::string> all;
    for (const auto& name : names) all.push_back(fmt::format(fmt::runtime(pattern), name));
    return all;
}

// Returns the values that an effect's name promises to change. All of them have to change.
std::vector<std::string> PromisedBy(int effect) {
    using enum EffectId::Id;
    // Related effects have consecutive ids, so the distance from the first one is the index of the
    // name. EnergyBaseVal + 1 gives kGoods[1], thus "metal mined".
    const auto within = [effect](int first, int count) { return effect >= first && effect < first + count; };
    if (within(EnergyBaseVal, 4)) return {fmt::format("{} mined", kGoods[effect - EnergyBaseVal])};
    if (within(EnergyLimit, 4)) return {fmt::format("{} safe from raiders", kGoods[effect - EnergyLimit])};
    if (within(EnergyEffect, 4)) return {fmt::format("{} mined", kGoods[effect - EnergyEffect])};
    if (within(EnergyCollect, 4)) return {fmt::format("{} gathered", kGoods[effect - EnergyCollect])};
    // These ids are counted from the building type of the barracks. The first barracks has type
    // 12, so TrainLimitOfBarracks + 13 belongs to the sages.
    if (within(TrainLimitOfBarracks + kFirstBarracks, 5))
        return {fmt::format("{} in a batch", kTroops[effect - TrainLimitOfBarracks - kFirstBarracks])};
    if (within(AttackOfKind + 1, 5)) return {fmt::format("attack of {}", kTroops[effect - AttackOfKind - 1])};
    if (within(HeroAttribute, 4)) return {"power of a hero"};
    switch (effect) {
        case ResourceCapacity: return {"stores of a mine"};
        case DepotAddition: return Each("{} safe from raiders", kGoods);
        case AllProduction: return Each("{} mined", kGoods);
        // Has its own list, because crystals can be gathered but are not among kGoods.
        case AllCollect: return Each("{} gathered", std::array{"energy", "metal", "velium", "aether", "crystals"});
        case ConsumeEnergy: return {"energy that troops leave"};
        case TrainTroopAddition: return Each("pace of training {}", kTroops);
        case TrainTroopLimit: return Each("{} in a batch", kTroops);
        case TreatmentAddition: return {"pace of healing"};
        case InjuredLimitAddition: return {"beds"};
        case MarchSoldierScore:
        case MarchSoldierScoreAdd: return {"soldiers in a march"};
        case RallySoldierScore: return {"soldiers in a rally"};
        case MaxRallyPlayerCount: return {"players in a rally"};
        case DefenceSoldierScore: return {"soldiers in the garrison"};
        case CityWallAddition: return Each("defence of {} at home", kTroops);
        case AllianceHelpNumAddition: return {"allies who help"};
        case AlliaceHelpTimeAddition: return {"time that an ally saves"};
        case CarryAddition: return {"load"};
        case MaxTransportResournce: return {"goods in a transport"};
        case TransportAddition: return {"goods that arrive"};
        case MarchTimeAddition: return {"pace of attacks", "pace of reinforcements", "pace of hunts"};
        case YuanTimeAddition: return {"pace of reinforcements"};
        case MarchQueue: return {"marches at once"};
        case BuildTimeAddition: return {"pace of building"};
        case CutTechTime: return {"pace of research"};
        case BattleProtect: return {"safety from attacks"};
        case ScoutProtect: return {"safety from scouts"};
        case HiddenStores: return Each("{} safe from raiders", kGoods);
        case Interference: return {"time until attackers come"};
        case BuildFreeSpeedUpAddition: return {"free time"};
        case HeroExploreTaskNumEffect: return {"expeditions at once"};
        case HeroExploreTimeEffect: return {"pace of expeditions"};
        case AttackOfAll: return Each("attack of {}", kTroops);
        case DefenceOfAll: return Each("defence of {}", kTroops);
        case HealthOfAll: return Each("health of {}", kTroops);
        case TITANENERGYEFFECT: return {"energy of the titan"};
        // An empty result makes Expect fail, so a new effect in a table cannot pass unnoticed. It
        // needs a case here or an entry in IsElsewhere.
        default: return {};
    }
}

// In missions, in what may be bought in a day, on the land of alliances, and in the number of buildings at once. Their
// own tests have them.
bool IsElsewhere(int effect) {
    // An effect known here only by its number. It gets the type of the others, as std::array can
    // deduce its element type only if all elements agree.
    constexpr EffectId::Id kCrews{3002};
    return std::ranges::count(std::array{EffectId::TitanPveAttack, EffectId::TitanPveHp, EffectId::StaminaPurchases,
                                         EffectId::LimitBuyCount, EffectId::BeaconLimit, EffectId::LAN_Key, kCrews},
                              effect) > 0;
}

struct Team {
    std::vector<int32_t> heroes;
    bool hasTitan = false;
};
using Change = std::function<void(Player& player)>;

// A row that promises these effects, and what it takes that it applies to a player.
struct Promise {
    // Names the row in the messages of failures.
    std::string by;
    // Each entry starts with the id of an effect and its value. The value's sign tells the
    // direction of the change.
    Effects effects;
    // `before` prepares both measurements, while `keep` runs only ahead of the second. What they
    // have in common therefore cancels out.
    Change keep, before = [](Player&) {};
    Team team = {}, teamBefore = {};  // the team that marches
};

// Holds each row of the tables that promises a bonus against what the server then does.
class PromisesTest : public RealmTest {
protected:
    // Sets up a player whose values can all still move: no shield, no VIP level, a city of medium
    // height, many heroes and enough soldiers. This state is the starting point of each
    // measurement.
    void SetUp() override {
        RealmTest::SetUp();
        ally_ = Ally(100);
        stranger_ = Stranger(1000);
        With([this](Player& player) {
            server::QuietenNeighbours(player.world);
            // Under a shield, attacks would be refused from the start. A promise of safety could
            // then change nothing, and the values that need an attacker would be missing.
            server::DropShield(player);
            BuildCity(player);
            player.Get<Msg::PlayerInfo>().level = 60;
            player.Get<Msg::VipInfo>().vipLv = 0;
            for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict())
                if (row->GetIsPlayer()) server::Heroes(player).JoinOrAddShards(id);
            // The ally, the stranger and the husk are put about 200 tiles away. On such a long
            // way, even a small bonus makes a visible difference in time.
            const MapTile home = server::HomeOf(player.world, player.uid);
            for (const int64_t other : {ally_, stranger_}) {
                Player mover(player.world, other);
                server::MoveCity(mover, server::Atlas(player.world).FreeNear({home.x + 200, home.y + 30}, 2));
            }
            husk_ = server::Atlas(player.world)
                        .CallUp(Wilds().Make(Wilds::Monster, 1).value(), {home.x + 200, home.y})
                        .tile;
            // The deposits are stored in the order of their kinds. LookAtMarches names them by
            // index and relies on this order.
            for (int kind = Wilds::Metal; kind <= Wilds::Crystals; ++kind)
                deposits_.push_back(server::Atlas(player.world).CallUp(Wilds().Make(kind, 1).value(), home));
            // With 20,000 of each type, a march fails because of its size limit and not for lack
            // of soldiers.
            for (int type = 1; type <= std::ssize(kTroops); ++type) server::AddTroops(player, KindOf(type), 20'000);
        });
        // Comes last, since the trials need the husk and the troops. They send real marches, so
        // they are taken back, but the number found stays because it belongs to the test and not
        // to the world.
        TakeBack([this](Player& player) { mostInMarch_ = Largest([&](int count) { return Goes(player, count); }); });
    }

    // The first rank of a type: 10101 for lancers up to 10501 for drones. Adding a rank minus 1
    // gives the higher ranks.
    static int KindOf(int type) { return 10001 + type * 100; }

    // Builds one building of each kind, each on a plot of its own where there is a choice.
    static void BuildCity(Player& player) {
        // Types whose first possible plot is below 20 stand on that plot. The others get the next
        // number of their area, from 20 in the city or from 101 outside, so that two types never
        // share a counter's number.
        int inTheCity = 20, outside = 101;
        auto& unlocked = player.Get<Msg::BuildingTypeUnlockList>().BuildTypes;
        unlocked.clear();
        server::City city(player);
        for (const auto& [id, type] : BuildingTypeManager::Instance()->GetAllDataDict()) {
            unlocked.push_back(id);
            const int first = type->GetBuildPos().front();
            const int block = first < 20 ? first : first < 100 ? inTheCity++ : outside++;
            city.Open(city.BlocksOf(id, block));
            // The level is capped at the highest one that the type has. A type 12 that reaches
            // level 14 gets the id 1214.
            city.SetLevelId(block, id * 100 + std::min(id == BuildType::Ship ? kShip : kUsual, type->GetMaxLevel()));
        }
        // A second hospital of a lower level, which LookAtWork can upgrade while the other one
        // keeps working.
        city.Open({kHospitalToGrow});
        city.SetLevelId(kHospitalToGrow, BuildType::Hospital * 100 + 8);
    }

    // Nothing of it stays.
    void TakeBack(const Change& change) {
        // An exception that leaves the change makes the server drop all of it. The type is local,
        // so no real failure is mistaken for it; other exceptions pass on to the test.
        struct Enough {};
        try {
            server->Change(uid, [&](Player& player) {
                change(player);
                throw Enough();
            });
        } catch (const Enough&) {
        }
    }

    // Calls the handler of a request directly, with the request as bytes as a client would send
    // it. This keeps the request inside the running change, so that TakeBack undoes it, too.
    template <class Answer = Msg::Result, class Request>
    static Answer Call(Player& player, std::string_view route, const Request& request) {
        return *Msg::ParseFrom<Answer>(server::Handler::Find(route)->answer(player, Msg::ToBytes(request)));
    }
    // Only a refusal by the server counts. Other exceptions go through, and an attempt that
    // succeeds leaves its effects for the caller to clear away.
    static bool IsRefused(const std::function<void()>& attempt) {
        try {
            attempt();
            return false;
        } catch (const server::Refusal&) {
            return true;
        }
    }
    // Finds the highest possible count by halving steps from 65536 down to 1, and 0 if not even 1
    // is possible. For a limit of 5, the steps above 4 fail, 4 is taken, 6 fails and 5 is taken.
    // This needs a plain limit: whatever is possible for a count has to be possible for smaller
    // ones.
    static int Largest(const std::function<bool(int)>& isPossible) {
        int most = 0;
        for (int step = 1 << 16; step > 0; step /= 2)
            if (isPossible(most + step)) most += step;
        return most;
    }

    // ---- Measuring the player's values

    Yield Measure(Player& player, const Team& team) {
        Yield yield;
        // Makes the player so rich that no order below is refused because of its costs.
        player.Get<Msg::ResourceInfo>().resources.assign(5, int64_t{1} << 40);
        player.Get<Msg::ResourceInfo>().money = 1 << 30;
        LookAtTroops(player, team, yield);
        LookAtStrangers(player, yield);  // before the player attacks them and gives up the shield
        LookAtMarches(player, team, yield);
        LookAtWork(player, yield);
        LookAtMines(player, yield);
        return yield;
    }

    // Reads the strength of the soldiers on a hunt and at home, along with values that need no
    // order. Values where less is better are stored as negative numbers, here and in the other
    // methods, so that a gain is always an increase.
    static void LookAtTroops(Player& player, const Team& team, Yield& yield) {
        server::Troops all;
        for (int type = 1; type <= std::ssize(kTroops); ++type) all.Set(KindOf(type), 100);
        const int hunt = MarchRules::ShowTypeOf(MarchType::Battle, MapRules::Monster, 1, false);
        const auto out = server::Army::Raise(player, all, team.heroes, team.hasTitan, hunt);
        const auto look = [&](const server::Army& army, const char* where) {
            // A fight of no rounds against nobody. It works out the values of each fighter, and
            // none falls before they are read.
            const server::Fight fight({army}, {}, {.rounds = 0});
            for (const auto& fighter : fight.attackers[0].fighters) {
                // Heroes and the titan can be fighters, too, and their unit types are no index
                // into kTroops.
                if (fighter.role != server::Fighter::Soldiers) continue;
                const char* name = kTroops[fighter.unitType - 1];
                yield[fmt::format("attack of {}{}", name, where)] = fighter.attack;
                yield[fmt::format("defence of {}{}", name, where)] = fighter.defence;
                yield[fmt::format("health of {}{}", name, where)] = fighter.health;
            }
        };
        look(out, "");
        look(server::Army::AtHome(player), " at home");
        yield["load"] = static_cast<double>(out.Load());
        server::RefreshTasks(player);
        yield["energy that troops leave"] = -player.Get<Msg::ResourceInfo>().consumeSpeed;
        yield["power of a hero"] = HeroValues::CombatValueOf(server::Heroes(player).Get(kHero));
        const auto titan = server::Titan(player).Effects();
        const int32_t* energy = titan.Find(EffectId::TITANENERGYEFFECT);
        // A titan without this effect has no entry, which counts as 0.
        yield["energy of the titan"] = energy ? *energy : 0;
    }

    // Sends a march by way of the same dispatch that an order uses, so its limits apply. The
    // result refers to the march in the world and has to be read before BringAllHome.
    server::March& Go(Player& player, MarchType type, MapTile to, const Team& team = {}, int count = 10) {
        auto order = MapSetup::Order(type, to, count);
        order.soldiers->heroId = team.heroes;
        order.titanType = team.hasTitan;
        return server::Dispatch(player, order);
    }
    // Brings the march home after each trial. Otherwise the marches of a search by Largest would
    // add up and soon be refused for their number.
    bool Goes(Player& player, int count, const Team& team = {}) {
        const bool goes = !IsRefused([&] { Go(player, MarchType::Battle, husk_, team, count); });
        server::BringAllHome(player);
        return goes;
    }
    void LookAtMarches(Player& player, const Team& team, Yield& yield) {
        server::World& world = player.world;
        const MapTile ally = server::HomeOf(world, ally_), stranger = server::HomeOf(world, stranger_);
        // Filled up here and, for the titan, after each march, so that tiredness does not refuse
        // the next one.
        player.Get<Msg::TitanInfo>().energy = 1000;
        player.Get<Msg::StrengthData>().actionPower = 1000;
        for (const auto& [name, type, to] : {std::tuple("hunts", MarchType::Battle, husk_),
                                             {"attacks", MarchType::Battle, stranger},
                                             {"reinforcements", MarchType::YuanSolider, ally}}) {
            const auto& march = Go(player, type, to, team);
            // The time of the way, negated: a faster march has a shorter way.
            yield[fmt::format("pace of {}", name)] = -march.way;
            const auto room = server::RoomInRally(world, march);
            // Written anew in each round under the same names, so the values of the last march
            // remain.
            yield["soldiers in a rally"] = room.soldiers;
            yield["players in a rally"] = room.marches;
            server::BringAllHome(player);
            player.Get<Msg::TitanInfo>().energy = 1000;
        }
        // One soldier more than the march could take in SetUp. The value is 0 without a bonus and
        // becomes 1 as soon as the limit rises at all, which spares a search in each measurement.
        yield["soldiers in a march"] = Goes(player, mostInMarch_ + 1, team);
        // Sends marches without bringing them home until one is refused. The bound of 9 ends the
        // loop if nothing else does.
        while (yield["marches at once"] < 9 && !IsRefused([&] { Go(player, MarchType::Battle, stranger); }))
            ++yield["marches at once"];
        server::BringAllHome(player);

        const auto transport = [&](int metal) -> server::March& {
            return server::Dispatch(player, MapSetup::Order(MarchType::Transport, ally, 0, {0, metal, 0, 0, 0}));
        };
        const auto& goods = transport(100'000);
        // Index 1 is metal, as in the order above. What is read is the amount that arrives from
        // 100,000 sent.
        yield["goods that arrive"] = static_cast<double>(goods.Kind().Delivers(player, goods).at(1));
        // Either 0 or 1: whether a transport takes 500,000 at once. The promise holds if this
        // becomes possible only with the bonus.
        yield["goods in a transport"] = !IsRefused([&] { transport(500'000); });
        server::BringAllHome(player);

        // Follows the order of deposits_, which begins with metal, whereas kGoods begins with
        // energy.
        static constexpr std::array kKinds{"metal", "energy", "velium", "aether", "crystals"};
        for (size_t i = 0; i < kKinds.size(); ++i) {
            Msg::S2CWorldGetDetail detail;
            server::NodeKind::Of(deposits_[i]).Detail(player, deposits_[i], detail);
            yield[fmt::format("{} gathered", kKinds[i])] = detail.collectSpeed;
        }
    }

    void LookAtWork(Player& player, Yield& yield) {
        for (int type = 0; type < std::ssize(kTroops); ++type) {
            const int block = server::City(player).BlockOf(kFirstBarracks + type);
            int seconds = 0;
            // Tells whether the barracks accepts this count and keeps the time of the last
            // accepted order in `seconds`. The list of jobs is emptied each time, since a running
            // job would block the next trial.
            const auto trains = [&](int count) {
                const Msg::TrainTroops order{.blockId = block, .troopId = KindOf(type + 1), .count = count};
                const bool isRefused = IsRefused(
                    [&] { seconds = Call<Msg::TrainTroopsResult>(player, RouteName::TrainTroops, order).time; });
                player.Get<Msg::TrainingTroopList>().jobList.clear();
                return !isRefused;
            };
            yield[fmt::format("{} in a batch", kTroops[type])] = Largest(trains);
            // The search above ends with some other count, so the time is taken once more for
            // exactly 100. Without this, a larger batch would look like a slower pace.
            trains(100);
            yield[fmt::format("pace of training {}", kTroops[type])] = -seconds;
        }

        // There have to be wounded before any can be healed. Their number is fixed, so the times
        // of both measurements are comparable.
        player.Get<Msg::SoldierList>().WoundedSoldiers.Set(kLancers, 5000);
        Call(player, RouteName::InjuredSoldiers, Msg::InjuredSoldiers{.soldiers = {{kLancers, 5000}}});
        yield["pace of healing"] = -player.Get<Msg::InjuredSoldierInfo>().NeedTime;

        auto& study = player.Get<Msg::TechnologyInfo>();
        // A copy, while `study` refers to the record. It is put back below, so that neither the
        // level set here nor the running research affects what follows.
        const Msg::TechnologyInfo known = study;
        study.TechnologyLvls.Set(kStudy, 9);
        Call(player, RouteName::Research, Msg::Research{.techId = kStudy});
        // Start minus end, which is the duration as a negative number.
        yield["pace of research"] = study.studyStartSec - study.StudyEndSec;
        study = known;

        Call(player, RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kHospitalToGrow});
        // Looks the job up anew at each call, because the help of the ally shortens it in between.
        const auto needed = [&] { return player.Get<Msg::UpgradeBuildingList>().jobList.at(0)->needTime; };
        yield["pace of building"] = -needed();
        yield["free time"] = server::City(player).FreeTime();
        // The order of these steps matters: the upgrade has to run before help can be asked for,
        // and the help has to be asked for before the ally can give it.
        Call(player, RouteName::AddAllianceHelp,
             Msg::AddAllianceHelp{.blockId = kHospitalToGrow, .type = JobType::Upgrading_Build});
        const auto helps =
            Call<Msg::AllianceHelpListResult>(player, RouteName::AllianceHelpList, Msg::AllianceHelpList{});
        yield["allies who help"] = helps.helps.at(0)->totalCount;
        const int before = needed();
        Player ally(player.world, ally_);
        Call(ally, RouteName::AllianceHelpAll, Msg::AllianceHelpAll{});
        // The time before minus the time after the help of one ally.
        yield["time that an ally saves"] = before - needed();

        server::OpenExplorations(player);
        auto& tasks = player.Get<Msg::ArchaeologysTaskList>().Tasks;
        yield["expeditions at once"] = static_cast<double>(tasks.size());
        // Without a task no expedition can start, and the pace gets no value. A promise about it
        // would then fail in Expect for lack of a name.
        if (tasks.empty()) return;
        tasks[0]->TaskId = 1;  // a task that any player can do
        Call(player, RouteName::StartArchaeologys, Msg::StartArchaeologys{.TaskId = 1, .Heros = {kHero}});
        // The time left, negated, as with the other paces.
        yield["pace of expeditions"] = static_cast<double>(player.Now()) - tasks[0]->EndTime;
    }

    // Counts the wounded after a battle in which more soldiers fall than the hospital can take.
    static int CountWounded(Player& player, const server::MapNode& city, server::March& attack) {
        auto& army = player.Get<Msg::SoldierList>();
        // The battle changes the player's soldiers for good, so they are restored from this copy
        // after the wounded are counted.
        const Msg::SoldierList before = army;
        attack.soldiers = {{kLancers, 1'000'000}};
        // The attacker's own record has to have as many soldiers on the march as the march itself,
        // since they are set here without an order.
        Player(player.world, attack.owner).Get<Msg::SoldierList>().marchSoldiers.Set(kLancers, 1'000'000);
        server::Battle(player.world, city, {&attack}, {});
        int wounded = 0;
        for (const auto& [kind, count] : army.WoundedSoldiers) wounded += count;
        army = before;
        return wounded;
    }

    // Looks at the player's city with the eyes of a stranger, who asks to attack, to scout and to
    // see the stores.
    void LookAtStrangers(Player& player, Yield& yield) const {
        server::World& world = player.world;
        Player stranger(world, stranger_);
        const auto city = server::Atlas(world).At(server::HomeOf(world, player.uid)).value();
        const auto& kind = server::NodeKind::Of(city);
        yield["soldiers in the garrison"] = kind.GarrisonOf(world, city).soldiers;
        // A refusal counts as 1 and a permission as 0, so a protection shows as a gain.
        yield["safety from attacks"] = IsRefused([&] { kind.CheckAttack(stranger, city, false); });
        yield["safety from scouts"] = IsRefused([&] { kind.CheckScouting(stranger, city); });
        // A protected city cannot be attacked, so the time and the beds are left out in that case.
        if (yield["safety from attacks"] == 0) {
            server::March& attack = MapSetup::Send(stranger, MarchType::Battle, city.tile, 10);
            yield["time until attackers come"] = attack.way;
            yield["beds"] = CountWounded(player, city, attack);
        }
        // The list gets its full length beforehand, so that there is a place for each kind of
        // cargo.
        Msg::SpyReport seen{.RobotRSS = std::vector<std::string>(server::March::kCargoKinds)};
        kind.Scouted(world, city, seen);
        static constexpr std::array kKinds{"metal", "energy", "velium", "aether"};
        // The report gives the goods as texts, with the four kinds from index 1 on. What a scout
        // sees is open to raiders, so the number is negated: the less is seen, the more is safe.
        for (size_t i = 0; i < kKinds.size(); ++i)
            yield[fmt::format("{} safe from raiders", kKinds[i])] = -std::stod(seen.RobotRSS[i + 1]);
    }

    // The last one, as it lets time pass.
    static void LookAtMines(Player& player, Yield& yield) {
        const double now = Clock::UnixTime();
        // One hour shows the pace of the mines. After 1000 hours they are full, so the count is
        // their capacity.
        for (const auto& [hours, what] : {std::pair(1, "mined"), {1000, "stored"}}) {
            auto& mines = player.Get<Msg::ResourceBuildingInfoList>().infos;
            server::City(player).ChangeEffects([] {});
            // Empties the mines and starts their time now, so that the count afterwards comes from
            // these hours alone.
            for (const auto& mine : mines) mine->count = 0, mine->updatetime = static_cast<int32_t>(now);
            Clock::SetManual(now + hours * 3600);
            // A change of nothing makes the city settle its mines up to the new time. Without it,
            // their counts would still be 0.
            server::City(player).ChangeEffects([] {});
            // The clock goes back for the second round and for the next measurement, which must
            // begin at the same time.
            Clock::SetManual(now);
            for (const auto& mine : mines) {
                const int type = server::City(player).RowOn(mine->blockid)->GetType();
                // The types of the mines are consecutive, in the same order as kGoods.
                yield[fmt::format("{} {}", kGoods[type - BuildType::Refined], what)] = static_cast<double>(mine->count);
            }
        }
        for (const char* good : kGoods) yield["stores of a mine"] += yield[fmt::format("{} stored", good)];
    }

    // ---- The promises that are checked

    void Expect(const Promise& promise) {
        // Both measurements start from the state that SetUp has left, because TakeBack undoes the
        // first. Only `keep` and the choice of the team may differ between them.
        Yield before, after;
        TakeBack([&](Player& player) {
            promise.before(player);
            // The steps before write directly to the records. The empty change lets the city take
            // them into account before anything is measured.
            server::City(player).ChangeEffects([] {});
            before = Measure(player, promise.teamBefore);
        });
        TakeBack([&](Player& player) {
            promise.before(player);
            promise.keep(player);
            server::City(player).ChangeEffects([] {});
            after = Measure(player, promise.team);
        });
        for (const auto& effect : promise.effects) {
            // Leaves out entries that have no value or promise 0, and those that IsElsewhere
            // names.
            if (effect.size() < 2 || effect[1] == 0 || IsElsewhere(effect[0])) continue;
            const auto things = PromisedBy(effect[0]);
            EXPECT_FALSE(things.empty()) << promise.by << ": it is unknown what the effect " << effect[0] << " does";
            for (const std::string& thing : things) {
                // Has to come before the subtraction, as operator[] would create a missing value
                // as 0 and make up a difference.
                ASSERT_TRUE(before.contains(thing) && after.contains(thing)) << thing;
                const double gain = after[thing] - before[thing];
                // The size of the gain does not matter, only its direction. A value of -10 is kept
                // if the measured value falls.
                EXPECT_GT(effect[1] > 0 ? gain : -gain, 0) << promise.by << " changes the effect " << effect[0]
                                                           << " by " << effect[1] << ", but not: " << thing;
            }
        }
    }

    int64_t ally_ = 0, stranger_ = 0;
    MapTile husk_;
    std::vector<server::MapNode> deposits_;
    // The size limit of a march without any bonus.
    int mostInMarch_ = 0;
};

TEST_F(PromisesTest, Buffs) {
    // From the id that a mission unlocks to the place of the campaign that follows it. Rows
    // without an unlock are left out.
    std::map<int, int> reached;  // how far the campaign has to be for those that last
    for (const auto& [id, mission] : ExpeditionMissionManager::Instance()->GetAllDataDict())
        if (mission->GetArchaeologyUnlock() > 0) reached[mission->GetArchaeologyUnlock()] = mission->GetNextChapter();
    for (const auto& [id, row] : BuffStateManager::Instance()->GetAllDataDict()) {
        Promise promise{"buff " + std::to_string(id), row->GetEffect(),
                        [id = id](Player& player) { server::StartBuff(player, id, 3600); }};
        if (id == BuffId::BeginnersPeace)  // which ends when the ship has grown
            promise.before = [](Player& player) {
                server::City city(player);
                city.SetLevelId(1, BuildType::Ship * 100 + 8);
                // One level lower than in the usual city, so that its upgrade leads to level 8 and
                // not past the smaller ship.
                city.SetLevelId(kHospitalToGrow, BuildType::Hospital * 100 + 7);
            };
        // Permanent buffs are not started but come with the campaign. The measurements are taken
        // one mission before the place that gives the buff and at that place, and this `keep`
        // replaces the one above.
        if (row->GetIsPermanentBuff()) {
            // The inner function holds the mission by value, because it runs in Expect after this
            // one has returned.
            const auto comeTo = [](int mission) {
                return [mission](Player& player) {
                    player.Get<Msg::ExpeditionList>().curExpeditionId = mission;
                    server::OpenExplorations(player);
                };
            };
            promise.before = comeTo(reached.at(id) - 1), promise.keep = comeTo(reached.at(id));
        }
        Expect(promise);
    }
}

TEST_F(PromisesTest, TechnologiesAndTalents) {
    for (const auto& [id, row] : LibiaryTechManager::Instance()->GetAllDataDict())
        Expect({"technology " + std::to_string(id),
                {{row->GetEffectId(), row->GetEffectValue().back()}},
                [id = id, top = row->GetMaxLevel()](Player& player) {
                    // Sets the highest level directly, past costs and conditions. It belongs to
                    // the last value in the row, which is the one promised.
                    player.Get<Msg::TechnologyInfo>().TechnologyLvls.Set(id, top);
                }});
    for (const auto& [id, row] : PlayerTechManager::Instance()->GetAllDataDict())
        Expect({"talent " + std::to_string(id),
                {{row->GetEffectId(), row->GetEffectValue().back()}},
                [id = id, top = row->GetMaxLevel()](Player& player) {
                    player.Get<Msg::TalentInfo>().Pages.at(0)->Points.Set(id, top);
                }});
    for (const auto& [id, row] : PlayerActiveSkillManager::Instance()->GetAllDataDict())
        if (row->GetLastTime() > 0)
            Expect({"skill " + std::to_string(id), row->GetEffect(), [id = id](Player& player) {
                        // A skill used at this moment is in force. Skills without a duration are
                        // left out, as nothing of them would last until the measurement.
                        player.Get<Msg::PlayerActiveSkillCDS>().UsedTimes.Set(id, static_cast<int32_t>(player.Now()));
                    }});
}

TEST_F(PromisesTest, VipLevels) {
    for (const auto& [id, row] : VipManager::Instance()->GetAllDataDict())
        Expect({"VIP " + std::to_string(id), row->GetEffect(),
                [id = id](Player& player) { player.Get<Msg::VipInfo>().vipLv = id; }});
}

TEST_F(PromisesTest, Buildings) {
    for (const auto& [id, type] : BuildingTypeManager::Instance()->GetAllDataDict()) {
        // Types that do not reach level 19 have no second level to compare with.
        if (type->GetMaxLevel() < kGrown) continue;
        const int usual = id * 100 + (id == BuildType::Ship ? kShip : kUsual), grown = id * 100 + kGrown;
        const auto &few = BuildingLevelManager::Instance()->GetDataByID(usual)->GetEffect(),
                   &many = BuildingLevelManager::Instance()->GetDataByID(grown)->GetEffect();
        Effects more;
        // The table gives the whole value of a level, but the city already has the lower one. With
        // 30 at the usual level and 45 at the grown one, the promise is 15. This needs both rows
        // to list their effects in the same order; those that stay the same become 0 and are
        // skipped.
        for (size_t i = 0; i < many.size(); ++i) more.push_back({many[i][0], many[i][1] - few.at(i)[1]});
        Expect({"building " + std::to_string(id), more, [id = id, grown](Player& player) {
                    server::City city(player);
                    city.SetLevelId(city.BlockOf(id), grown);
                }});
    }
}

TEST_F(PromisesTest, AlliancesAndTheKing) {
    for (const auto& [id, row] : LeagueTechManager::Instance()->GetAllDataDict())
        if (row->GetServerZoneID() == server::kMapSize)
            Expect({"technology of the alliance " + std::to_string(id),
                    {{row->GetEffectId(), row->GetEffectValue().back()}},
                    [id = id, top = row->GetMaxLevel()](Player& player) {
                        auto& known =
                            player.world.Get<Msg::AllianceTecInfo>(server::AllianceIdOf(player.world, player.uid));
                        // Belongs to the alliance and not to the player, so the bonus has to find
                        // its way through the membership.
                        known.tech.Set(id, MakeRef<Msg::AllianceTech>(Msg::AllianceTech{.id = id, .level = top}));
                    }});
    for (const auto& [id, row] : LeagueBuildingManager::Instance()->GetAllDataDict())
        Expect({"building of the alliance " + std::to_string(id), row->GetEffectId(),
                [id = id, width = row->GetWidth()](Player& player) {
                    // Looks for free land that is wide enough, as the buildings differ in width.
                    const MapTile place = server::Atlas(player.world).FreeNear({300, 300}, width);
                    server::Estate(player.world, server::AllianceIdOf(player.world, player.uid))
                        .Raise(id, place, player.uid);
                }});
    for (const auto& row : server::CastlesOfTheMap())
        Expect({"castle " + std::to_string(row->GetID()), row->GetOccupationalEffect(),
                [id = row->GetID()](Player& player) {
                    server::Castle& castle = server::Kingdom::Of(player.world).Find(id);
                    // The castle has to be occupied and to belong to the player's alliance, so
                    // both are set.
                    castle.state = CastleRules::BattleState_Occupy;
                    castle.alliance = server::AllianceIdOf(player.world, player.uid);
                }});
    for (const auto& [id, row] : CastleOfficialManager::Instance()->GetAllDataDict())
        Expect({"office at the court " + std::to_string(id), row->GetOfficalEffect(), [id = id](Player& player) {
                    server::Kingdom::Of(player.world).court.push_back({id, player.uid});
                }});
}

TEST_F(PromisesTest, Heroes) {
    const auto grow = [](Player& player, int id) -> Msg::Hero& {
        Msg::Hero& hero = server::Heroes(player).Get(id);
        hero.level = 60, hero.qualityLevel = 10;
        return hero;
    };
    for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict()) {
        if (!row->GetIsPlayer()) continue;
        // Passive skills fall into two groups: those that work on a march and those that need an
        // office. Each group gets a promise of its own.
        Effects onMarches, inOffice;
        int office = 0;
        // This change stays, unlike those of Expect. The hero is grown only to read all skills and
        // then gets the quality 1 again, so that the first measurement is without them. The level
        // stays at 60 in both.
        With([&, id = id](Player& player) {
            for (const int skill : HeroValues::SkillsOf(grow(player, id)))
                if (const auto passive = UnactiveSkillManager::Instance()->GetDataByID(skill)) {
                    auto& effects = passive->GetNeedOfficial() == 0 ? onMarches : inOffice;
                    std::ranges::copy(passive->GetEffect(), std::back_inserter(effects));
                    office = std::max(office, passive->GetNeedOfficial());
                }
            server::Heroes(player).Get(id).qualityLevel = 1;
        });
        Expect({"hero " + std::to_string(id),
                onMarches,
                [=, id = id](Player& player) { grow(player, id); },
                [](Player&) {},
                {{id}},
                {{id}}});
        const auto post = HeroOfficialManager::Instance()->GetDataByID(office);
        // The office has two effects of its own. The value 1 stands only for "more", since Expect
        // looks at nothing but the sign.
        inOffice.insert(inOffice.end(), {{post->GetEffect1Type(), 1}, {post->GetEffect2Type(), 1}});
        // The hero is grown for both measurements here, so the appointment makes the difference.
        Expect({fmt::format("hero {} in the office {}", id, office), inOffice,
                [=, id = id](Player& player) {
                    Call(player, RouteName::AppointHeroC2S, Msg::AppointHeroC2S{.OfficialId = office, .HeroId = {id}});
                },
                [=, id = id](Player& player) { grow(player, id); }});
    }
    for (const auto& [id, combo] : HeroComboManager::Instance()->GetAllDataDict()) {
        // The team of the first measurement lacks the last hero of the combo, so it is complete
        // only in the second.
        const auto& three = combo->GetHeroList();
        if (combo->GetEffect().at(0).at(0) == EffectId::HeroAttribute) continue;  // counts in missions, on the device
        Expect({"combo " + std::to_string(id),
                combo->GetEffect(),
                [](Player&) {},
                [](Player&) {},
                {three},
                {{three.begin(), three.end() - 1}}});
    }
    // Many pieces can share the same effects. Each set of effects is measured once, as a
    // measurement takes long compared with reading a row.
    std::set<Effects> seen;
    for (const auto& [id, row] : HeroColourItemManager::Instance()->GetAllDataDict())
        if (seen.insert(row->GetEffect()).second)
            Expect({"equipment " + std::to_string(id), row->GetEffect(), [id = id](Player& player) {
                        // Puts the same piece into all slots, directly in the record.
                        server::Heroes(player).Get(kHero).equipments.assign(HeroValues::kSlots, id);
                    }});
}

TEST_F(PromisesTest, TheTitan) {
    // The titan marches in both measurements, so its mere presence makes no difference.
    const Team titan{.hasTitan = true};
    for (const auto& [id, row] : TitanLevelUpManager::Instance()->GetAllDataDict())
        if (id % 10 == 0)
            Expect({"titan of level " + std::to_string(id), row->GetEffect(),
                    [id = id](Player& player) { player.Get<Msg::TitanInfo>().level = id; }, [](Player&) {}, titan,
                    titan});
    // One row per kind of effect is enough, because the rows are tried with their lowest value.
    std::set<int> seen;
    for (const auto& [id, row] : TitanEffectManager::Instance()->GetAllDataDict())
        if (seen.insert(row->GetEffect()).second)
            Expect({"equipment of the titan with " + std::to_string(id),
                    {{row->GetEffect(), row->GetRandomMin()}},
                    [row = row](Player& player) {
                        const auto& piece = player.Get<Msg::TitanInfo>().Equips.at(0);
                        // In the first measurement the same piece is put aside, so the gain is
                        // that of the piece and its one effect.
                        piece->isUse = true;
                        piece->effects = {MakeRef<Msg::TitanEquipEffectData>(
                            Msg::TitanEquipEffectData{row->GetEffect(), row->GetRandomMin(), row->GetQuality()})};
                    },
                    [](Player& player) { player.Get<Msg::TitanInfo>().Equips.at(0)->isUse = false; },
                    titan,
                    titan});
}

// ---- Strengths of troops and husks

TEST_F(PromisesTest, EachKindOfTroopsDoesBestAgainstItsPrey) {
    const auto armies = ArmyManager::Instance();
    for (const auto& [id, kind] : armies->GetAllDataDict()) {
        if (!kind->GetIsPlayer()) continue;
        std::map<int, int> lead;  // by enemy: our surviving units minus theirs
        for (int type = 1; type <= std::ssize(kTroops); ++type) {
            // The enemy has the same rank and number, so only the types decide. For lancers of
            // rank 3, this is 10101 - 1 + 3 = 10103.
            const int enemy = KindOf(type) - 1 + kind->GetUnitRank();
            const server::Fight fight({{.soldiers = {{id, 1000}}}}, {{.soldiers = {{enemy, 1000}}}}, {});
            const int ours = fight.attackers[0].fighters[0].Standing(),
                      theirs = fight.defenders[0].fighters[0].Standing();
            lead[enemy] = ours - theirs;
            // A victory is demanded only against the kind that the table names as the prey. The
            // other fights may end either way.
            EXPECT_TRUE(fight.isWon || enemy != kind->GetAdvantage()) << id << " against " << enemy;
        }
        const auto best = std::ranges::max_element(lead, {}, &std::pair<const int, int>::second);
        const auto worst = std::ranges::min_element(lead, {}, &std::pair<const int, int>::second);
        // The largest lead has to be over the prey and the smallest over the kind that the table
        // says causes the losses.
        EXPECT_EQ(best->first, kind->GetAdvantage()) << id;
        EXPECT_EQ(worst->first, kind->GetSufferLosses()) << id;
    }
}

// Players choose their troops by the enemy's looks and power, so both have to be true.
TEST_F(PromisesTest, HusksFightAsTheyLookAndAsStronglyAsTheGameSays) {
    // Makes an army of at least the given power, shared equally among the types. The power of a
    // unit is in hundredths: for a power of 1000, five types and 250 per unit, each type gets
    // 100,000 / 1250 = 80 units. The division rounds up, so the army is never weaker than asked
    // for.
    const auto army = [](int64_t power, const std::vector<int>& types, int rank) {
        server::Army all;
        for (const int type : types) {
            const int kind = KindOf(type) - 1 + rank;
            const int64_t hundredths = ArmyManager::Instance()->GetDataByID(kind)->GetPower() * std::ssize(types);
            all.soldiers.Set(kind, static_cast<int>((power * 100 + hundredths - 1) / hundredths));
        }
        return all;
    };
    With([&](Player& player) {
        for (const auto& [id, row] : MonsterManager::Instance()->GetAllDataDict()) {
            const auto node = Wilds().Make(Wilds::Monster, row->GetRank()).value();
            const auto husks = server::NodeKind::Of(node).Defenders(player.world, node);
            const std::string kind =
                ArmyManager::Instance()->GetDataByID(husks.at(0).soldiers.begin()->first)->GetUnitName();
            // Cuts five characters off the front of the unit's name and one off its end. The rest
            // has to follow "Monster." in the name of the husk.
            EXPECT_TRUE(row->GetName().starts_with("Monster." + kind.substr(5, kind.size() - 6))) << kind;
            for (int rank = 1; rank <= 5; ++rank)
                for (const auto& types : std::vector<std::vector<int>>{{1}, {2}, {3}, {4}, {5}, {1, 2, 3, 4, 5}}) {
                    const auto fights = [&](int64_t power) {
                        return server::Fight({army(power, types, rank)}, husks, {}).isWon;
                    };
                    // The mixed army has type 1 in this text, like the one of lancers alone, as
                    // only its first type is shown.
                    const std::string who = fmt::format("level {}, rank {}, type {}", id, rank, types[0]);
                    // The stated power has to suffice for each rank and each make-up, so that
                    // players can rely on the number whatever troops they have.
                    EXPECT_TRUE(fights(row->GetPower())) << who;
                    // Of the first husks there are so few that one soldier more decides.
                    if (row->GetRank() > 5) EXPECT_FALSE(fights(row->GetPower() * 6 / 10)) << who;
                }
        }
    });
}

}  // namespace
