#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "gds/UnlockTable.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "rules/EffectId.h"
#include "rules/JobType.h"
#include "rules/Prices.h"
#include "rules/QuickUseId.h"
#include "rules/ShipLimit.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/social/BotPhrases.h"

namespace server {

BIND(FinishedAlone, levels, helpers, raiders, eaten, research)

void FinishedAlone::Add(Player& player, std::vector<int64_t> FinishedAlone::* list, int64_t uid) {
    constexpr size_t kNamed = 5;
    if (player.IsOnline() || uid == 0) return;
    auto& names = player.Get<FinishedAlone>().*list;
    if (names.size() < kNamed && std::ranges::count(names, uid) == 0) names.push_back(uid);
}

namespace {

auto& Jobs(Player& player) { return player.Get<Msg::UpgradeBuildingList>().jobList; }

Ref<Msg::Job> FindJob(Player& player, int block) {
    // An entry with block 0 isn't a job: it says for how long the player has bought the second building queue.
    return block > 0 ? FindWith(Jobs(player), &Msg::Job::blockId, block) : nullptr;
}

Msg::Job& JobOn(Player& player, int block) { return *Known(FindJob(player, block), "ErrorCode_NoJob"); }

void RemoveJob(Player& player, int block) {
    std::erase_if(Jobs(player), [block](const auto& job) { return job->blockId == block; });
}

// Returns how many building jobs a player can run at once. The second queue comes with a VIP level, or for as long as
// it has been bought.
int QueueCount(Player& player) {
    if (player.Get<Msg::VipInfo>().vipLv >= ServerConfigManager::Instance()->GetActivationSecondQueueLv()) return 2;
    const auto& jobs = Jobs(player);
    return 1 + std::any_of(jobs.begin(), jobs.end(),
                           [&](const auto& job) { return job->queue_buy_time > 0 && job->expire > player.Now(); });
}

const BlockWork building([](Player& player, int block) {
    return std::ranges::any_of(Jobs(player), [block](const auto& job) { return job->blockId == block; });
});

void RequireFreeQueue(Player& player, int block) {
    City(player).RequireIdle(block, building);
    const auto running = std::ranges::count_if(Jobs(player), [](const auto& job) { return job->blockId > 0; });
    Require(running < QueueCount(player), "ErrorCode_QueueFull");
}

void EndJob(Player& player, int64_t block);
const Timer jobEnds("BuildJob", EndJob);

const OnSwap moveJobs([](Player& player, int one, int other) {
    for (const int block : {one, other}) jobEnds.Stop(player, block);
    for (const auto& job : Jobs(player)) {
        if (job->blockId != one && job->blockId != other) continue;
        job->blockId = AfterSwap(job->blockId, one, other);
        jobEnds.Start(player, job->blockId, job->starTimeTS + job->needTime);
    }
});

void StartJob(Player& player, JobType::Id kind, int block, int target, int seconds) {
    const auto now = player.Now();
    Jobs(player).push_back(MakeRef(Msg::Job{.id = target,
                                            .jobType = kind,
                                            .starTimeTS = now,
                                            .blockId = block,
                                            .needTime = seconds,
                                            .preNeedTime = seconds}));
    jobEnds.Start(player, block, now + seconds);
}

// Unlocks the building types that the player needn't unlock by hand. Players who began with older tables may lack some
// of them.
void UnlockTypes(Player& player) {
    City city(player);
    auto& unlocked = player.Get<Msg::BuildingTypeUnlockList>().BuildTypes;
    for (const auto& [id, type] : BuildingTypeManager::Instance()->GetAllDataDict())
        if (type->GetLockState() <= 0 && !city.IsUnlocked(id)) unlocked.push_back(id);
}

// Returns whether the job can still end on its block. A new building needs an empty block, any other job a building of
// its type. That may not be so if the list of buildings was restored from an older copy.
bool HasItsPlace(Player& player, const Msg::Job& job) {
    const auto building = City(player).RowOn(job.blockId);
    const int type = job.jobType == JobType::Create_Build ? 0 : BuildingRules::TypeOf(job.id);
    return (building ? building->GetType() : 0) == type;
}

// Gives the building on this block its new level. The player's allies notice a new level of the ship.
void Finish(Player& player, int block, int levelId) {
    City(player).SetLevelId(block, levelId);
    if (levelId != 0 && !player.IsOnline()) player.Get<FinishedAlone>().levels.push_back(levelId);
    if (BuildingRules::TypeOf(levelId) == BuildType::Ship)
        LetAllySpeak(player, BuildingRules::LevelOf(levelId) == 10 ? kShipIsTen : kShipGrew);
}

void EndJob(Player& player, int64_t block) {
    const Msg::Job job = JobOn(player, static_cast<int>(block));
    RemoveJob(player, job.blockId);
    jobEnds.Stop(player, job.blockId);
    if (!HasItsPlace(player, job)) return;
    Finish(player, job.blockId, job.jobType == JobType::Destory_Build ? 0 : job.id);
}

// Takes the price of the time that is left, and ends the job. The last minutes are free.
void FinishAtOnce(Player& player, const Msg::Job& job) {
    City city(player);
    city.PayMoney(PriceOfTime(static_cast<int32_t>(job.starTimeTS + job.needTime - player.Now()) - city.FreeTime()));
    EndJob(player, job.blockId);
}

// Takes items from the player's bag. The player pays diamonds for missing ones.
void PayWithItem(Player& player, int item, int count) {
    const int held = std::min(count, Bag(player).Count(item));
    if (held > 0) Bag(player).Take(item, held);
    if (held == count) return;
    const auto offer = Known(ShopManager::Instance()->GetDataByID(item));
    City(player).PayMoney(int64_t{offer->GetNormalPrice()} * (count - held));
}

// Returns the building that is under construction on the block, or nothing.
City::Row BeingBuiltOn(Player& player, int block) {
    for (const auto& job : Jobs(player))
        if (job->blockId == block && job->jobType == JobType::Create_Build)
            return BuildingLevelManager::Instance()->GetDataByID(job->id);
    return nullptr;
}

int CountBeingBuilt(Player& player, int type) {
    return static_cast<int>(std::ranges::count_if(Jobs(player), [&](const auto& job) {
        const auto target = BeingBuiltOn(player, job->blockId);
        return target && target->GetType() == type;
    }));
}

void RequirePlotFor(const City::Row& building, int block) {
    const auto type = BuildingTypeManager::Instance()->GetDataByID(building->GetType());
    Require(BuildingRules::MayStandOn(block, *type), "ErrorCode_WrongPlot");
}

// Takes the price of a building level, and returns the seconds that it takes to build. If `isInstant`, also takes the
// price of that time. Refuses if the player can't reach the level yet.
int PayForLevel(Player& player, const City::Row& target, bool isInstant) {
    City city(player);
    Require(bool(target), "ErrorCode_NoSuchThing");
    Require(city.IsUnlocked(target->GetType()), "ErrorCode_TypeLocked");
    for (const auto& need : BuildingRules::NeedsOf(*target))
        Require(city.HighestLevel(need.type) >= need.level, "ErrorCode_NeedsBuilding");
    Require(target->GetType() != BuildType::Ship ||
                MayShipGrow(player.Get<Msg::ShipLvLimitInfo>(), city.ShipLevel(), player.Now()),
            "ErrorCode_TooEarly");
    city.Pay(target->GetCostRSS());
    if (target->GetItemDate() > 0) PayWithItem(player, target->GetItemDate(), target->GetItemCount());
    const int seconds = city.Shorten(target->GetCostTime_S(), EffectId::BuildTimeAddition);
    if (isInstant) city.PayMoney(PriceOfTime(seconds - city.FreeTime()));
    return seconds;
}

void Raise(Player& player, JobType::Id kind, int block, const City::Row& target, bool isInstant) {
    isInstant ? City(player).RequireIdle(block, building) : RequireFreeQueue(player, block);
    const int seconds = PayForLevel(player, target, isInstant);
    if (isInstant)
        Finish(player, block, target->GetID());
    else
        StartJob(player, kind, block, target->GetID(), seconds);
}

}  // namespace

// ---- The player's records, of which the client holds a copy

static const Mirror<Msg::BuildingTypeUnlockList> unlockedTypes([](Player&, Msg::BuildingTypeUnlockList& first) {
    for (const auto& [id, type] : BuildingTypeManager::Instance()->GetAllDataDict())
        if (type->GetLockState() <= 0) first.BuildTypes.push_back(id);
});

static const Mirror<Msg::EffectList> effects([](Player& player, Msg::EffectList&) { City(player).SumEffects(); });

static const Mirror<Msg::BuildingList> buildings([](Player&, Msg::BuildingList& first) {
    for (const auto& start : ServerConfigManager::Instance()->GetInitBuilding())
        if (start.size() > 1)
            first.buildings.push_back(MakeRef(Msg::BuildingInfo{.blockId = start[0], .buildLevelId = start[1]}));
});

static const Mirror<Msg::UpgradeBuildingList> jobs;

// The highest level that the main ship, the central building of the city, can have at present. TellMilestones sets it
// by the milestones that the world has reached. A new player's record begins with the highest level of the tables.
static const Mirror<Msg::ShipLvLimitInfo> shipLimits([](Player&, Msg::ShipLvLimitInfo& first) {
    first.limitLevel = BuildingTypeManager::Instance()->GetDataByID(BuildType::Ship)->GetMaxLevel();
});

static const EffectSource ofBuildings([](Player& player, EffectSums& sums) {
    std::set<int> counted;
    City city(player);
    for (const auto& building : player.Get<Msg::BuildingList>().buildings) {
        const auto row = BuildingLevelManager::Instance()->GetDataByID(building->buildLevelId);
        if (!row || !counted.insert(city.BlocksOf(row->GetType(), building->blockId).front()).second) continue;
        sums.Add(row->GetEffect());
    }
});

static const OnEnter endLostJobs([](Player& player) {
    for (const auto& job : std::vector(Jobs(player)))
        if (job->blockId > 0 && !HasItsPlace(player, *job)) EndJob(player, job->blockId);
});

static const OnEnter sumUp([](Player& player) {
    UnlockTypes(player);
    City(player).SumEffects();
});

// ---- Items

static const SpeedUp ofBuilding(QuickUseId::SpeedUpBuilding, [](Player& player, int block, int seconds) {
    Msg::Job& job = JobOn(player, block);
    job.needTime = std::max(0, job.needTime - seconds);
    jobEnds.Start(player, block, job.starTimeTS + job.needTime);
});

static const ItemEffect secondCrew({ItemEffectId::SecondBuilder}, [](Player& player, const ItemUse& use) {
    auto& jobs = Jobs(player);
    auto hired = std::find_if(jobs.begin(), jobs.end(), [](const auto& job) { return job->queue_buy_time > 0; });
    if (hired == jobs.end()) hired = jobs.insert(jobs.end(), MakeRef<Msg::Job>());
    const auto now = static_cast<int32_t>(player.Now());
    if ((*hired)->expire <= now) (*hired)->queue_buy_time = (*hired)->expire = now;
    Add((*hired)->expire, use.amount);
});

// ---- Requests

static const Handler onCreateBuilding([](Player& player, const Msg::CreateBuilding& request) {
    City city(player);
    const auto target = BuildingLevelManager::Instance()->GetDataByID(request.buildId);
    Require(target && target->GetLevel() == 1, "ErrorCode_NoSuchThing");
    Require(city.Find(request.blockId) && !city.RowOn(request.blockId), "ErrorCode_PlotTaken");
    const auto type = BuildingTypeManager::Instance()->GetDataByID(target->GetType());
    const int count = city.Count(type->GetID()) + CountBeingBuilt(player, type->GetID());
    Require(count < BuildingRules::MostAt(city.ShipLevel(), *type), "ErrorCode_TooMany");
    RequirePlotFor(target, request.blockId);
    Raise(player, JobType::Create_Build, request.blockId, target, request.isInstant);
});

static const Handler onUpgradeBuilding([](Player& player, const Msg::UpgradeBuilding& request) {
    const auto current = Known(City(player).RowOn(request.blockId));
    Raise(player, JobType::Upgrading_Build, City(player).BlocksOf(current->GetType(), request.blockId).front(),
          BuildingLevelManager::Instance()->GetDataByID(current->GetID() + 1), request.isInstant);
});

static const Handler onCancelUpgradeBuilding([](Player& player, const Msg::CancelUpgradeBuilding& request) {
    const Msg::Job job = JobOn(player, request.blockId);
    RemoveJob(player, job.blockId);
    jobEnds.Stop(player, job.blockId);
    if (const auto target = BuildingLevelManager::Instance()->GetDataByID(job.id);
        target && job.jobType != JobType::Destory_Build)
        City(player).Refund(target->GetCostRSS(), ServerConfigManager::Instance()->GetInitCancelRatio());
});

static const Handler onInstantFinishBuilding([](Player& player, const Msg::InstantFinishBuilding& request) {
    // If the job has ended by itself while the request was on its way, the player has what the tap was for.
    if (const auto job = FindJob(player, request.blockId)) FinishAtOnce(player, *job);
});

static const Handler onDestoryBuild([](Player& player, const Msg::DestoryBuild& request) {
    const auto row = City(player).RowOn(request.blockId);
    const auto type = row ? BuildingTypeManager::Instance()->GetDataByID(row->GetType()) : nullptr;
    Require(type && type->GetCanRemove(), "ErrorCode_NoSuchThing");
    RequireFreeQueue(player, request.blockId);
    StartJob(player, JobType::Destory_Build, request.blockId, row->GetID(), row->GetRemoveTime());
});

static const Handler onCancelDestoryBuild([](Player& player, const Msg::CancelDestoryBuild& request) {
    Require(JobOn(player, request.blockId).jobType == JobType::Destory_Build, "ErrorCode_NoJob");
    RemoveJob(player, request.blockId);
    jobEnds.Stop(player, request.blockId);
});

static const Handler onInstantDestoryBuild([](Player& player, const Msg::InstantDestoryBuild& request) {
    const Msg::Job& job = JobOn(player, request.blockId);
    Require(job.jobType == JobType::Destory_Build, "ErrorCode_NoJob");
    FinishAtOnce(player, job);
});

static const Handler onSwapBlockBuilding([](Player& player, const Msg::SwapBlockBuilding& request) {
    City city(player);
    Msg::BuildingInfo *one = city.Find(request.blockId1), *other = city.Find(request.blockId2);
    Require(one && other && one != other, "ErrorCode_WrongPlot");
    const auto typeOn = [&](int block) {
        const auto row = city.RowOn(block);
        return row ? BuildingTypeManager::Instance()->GetDataByID(row->GetType()) : nullptr;
    };
    const auto type = typeOn(one->blockId), otherType = typeOn(other->blockId);
    Require(type && BuildingRules::MaySwap(*type, otherType ? *otherType : *type), "ErrorCode_WrongPlot");
    RequirePlotFor(city.RowOn(one->blockId), other->blockId);
    if (const auto back = other->buildLevelId ? city.RowOn(other->blockId) : BeingBuiltOn(player, other->blockId))
        RequirePlotFor(back, one->blockId);
    city.ChangeEffects([&] {
        std::swap(one->buildLevelId, other->buildLevelId);
        for (const auto& move : OnSwap::All()) move(player, one->blockId, other->blockId);
    });
});

static const ActionCounter opening(TaskKindId::OpenLand);

static const Handler onUnclockBlock([](Player& player, const Msg::UnclockBlock& request) {
    City city(player);
    const auto area = UnlockTableManager::Instance()->GetDataByID(request.Id);
    Require(area && !area->GetIncludeLand().empty() && !city.Find(area->GetIncludeLand().front()),
            "ErrorCode_NoSuchThing");
    Require(city.ShipLevel() >= area->GetUnlockLevel(), "ErrorCode_NeedsBuilding");
    city.Pay(area->GetCostRSS());
    city.Open(area->GetIncludeLand());
    opening.Count(player);
});

static const Handler onBuildingTypeUnlock([](Player& player, const Msg::BuildingTypeUnlock& request) {
    City city(player);
    const auto type = BuildingTypeManager::Instance()->GetDataByID(request.BuildType);
    Require(type && !city.IsUnlocked(type->GetID()), "ErrorCode_NoSuchThing");
    Require(city.ShipLevel() >= type->GetUnlockLV() &&
                (type->GetUnlockPreBuild() <= 0 || city.IsUnlocked(type->GetUnlockPreBuild())),
            "ErrorCode_NeedsBuilding");
    city.ChangeEffects([&] { player.Get<Msg::BuildingTypeUnlockList>().BuildTypes.push_back(type->GetID()); });
});

}  // namespace server
