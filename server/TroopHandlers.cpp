#include "gds/Army.h"
#include "gds/ServerConfig.h"
#include "msg/troop.h"
#include "server/City.h"
#include "server/Power.h"
#include "tables/Prices.h"

namespace server {

namespace {

constexpr int kTraining = 3;                                     // as a kind of job
constexpr int kSpeed = 1201, kLimit = 1202;                      // effects for all barracks
constexpr int kSpeedOfBarracks = 1191, kLimitOfBarracks = 1196;  // and for one kind, with its building type added

auto& Jobs(Player& player) { return player.Get<Msg::TrainingTroopList>().jobList; }

Msg::Job& JobOn(Player& player, int block) {
    for (const auto& job : Jobs(player))
        if (job->blockId == block) return *job;
    throw Refusal("ErrorCode_NoJob");
}

Msg::Job TakeJob(Player& player, int block) {
    const Msg::Job job = JobOn(player, block);
    std::erase_if(Jobs(player), [block](const auto& each) { return each->blockId == block; });
    return job;
}

bool IsBusy(Player& player, int block) {
    const auto isThere = [block](const auto& job) { return job->blockId == block; };
    return std::ranges::any_of(Jobs(player), isThere) ||
           std::ranges::any_of(player.Get<Msg::UpgradeBuildingList>().jobList, isThere);
}

void AddSoldiers(Player& player, int kind, int count) {
    auto& soldiers = player.Get<Msg::SoldierList>().soldiers;
    const int32_t* before = soldiers.Find(kind);
    soldiers.Set(kind, (before ? *before : 0) + count);
    SumPower(player);
}

std::vector<int64_t> CostOf(const Ovren::GDS::Army& kind, int count) {
    std::vector<int64_t> costs = kind.GetCostRSS();
    for (int64_t& cost : costs) cost *= count;
    return costs;
}

}  // namespace

static const Mirror<Msg::SoldierList> soldiers([](Player&, Msg::SoldierList& first) {
    const auto& arms = ServerConfigManager::Instance()->GetInitialArms();
    for (size_t i = 0; i + 1 < arms.size(); i += 2) first.soldiers.Set(arms[i], arms[i + 1]);
});

static const Mirror<Msg::TrainingTroopList> training;

static const PowerSource ofSoldiers(&Msg::PlayerTgS2C::SoldierPower, [](Player& player) {
    int64_t sum = 0;
    for (const auto& [id, count] : player.Get<Msg::SoldierList>().soldiers)
        if (const auto kind = ArmyManager::Instance()->GetDataByID(id)) sum += int64_t{kind->GetPower()} * count;
    return sum;
});

static const Handler train(RouteName::TrainTroops, [](Player& player, const Msg::TrainTroops& request) {
    City city(player);
    const auto barracks = city.RowOn(request.blockId);
    const auto kind = ArmyManager::Instance()->GetDataByID(request.troopId);
    Require(barracks && kind && kind->GetIsPlayer() && kind->GetBuildId() == barracks->GetType(),
            "ErrorCode_NoSuchThing");
    Require(request.TrainType == 0, "ErrorCode_NotOpen");
    Require(barracks->GetLevel() >= kind->GetBuildLevel(), "ErrorCode_NeedsBuilding");
    Require(!IsBusy(player, request.blockId), "ErrorCode_Busy");
    const int most = city.Effect(kLimit) + city.Effect(kLimitOfBarracks + barracks->GetType());
    Require(request.count > 0 && request.count <= most, "ErrorCode_LimitReached");

    city.Pay(CostOf(*kind, request.count));
    const int seconds =
        city.Shorten(kind->GetCostTime_S() * request.count, kSpeed, kSpeedOfBarracks + barracks->GetType());
    if (request.instant) {
        city.PayMoney(PriceOfTime(seconds));
        AddSoldiers(player, request.troopId, request.count);
    } else {
        Jobs(player).push_back(MakeRef<Msg::Job>(Msg::Job{.id = request.troopId,
                                                          .jobType = kTraining,
                                                          .starTimeTS = player.Now(),
                                                          .blockId = request.blockId,
                                                          .count = request.count,
                                                          .needTime = seconds,
                                                          .preNeedTime = seconds}));
    }
    return Msg::TrainTroopsResult{.time = seconds};
});

static const Handler cancel(RouteName::CancelTraining, [](Player& player, const Msg::CancelTraining& request) {
    const Msg::Job job = TakeJob(player, request.blockId);
    const auto kind = ArmyManager::Instance()->GetDataByID(job.id);
    City(player).Refund(CostOf(*kind, job.count), ServerConfigManager::Instance()->GetInitCancelRatio());
});

static const Handler finish(RouteName::InstantTraining, [](Player& player, const Msg::InstantTraining& request) {
    Msg::Job& job = JobOn(player, request.blockId);
    const auto passed = static_cast<int32_t>(player.Now() - job.starTimeTS);
    City(player).PayMoney(PriceOfTime(job.needTime - passed));
    job.needTime = std::min(job.needTime, passed);
});

static const Handler gain(RouteName::GainTroops, [](Player& player, const Msg::GainTroops& request) {
    const Msg::Job job = TakeJob(player, request.blockId);
    Require(job.starTimeTS + job.needTime <= player.Now(), "ErrorCode_TooEarly");
    AddSoldiers(player, job.id, job.count);
});

}  // namespace server
