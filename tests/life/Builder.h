// The simulated player's city: building, research, training and healing.
#pragma once
#include "Account.h"
#include "gds/Army.h"
#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "gds/ItemNew.h"
#include "gds/LibiaryTech.h"
#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "gds/UnlockTable.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "rules/JobType.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "rules/TroopPrice.h"

class Builder : public Account {
public:
    using Account::Account;
    static constexpr int kTop = 40;
    static constexpr int kLastWithParts = 20;  // the ship's later levels need no parts

    bool isLeaving = false;  // the session ends and the player will be away for hours, so long work is preferred
    std::string waitsFor;    // the reason why the builders can't begin anything else

    // Begins as many building jobs as possible.
    void Build() {
        for (int round = 0; round < 8; ++round) {
            world->RunTimers();
            EndJobs();
            waitsFor = "builders";
            if (FreeBuilders() < 1) return;
            OpenLand();
            UnlockBuildings();
            std::string reason;
            const bool hasBegun = std::ranges::any_of(Plans(), [&](const Work& work) {
                if (Begin(work)) return true;
                if (reason.empty() && waitsFor != "builders") reason = waitsFor;
                return false;
            });
            if (hasBegun) continue;
            // Anything else that is cheap.
            if (const auto work = Weakest(kTop); work && Begin(*work, Ship() < ShipLimit() ? 0.3 : 1)) continue;
            waitsFor = reason.empty() ? "nothing" : reason;
            return;
        }
    }

    void Collect() {
        constexpr int kWorthATap = 30 * 60;  // seconds until the mines hold enough for another tap
        if (Now() >= collected_ + kWorthATap) {
            collected_ = Now();
            for (const int mine : {20, 21, 22, 23})
                if (const int block = BlockOf(mine)) Do("GainResource", Msg::GainResource{block});
        }
        for (const auto& job : Of<Msg::TrainingTroopList>().jobList)
            if (job->starTimeTS + job->needTime <= Now()) Do("GainTroops", Msg::GainTroops{job->blockId});
        const auto patients = Of<Msg::InjuredSoldierInfo>();
        if (!patients.soldiers.empty() && patients.StartTime + patients.NeedTime <= Now())
            Do("GainWoundedSoldiers", Msg::GainWoundedSoldiers{});
    }

    // Begins a technology that the player can pay: the shortest, or the longest before a break.
    void Study() {
        const int laboratory = BlockOf(BuildType::Library);
        if (laboratory == 0 || laboratory == reserved_ || Of<Msg::TechnologyInfo>().StudyTechId > 0) return;
        const auto learned = Of<Msg::TechnologyInfo>().TechnologyLvls;
        const auto& opens = ServerConfigManager::Instance()->GetBuildingTechOpenLevel();
        const int level = With([](Player& self) { return City(self).HighestLevel(BuildType::Library); });
        std::vector<std::tuple<int, int, std::vector<int64_t>>> possible;  // time, id, costs
        for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict()) {
            const int at = learned.Contains(id) ? learned[id] : 0;
            if (at >= tech->GetMaxLevel() || level < std::max(tech->GetTechLockLevel()[at], opens[tech->GetType() - 1]))
                continue;
            if (tech->GetPreTech() != 0 && !learned.Contains(tech->GetPreTech())) continue;
            possible.push_back(
                {tech->GetResearchTime()[at],
                 id,
                 {0, tech->GetCostR1()[at], tech->GetCostR2()[at], tech->GetCostR3()[at], tech->GetCostR4()[at]}});
        }
        std::ranges::sort(possible);
        if (isLeaving) std::ranges::reverse(possible);
        for (const auto& [time, id, costs] : possible)
            if (Afford(costs, 0.6) && Do("Research", Msg::Research{.techId = id})) return;
    }

    // Promotes soldiers to the best kind of each barracks, or trains new ones if there are too few to promote. Spends
    // at most this share of the stock.
    void Train(double share) {
        for (const auto& building : Of<Msg::BuildingList>().buildings) {
            const int type = building->buildLevelId / 100, block = building->blockId;
            if (!BuildType::IsBarracks(type) || block == reserved_ || !IsIdle(block)) continue;
            Ref<Ovren::GDS::Army> best;
            for (const auto& [id, unit] : ArmyManager::Instance()->GetAllDataDict())
                if (unit->GetIsPlayer() && unit->GetBuildId() == type &&
                    unit->GetBuildLevel() <= building->buildLevelId % 100 &&
                    (!best || unit->GetUnitRank() > best->GetUnitRank()))
                    best = unit;
            if (!best) continue;
            const auto home = Of<Msg::SoldierList>().soldiers;
            Ref<Ovren::GDS::Army> before;  // the best kind of which there are soldiers for a whole batch
            const int most = Effect(EffectId::TrainTroopLimit) + Effect(EffectId::TrainLimitOfBarracks + type);
            for (const auto& [kind, count] : home)
                if (const auto unit = ArmyManager::Instance()->GetDataByID(kind);
                    unit->GetBuildId() == type && unit->GetUnitRank() < best->GetUnitRank() && count >= most &&
                    (!before || unit->GetUnitRank() > before->GetUnitRank()))
                    before = unit;
            for (int count = most; count >= 10; count /= 2) {
                const auto price =
                    before ? TroopPrice::OfPromotion(*before, *best, count) : TroopPrice::OfTraining(*best, count);
                if (!Afford(price.resources, share)) continue;
                Do<Msg::TrainTroopsResult>(
                    "TrainTroops", Msg::TrainTroops{.blockId = block,
                                                    .troopId = (before ? before : best)->GetID(),
                                                    .count = count,
                                                    .TrainType = before ? TrainType::Promote : TrainType::Train});
                break;
            }
        }
    }
    // Heals the best kinds first, as many soldiers as will be well when the player returns.
    void Heal() {
        const auto wounded = Of<Msg::SoldierList>().WoundedSoldiers;
        if (wounded.empty() || !Of<Msg::InjuredSoldierInfo>().soldiers.empty() || BlockOf(BuildType::Hospital) == 0)
            return;
        std::vector<std::pair<int, int>> kinds;  // rank, kind
        for (const auto& [kind, count] : wounded) kinds.push_back({kind % 100, kind});
        std::ranges::sort(kinds, std::greater());
        Msg::InjuredSoldiers request;
        double left = isLeaving ? 5 * 3600 : 300;
        for (const auto& [rank, kind] : kinds) {
            const double each = TroopPrice::OfHealing({{kind, 100}}).seconds / 100.0 /
                                (1 + Effect(EffectId::TreatmentAddition) / 10000.0);
            const int some = std::min<int>(wounded[kind], left / std::max(0.001, each));
            if (some < 1) continue;
            request.soldiers.Set(kind, some);
            left -= some * each;
        }
        if (request.soldiers.empty() || !Afford(TroopPrice::OfHealing(request.soldiers).resources, 0.6)) return;
        if (Do("InjuredSoldiers", request) && !isLeaving)
            SpeedUp(4, {5004400}, BlockOf(BuildType::Hospital), int(300 - left));
    }

protected:
    int FreeBuilders() {
        return With([](Player& self) {
            int free = self.Get<Msg::VipInfo>().vipLv >= 5 ? 2 : 1;
            for (const auto& job : self.Get<Msg::UpgradeBuildingList>().jobList)
                if (job->queue_buy_time > 0 && job->expire > self.Now()) free = 2;
            for (const auto& job : self.Get<Msg::UpgradeBuildingList>().jobList) free -= job->blockId > 0;
            return free;
        });
    }

private:
    int ShipLimit() { return Of<Msg::ShipLvLimitInfo>().limitLevel; }  // rises with the kingdom's milestones

    // The next building job, or what prevents it. Level 1 is a new building.
    struct Work {
        int block = 0;
        City::Row row;
        std::string hindrance;
    };

    // Returns building jobs by priority: for tasks, for a balanced city, then for the ship. Before a break, long jobs
    // come first, and of those that last for a night the one for the ship.
    std::vector<Work> Plans() {
        std::vector<Work> plans;
        const auto add = [&](const std::optional<Work>& work, bool isFirst = false) {
            if (work) plans.insert(isFirst ? plans.begin() : plans.end(), *work);
        };
        for (const auto& task : Of<Msg::MainTasks>().Tasks) {
            const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
            const auto& asked = row->GetTaskTargetParameter();
            if (!row->GetIsRecommend() || task->State != TaskState::Running) continue;
            if (row->GetTaskTarget() == TaskKindId::Build) add(NextStep(asked[0], 1));
            if (row->GetTaskTarget() == TaskKindId::Upgrade) add(NextStep(asked[0], asked[1]));
        }
        for (const auto& task : Of<Msg::StoryTasks>().Tasks) {
            const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
            const auto& asked = row->GetTaskTargetParameter();
            const bool isWork = row->GetTaskTarget() == TaskKindId::Upgrade && asked[0] != BuildType::Ship;
            if (isWork && task->State == TaskState::Running) add(NextStep(asked[0], asked[1]));
        }
        const int ship = Ship();
        const auto toShip = ship < ShipLimit() ? NextStep(BuildType::Ship, ship + 1) : std::nullopt;
        if (isLeaving) {
            add(toShip, true);
            static constexpr int kNight = 12 * 3600;
            const auto time = [](const Work& work) {
                return work.row ? std::min(work.row->GetCostTime_S(), kNight) : 0;
            };
            std::ranges::stable_sort(plans, std::greater(), time);
            if (plans.empty() || time(plans[0]) < 2 * 3600) add(Weakest(kTop), true);
        }
        if (ship >= 4) add(Weakest(ship - 3));
        add(toShip);
        return plans;
    }
    // Returns the next job on the way to a building of this type and level, or nothing if it exists.
    std::optional<Work> NextStep(int type, int level) {
        return With([=](Player& self) { return NextStep(self, type, level, 0); });
    }
    static std::optional<Work> NextStep(Player& self, int type, int level, int depth) {
        City city(self);
        if (city.HighestLevel(type) >= level) return {};
        if (depth > 12) return Work{.hindrance = "a circle of buildings"};
        if (type == BuildType::Ship && city.ShipLevel() >= self.Get<Msg::ShipLvLimitInfo>().limitLevel)
            return Work{.hindrance = "a milestone"};
        if (city.HighestLevel(type) > 0) return StepOn(self, city.BlocksOf(type, city.BlockOf(type)).front(), depth);
        const auto kind = BuildingTypeManager::Instance()->GetDataByID(type);
        int opens = std::max(1, kind->GetUnlockLV());
        while (opens < kTop && kind->GetNumLimit()[opens - 1] < 1) ++opens;
        if (city.ShipLevel() < opens) return NextStep(self, BuildType::Ship, opens, depth + 1);
        if (!city.IsUnlocked(type)) return Work{.hindrance = "a building that stays locked"};
        for (const auto& job : self.Get<Msg::UpgradeBuildingList>().jobList)
            if (job->id / 100 == type) return Work{.hindrance = "builders"};
        const int plot = FreePlot(self, type);
        if (plot == 0) return Work{.hindrance = "a free plot"};
        return Work{plot, BuildingLevelManager::Instance()->GetDataByID(type * 100 + 1)};
    }
    static std::optional<Work> StepOn(Player& self, int block, int depth) {
        City city(self);
        const auto next = BuildingLevelManager::Instance()->GetDataByID(city.RowOn(block)->GetID() + 1);
        if (!next) return {};
        for (const auto& job : self.Get<Msg::UpgradeBuildingList>().jobList)
            if (job->blockId == block) return Work{.hindrance = "builders"};
        for (size_t i = 0; i < next->GetPreBuildingId().size(); ++i)
            if (const int type = next->GetPreBuildingId()[i]; type > 0)
                if (const auto first = NextStep(self, type, next->GetPreBuildingLevel()[i], depth + 1)) return first;
        return Work{block, next};
    }
    static int FreePlot(Player& self, int type) {
        const auto& range = BuildingTypeManager::Instance()->GetDataByID(type)->GetBuildPos();
        const auto& jobs = self.Get<Msg::UpgradeBuildingList>().jobList;
        for (const auto& plot : self.Get<Msg::BuildingList>().buildings)
            if (plot->buildLevelId == 0 && plot->blockId >= range[0] && plot->blockId <= range[1] &&
                std::ranges::none_of(jobs, [&](const auto& job) { return job->blockId == plot->blockId; }))
                return plot->blockId;
        return 0;
    }
    // Returns the shortest job among all buildings below this level; before a break, the longest, if possible among
    // those that the player can pay.
    std::optional<Work> Weakest(int level) {
        const auto stock = Stock();
        return With([&](Player& self) {
            City city(self);
            std::optional<Work> best;
            std::pair<bool, int> bestValue;
            const auto consider = [&](const std::optional<Work>& work, int reserve = 3) {
                if (!work || !work->row || work->row->GetType() == BuildType::Ship) return;
                const auto& costs = work->row->GetCostRSS();
                bool isPayable = isLeaving;
                const auto has = [&](int times) {
                    for (size_t i = 1; i < std::min(stock.size(), costs.size()); ++i)
                        if (times * costs[i] > stock[i]) return false;
                    return true;
                };
                // The monument can wait until there is more than the other buildings need, or until they are complete.
                // Then the player also opens packs for it.
                if (work->row->GetType() == BuildType::Bunker && !has(reserve)) return;
                isPayable &= has(1);
                const int time = work->row->GetCostTime_S();
                const std::pair value(isPayable, isLeaving ? time : -time);
                if (!best || value > bestValue) best = work, bestValue = value;
            };
            for (const auto& [type, kind] : BuildingTypeManager::Instance()->GetAllDataDict()) {
                if (!city.IsUnlocked(type)) continue;
                int count = city.Count(type);
                for (const auto& job : self.Get<Msg::UpgradeBuildingList>().jobList) count += job->id == type * 100 + 1;
                if (count < kind->GetNumLimit()[std::max(1, city.ShipLevel()) - 1])
                    if (const int plot = FreePlot(self, type))
                        consider(Work{plot, BuildingLevelManager::Instance()->GetDataByID(type * 100 + 1)});
            }
            for (const auto& building : self.Get<Msg::BuildingList>().buildings) {
                const int block = building->blockId;
                const auto row = city.RowOn(block);
                if (!row || row->GetLevel() >= level || !city.IsUnlocked(row->GetType())) continue;
                if (city.BlocksOf(row->GetType(), block).front() != block || (level == kTop && !IsIdle(self, block)))
                    continue;
                if (const auto work = StepOn(self, block, 0); work && work->block == block) consider(work);
            }
            if (const int monument = city.BlockOf(BuildType::Bunker);
                monument && !best && level == kTop && IsIdle(self, monument))
                consider(StepOn(self, monument, 0), /*reserve=*/0);
            return best;
        });
    }

    static std::string NameOf(int item) {
        std::string name = ItemNewManager::Instance()->GetDataByID(item)->GetIcon();  // item_ship_part
        std::ranges::replace(name, '_', ' ');
        return name.substr(name.find(' ') + 1) + "s";
    }
    int Missing(const Ovren::GDS::BuildingLevel& row) {
        return row.GetItemDate() > 0 ? std::max(0, row.GetItemCount() - Count(row.GetItemDate())) : 0;
    }
    bool Begin(const Work& work, double share = 1) {
        waitsFor = work.hindrance;
        if (!work.row) return false;
        if (const int missing = Missing(*work.row); missing > 0 && !Buy(work.row->GetItemDate(), missing)) {
            waitsFor = NameOf(work.row->GetItemDate());
            return false;
        }
        if (!Afford(work.row->GetCostRSS(), share)) {
            waitsFor = lacking;
            return false;
        }
        if (work.row->GetLevel() == 1)
            Do("CreateBuilding", Msg::CreateBuilding{.blockId = work.block, .buildId = work.row->GetID()});
        else
            Do("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = work.block});
        const bool hasBegun = refusal.empty();
        if (hasBegun && reserved_ == work.block) reserved_ = 0;
        const bool isBusy = refusal == "ErrorCode_Busy";
        if (isBusy) reserved_ = work.block;
        waitsFor = isBusy ? "trainees" : refusal;
        return hasBegun;
    }
    int reserved_ = 0;  // block of a building that is busy with training or research: nothing new begins there until it
                        // has been upgraded

    // Ends jobs with speed-ups while the player is there, and with the free last minutes.
    void EndJobs() {
        const int free = With([](Player& self) { return City(self).FreeTime(); });
        for (const auto& job : Of<Msg::UpgradeBuildingList>().jobList) {
            if (job->blockId == 0) continue;
            int left = static_cast<int>(job->starTimeTS + job->needTime - Now());
            if (left > free && !isLeaving) left -= SpeedUp(2, {5004100, 5004000}, job->blockId, left - free);
            if (left <= free) Do("InstantFinishBuilding", Msg::InstantFinishBuilding{job->blockId});
        }
        for (const auto& job : Of<Msg::TrainingTroopList>().jobList)
            SpeedUp(5, {5004300}, job->blockId, static_cast<int>(job->starTimeTS + job->needTime - Now()));
        if (const auto study = Of<Msg::TechnologyInfo>(); study.StudyTechId > 0) {
            int left = static_cast<int>(study.StudyEndSec - Now());
            if (left > free) left -= SpeedUp(3, {5004200}, BuildType::Library, left - free);
            if (left <= free) Do("InstantFinishResearch", Msg::InstantFinishResearch{});
        }
    }
    // Uses what fits of these kinds; `list` is the list that offers them. Returns the seconds that it took off.
    int SpeedUp(int list, std::initializer_list<int> kinds, int block, int seconds) {
        static constexpr int kSpans[] = {60, 300, 900, 3600, 10800, 28800, 86400};
        Msg::QuickUseItems use{.quickUseId = list, .targetId = std::to_string(block)};
        int used = 0;
        for (const int kind : kinds)
            for (int size = 6; size >= 0; --size) {
                const int item = kind + size + 1, some = std::min(Count(item), (seconds - used) / kSpans[size]);
                if (some < 1) continue;
                use.items.Set(item, some);
                used += some * kSpans[size];
            }
        return used > 0 && Do("QuickUseItems", use) ? used : 0;
    }

    void OpenLand() {
        for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict()) {
            const bool isOpen =
                With([&](Player& self) { return City(self).Find(area->GetIncludeLand().front()) != nullptr; });
            if (!isOpen && Ship() >= area->GetUnlockLevel() && Afford(area->GetCostRSS(), 0.5))
                Do("UnclockBlock", Msg::UnclockBlock{id});
        }
    }
    void UnlockBuildings() {
        for (const auto& [type, kind] : BuildingTypeManager::Instance()->GetAllDataDict())
            if (Ship() >= kind->GetUnlockLV() && !With([=](Player& self) { return City(self).IsUnlocked(type); }))
                Do("BuildingTypeUnlock", Msg::BuildingTypeUnlock{type});
    }
    int BlockOf(int type) {
        return With([=](Player& self) { return City(self).BlockOf(type); });
    }
    static bool IsIdle(Player& self, int block) {
        return std::ranges::none_of(server::BlockWork::All(),
                                    [&](const auto& isAtWork) { return isAtWork(self, block); });
    }
    bool IsIdle(int block) {
        return With([=](Player& self) { return IsIdle(self, block); });
    }
    int64_t collected_ = 0;  // when the player last emptied the mines
};
