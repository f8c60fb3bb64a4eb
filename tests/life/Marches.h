// The simulated player's marches, and the work for the alliance.
#pragma once
#include "Heroes.h"
#include "gds/Boss.h"
#include "gds/LeagueTask.h"
#include "gds/LeagueTech.h"
#include "gds/MainTask.h"
#include "gds/Monster.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "rules/MarchRules.h"
#include "server/alliance/Alliance.h"
#include "server/world/map/Homes.h"

class Marches : public Heroes {
public:
    using Heroes::Heroes;
    enum Target { Husk = 1, Colossus, FirstMine, MineOfCrystals = 7 };  // as the search on the map counts them

    void LookAtMap() {
        const auto home =
            With([](Player& self) { return MakeRef<Msg::WPoint>(server::HomeOf(self.world, self.uid).Point()); });
        Do<Msg::S2CWorldGet>("WorldGet", Msg::C2SWorldGet{.point = home, .viewLv = 1});
    }
    // Attacks the strongest husk that the player can beat, and one colossus a day. Allies join the rally against it.
    void Hunt() {
        while (Ship() >= 2 && FreeMarches() > 0) {
            constexpr int kColossus = 23;  // stamina
            const int beaten = Of<Msg::PlayerInfo>().monsterLv;
            const int needed =
                beaten < 10 ? 10
                            : std::max(kColossus, MonsterManager::Instance()->GetDataByID(beaten)->GetCostPhysical());
            if (Of<Msg::StrengthData>().actionPower < needed) {
                const int drink = Count(ItemId::Stamina50) > 0 ? ItemId::Stamina50 : ItemId::Stamina10;
                if (Count(drink) == 0) return;
                Use(drink, 1);
            }
            const auto task = FindTask(TaskKindId::BeatWithOneType, TaskKindId::BeatWithOneType);
            const auto army = Muster(/*withHeroes=*/true, task ? task->param.at(0) : 0);
            if (army->troops.empty()) return;
            const double power = PowerOf(*army);
            const int reached = Of<Msg::PlayerInfo>().monsterLv;
            const auto open = Of<Msg::MonsterLvInfo>();  // the levels that the player can search for
            int level = std::min(open.monsterMaxLv, reached + 1), boss = std::min(open.bossMaxLv, reached - 4);
            const auto isTooStrong = [&] {
                return MonsterManager::Instance()->GetDataByID(level)->GetPower() * (level > reached ? 1.5 : 4) > power;
            };
            while (level > 1 && isTooStrong()) --level;
            constexpr int kLastForShip = 20;  // stronger husks carry no ship parts
            if (Ship() < kLastWithParts) level = std::min(level, kLastForShip);
            const int lead = IsMember() ? 1 : 3;  // the march's power as a multiple of the colossus's power
            while (boss > 0 && BossManager::Instance()->GetDataByID(boss)->GetPower() * lead > power) --boss;
            const int64_t today = Now() / server::kDay;
            if (boss > 0 && std::exchange(lastBoss_, today) != today &&
                Send(Colossus, boss, Msg::MarchType::Battle, army, /*rallyTime=*/IsMember() ? 1 : 0))
                continue;
            if (!Send(Husk, level, Msg::MarchType::Battle, army)) return;
        }
    }
    // Sends the remaining troops to gather what a task asks for, then the scarcest resource. From the ship's 20th level
    // on, loads take half a day, so a march stays free for the day's other hunts.
    void Gather() {
        const auto stock = Stock();
        const int kept = Ship() < 20 ? 0 : 1;
        if (const auto task = FindTask(TaskKindId::Gather, TaskKindId::Gather); task && FreeMarches() > kept)
            GatherFrom(FirstMine + task->param.at(0) - Metal);
        for (int turn = 0; turn < 8 && FreeMarches() > kept; ++turn) {
            std::vector<std::pair<double, int>> kinds{{stock[Metal], FirstMine}, {stock[Energy], FirstMine + 1}};
            if (Ship() >= 8) kinds.push_back({stock[Velium] * 4.0, FirstMine + 2});
            if (Ship() >= 13) kinds.push_back({stock[Aether] * 10.0, FirstMine + 3});
            if (Ship() >= 10 && turn % 3 == 2) kinds.push_back({0, MineOfCrystals});
            std::ranges::sort(kinds);
            if (!GatherFrom(kinds[turn % 2].second)) return;
        }
    }
    // Sends troops to gather what the current main task asks for.
    void GatherForTask() {
        for (const auto& task : Of<Msg::MainTasks>().Tasks) {
            const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
            if (row->GetIsRecommend() && row->GetTaskTarget() == TaskKindId::Gather &&
                task->State == TaskState::Running && FreeMarches() > 0)
                GatherFrom(FirstMine + row->GetTaskTargetParameter().at(0) - Metal);
        }
    }

    // Does what tasks of events ask for in other cities: scouts strangers, and sends allies goods and soldiers. The
    // soldiers come home at the player's next visit to the game.
    void VisitCities() {
        const auto out = Do<Msg::S2CWorldMarchRecords>("WorldMarchRecords", Msg::C2SWorldMarchRecords{});
        for (const auto& march : out->records)
            if (march->march_type == Msg::MarchType::YuanSolider)
                Do("WorldMarchRetreat", Msg::C2SWorldMarchRetreat{.marchId = march->id});
        Visit(TaskKindId::Scout, /*isAlly=*/false, {.type = Msg::MarchType::Scout});
        auto goods = Stock();
        goods.front() = 0;
        for (int64_t& amount : goods) amount = std::min<int64_t>(amount / 10, 100'000);
        Visit(TaskKindId::SendGoods, /*isAlly=*/true, {.type = Msg::MarchType::Transport, .resources = goods});
        auto guard = Muster(/*withHeroes=*/false);
        if (guard->troops.empty()) return;
        guard->troops = {MakeRef<Msg::Troop>(Msg::Troop{.troopId = guard->troops.back()->troopId, .count = 1})};
        Visit(TaskKindId::Reinforce, /*isAlly=*/true, {.type = Msg::MarchType::YuanSolider, .soldiers = guard});
    }

    void Ally() {
        if (Ship() < 4) return;
        if (!IsMember() && !Do("JoinAlliance", Msg::JoinAlliance{})) return;
        for (const auto& job : Of<Msg::UpgradeBuildingList>().jobList)
            if (job->blockId > 0 && job->jobType == 2 && job->helpId.empty())
                Do("AddAllianceHelp", Msg::AddAllianceHelp{.blockId = job->blockId, .type = 2});
        if (const auto study = Of<Msg::TechnologyInfo>(); study.StudyTechId > 0 && study.helpId.empty())
            Do("AddAllianceHelp", Msg::AddAllianceHelp{.blockId = BuildType::Library, .type = 4});
        Do("AllianceHelpAll", Msg::AllianceHelpAll{});
        while (Donate()) continue;
        if (!Of<Msg::AllianceGiftListResult>().gifts.empty())
            Do<Msg::UpdateItemData>("GetAllianceGiftAll", Msg::GetAllianceGiftAll{});
        Do("GetAllianceGiftLvlReward", Msg::GetAllianceGiftLvlReward{});
        for (const auto& [id, task] : LeagueTaskManager::Instance()->GetAllDataDict())
            if (task->GetServerZoneID() == server::kMapSize)
                Do("GetAllianceTaskReward", Msg::GetAllianceTaskReward{{id}});
        for (const auto& event : Of<Msg::AllianceAidEventList>().event)
            Do("RequestAllianceAidEvent", Msg::RequestAllianceAidEvent{event->helpId});
        ShareBoxes();
        constexpr int kGoldenTicket = 7, kGoldenShard = 13;  // rows of the alliance's shop
        for (const int goods : {kGoldenShard, kGoldenTicket})
            while (!(goods == kGoldenShard && HasAllStars(ItemId::ShardOfQuality5)) &&
                   Do("BuyItemFromAllianceShop", Msg::BuyItemFromAllianceShop{goods, 1}))
                continue;
    }

private:
    // Sends the march to one of the nearest cities, if an event's task asks for such marches.
    void Visit(TaskKindId::Id task, bool isAlly, Msg::C2SWorldMarch march) {
        if (!FindTask(task, task) || FreeMarches() < 1) return;
        const auto cities = With([=](Player& self) {
            const server::MapTile home = server::HomeOf(self.world, self.uid);
            auto around = server::Atlas(self.world).BuiltIn(home.Around(60));
            std::erase_if(around, [&](const server::MapNode& node) {
                return node.type != MapRules::City || node.owner == self.uid ||
                       server::AreAllies(self.world, node.owner, self.uid) != isAlly;
            });
            std::ranges::sort(around, {}, [&](const server::MapNode& node) { return home.DistanceTo(node.tile); });
            return around;
        });
        for (const server::MapNode& city : cities | std::views::take(5)) {
            march.point = MakeRef<Msg::WPoint>(city.tile.Point());
            if (Do<Msg::S2CWorldMarch>("WorldMarch", march)) return;
        }
    }
    bool IsMember() { return Of<server::Membership>().alliance > 0; }
    Ref<Msg::SoldierData> Muster(bool withHeroes, int onlyType = 0) {
        const auto army = MakeRef<Msg::SoldierData>();
        const auto home = Of<Msg::SoldierList>().soldiers;
        std::vector<std::pair<int, int>> kinds;  // rank, kind
        for (const auto& [kind, count] : home)
            if (onlyType == 0 || ArmyManager::Instance()->GetDataByID(kind)->GetUnitType() == onlyType)
                kinds.push_back({kind % 100, kind});
        std::ranges::sort(kinds, std::greater());
        int room = MarchRules::Size(Effect(EffectId::MarchSoldierScore), Effect(EffectId::MarchSoldierScoreAdd));
        for (const auto& [rank, kind] : kinds)
            if (const int some = std::min(room, home[kind]); some > 0) {
                army->troops.push_back(MakeRef<Msg::Troop>(Msg::Troop{.troopId = kind, .count = some}));
                room -= some;
            }
        for (const auto& hero : Best(withHeroes ? 24 : 0))
            if (hero->status == 0 && army->heroId.size() < 3) army->heroId.push_back(hero->heroId);
        return army;
    }
    int64_t PowerOf(const Msg::SoldierData& army) {
        OrderedMap<int32_t, int32_t> troops;
        for (const auto& troop : army.troops) troops.Set(troop->troopId, troop->count);
        int64_t power = TroopPower(troops);
        for (const auto& hero : Of<Msg::HeroInfo>().heros)
            if (std::ranges::count(army.heroId, hero->heroId) > 0) power += HeroValues::CombatValueOf(*hero);
        return power;
    }
    // Returns false if no troops are at home.
    bool GatherFrom(int mine) {
        const auto army = Muster(/*withHeroes=*/false);
        for (int level = 10; level >= 1 && !army->troops.empty(); level -= 3)
            if (Send(mine, level, Msg::MarchType::Collect, army)) break;
        return !army->troops.empty();
    }
    int FreeMarches() {
        const auto out = Do<Msg::S2CWorldMarchRecords>("WorldMarchRecords", Msg::C2SWorldMarchRecords{});
        return std::min(6, 1 + Effect(EffectId::MarchQueue)) - static_cast<int>(out->records.size());
    }
    bool Send(int kind, int level, Msg::MarchType type, const Ref<Msg::SoldierData>& army, int rallyTime = 0) {
        const auto found = Do<Msg::QuicklyFindResult>("QuicklyFind", Msg::QuicklyFind{.level = level, .type = kind});
        return found && found->point &&
               Do<Msg::S2CWorldMarch>(
                   "WorldMarch",
                   Msg::C2SWorldMarch{.point = found->point, .type = type, .soldiers = army, .rallyTime = rallyTime});
    }

    // Donates for the technology with the fewest donations.
    bool Donate() {
        const auto known = Do<Msg::AllianceTecInfo>("GetAllianceTech", Msg::GetAllianceTech{});
        if (!known || known->DonateRssCount < 1) return false;
        Ref<Ovren::GDS::LeagueTech> chosen;
        int lowest = INT32_MAX;
        for (const auto& [id, tech] : LeagueTechManager::Instance()->GetAllDataDict()) {
            const int level = known->tech.Contains(id) ? known->tech[id]->level : 0;
            if (tech->GetServerZoneID() == server::kMapSize && level < std::min(lowest, tech->GetMaxLevel()))
                chosen = tech, lowest = level;
        }
        if (!chosen) return false;
        std::vector<int64_t> costs(Resources);
        costs[chosen->GetResType()] = chosen->GetResCost()[lowest];
        return Afford(costs, 0.2) && Do("DonateAllianceTech", Msg::DonateAllianceTech{1, chosen->GetID()});
    }
    // Offers and opens supplies. A supply opens after four hours if another member has helped; both get a reward.
    void ShareBoxes() {
        constexpr int kOpens = 4 * 3600;
        boxes = nullptr;
        Do("LoadAllianceSupplyList", Msg::LoadAllianceSupplyList{});
        if (!boxes) return;
        const auto seen = boxes;
        Ref<Msg::SupplyData> best;
        bool isOneUp = false;
        for (const auto& box : seen->playerSupplyList) {
            const bool isOver = Now() >= box->publishTime + kOpens;
            if (box->publishTime == 0 && (!best || box->tempId > best->tempId)) best = box;
            if (box->publishTime > 0 && isOver && box->helpId > 0) Do("GetSupplyReward", Msg::GetSupplyReward{box->id});
            isOneUp |= box->publishTime > 0 && !isOver;
        }
        if (best && !isOneUp) Do("PublishSupply", Msg::PublishSupply{best->id});
        for (const auto& box : seen->helpSupplyList) {
            if (box->helpId == 0) Do("HelpSupply", Msg::HelpSupply{box->id});
            if (box->helpId == uid && Now() >= box->publishTime + kOpens)
                Do("GetSupplyReward", Msg::GetSupplyReward{box->id});
        }
    }

    int64_t lastBoss_ = 0;  // the day
};
