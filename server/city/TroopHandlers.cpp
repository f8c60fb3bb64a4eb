#include "gds/Army.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/JobType.h"
#include "rules/Prices.h"
#include "rules/QuickUseId.h"
#include "rules/TaskKindId.h"
#include "rules/TroopPrice.h"
#include "server/alliance/Alliance.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Skills.h"
#include "server/city/Troops.h"
#include "server/events/Tasks.h"
#include "server/player/Power.h"

namespace server {

namespace {

using Kind = Ref<Ovren::GDS::Army>;

// The kind of the soldiers who are being promoted in one barracks. If the promotion is cancelled, they become this kind
// again.
struct Promotion {
    int block = 0, kind = 0;
    BOUND_RECORD(Promotion)
};
BIND(Promotion, block, kind)
struct Promotions {
    std::vector<Promotion> list;
    BOUND_RECORD(Promotions)
};
BIND(Promotions, list)

// How many soldiers of each type the player has ever trained, and the power of all soldiers that the player has ever
// got.
struct Trained {
    std::vector<int> ofType;
    int64_t power = 0;
    BOUND_RECORD(Trained)
};
BIND(Trained, ofType, power)

int CountTrained(Player& player, int type) {
    const auto& counts = player.Get<Trained>().ofType;
    return type >= 0 && type < static_cast<int>(counts.size()) ? counts[type] : 0;
}

int64_t PowerOf(const Ovren::GDS::Army& kind, int count) { return TroopPower({{kind.GetID(), count}}); }

// Adds new or promoted soldiers to the city, and counts the power that they bring. `before` is the kind that promoted
// soldiers had before, or nothing for new soldiers. The caller must already have taken the soldiers of the old kind out
// of the city.
void Enlist(Player& player, const Kind& before, const Ovren::GDS::Army& kind, int count) {
    player.Get<Trained>().power += PowerOf(kind, count) - (before ? PowerOf(*before, count) : 0);
    AddTroops(player, kind.GetID(), count);
}

void EndTraining(Player& player, const Kind& before, const Ovren::GDS::Army& kind, int count) {
    auto& counts = player.Get<Trained>().ofType;
    counts.resize(std::max<size_t>(counts.size(), kind.GetUnitType() + 1));
    Add(counts[kind.GetUnitType()], count);
    Enlist(player, before, kind, count);
    CountForAlliance(player, TaskKindId::TrainAny, count);
    RefreshTasks(player);
}

auto& Trainings(Player& player) { return player.Get<Msg::TrainingTroopList>().jobList; }

Msg::Job& TrainingOn(Player& player, int block) {
    return *Known(FindWith(Trainings(player), &Msg::Job::blockId, block), "ErrorCode_NoJob");
}

Msg::Job TakeJob(Player& player, int block) {
    const Msg::Job job = TrainingOn(player, block);
    std::erase_if(Trainings(player), [block](const auto& each) { return each->blockId == block; });
    return job;
}

// Returns the kind that the soldiers in the barracks on this block had before their promotion, and deletes the entry
// about it. Returns nothing if they are new soldiers.
Kind TakePromotedFrom(Player& player, int block) {
    auto& promotions = player.Get<Promotions>().list;
    const auto found = std::ranges::find(promotions, block, &Promotion::block);
    if (found == promotions.end()) return nullptr;
    const Kind kind = ArmyManager::Instance()->GetDataByID(found->kind);
    promotions.erase(found);
    return kind;
}

// Ends the training on this block, and adds its soldiers to the city.
void Collect(Player& player, int block) {
    const Msg::Job job = TakeJob(player, block);
    const Kind before = TakePromotedFrom(player, block);
    EndTraining(player, before, *ArmyManager::Instance()->GetDataByID(job.id), job.count);
}

TroopPrice PriceOf(const Kind& before, const Ovren::GDS::Army& kind, int count) {
    return before ? TroopPrice::OfPromotion(*before, kind, count) : TroopPrice::OfTraining(kind, count);
}

Kind BestKind(const Ovren::GDS::BuildingLevel& barracks) {
    Kind best;
    for (const auto& [id, kind] : ArmyManager::Instance()->GetAllDataDict())
        if (kind->GetIsPlayer() && kind->GetBuildId() == barracks.GetType() &&
            kind->GetBuildLevel() <= barracks.GetLevel() && (!best || kind->GetUnitRank() > best->GetUnitRank()))
            best = kind;
    return best;
}

const BlockWork training([](Player& player, int block) {
    return bool(FindWith(Trainings(player), &Msg::Job::blockId, block));
});

}  // namespace

void AddTroops(Player& player, int kind, int count) {
    AddTo(player.Get<Msg::SoldierList>().soldiers, kind, count);
    SumPower(player);
}

void AddTroops(Player& player, const Troops& troops) {
    for (const auto& [kind, count] : troops) AddTroops(player, kind, count);
}

int64_t PowerOfRecruits(Player& player) { return player.Get<Trained>().power; }

void TakeTroops(Troops& from, int kind, int count) {
    int32_t* held = from.Find(kind);
    Require(held && count > 0 && count <= *held, "ErrorCode_NotEnoughTroops");
    *held -= count;
    if (*held == 0) from.Remove(kind);
}

static const Mirror<Msg::SoldierList> soldiers([](Player&, Msg::SoldierList& first) {
    const auto& arms = ServerConfigManager::Instance()->GetInitialArms();
    for (size_t i = 0; i + 1 < arms.size(); i += 2) first.soldiers.Set(arms[i], arms[i + 1]);
});

static const Mirror<Msg::TrainingTroopList> trainings;

static const PowerSource ofSoldiers(&Msg::PlayerTgS2C::SoldierPower,
                                    [](Player& player) { return TroopPower(player.Get<Msg::SoldierList>().soldiers); });
// During a promotion, soldiers count with the power of their old kind.
static const PowerSource ofPromoted(&Msg::PlayerTgS2C::SoldierPower, [](Player& player) {
    int64_t sum = 0;
    for (const Promotion& promotion : player.Get<Promotions>().list)
        for (const auto& job : Trainings(player))
            if (job->blockId == promotion.block) sum += TroopPower({{promotion.kind, job->count}});
    return sum;
});

static const TaskKind trainType(TaskKindId::Train, [](Player& player, const std::vector<int32_t>& parameters) {
    return CountTrained(player, parameters.at(0));
});
static const TaskKind trainAny(TaskKindId::TrainAny, [](Player& player, const std::vector<int32_t>&) {
    const auto& counts = player.Get<Trained>().ofType;
    return std::accumulate(counts.begin(), counts.end(), int64_t{0});
});

static const TaskKind muster(TaskKindId::Muster, [](Player& player, const std::vector<int32_t>& parameters) {
    int64_t sum = 0;
    for (const auto& [kind, count] : player.Get<Msg::SoldierList>().soldiers)
        if (const auto row = ArmyManager::Instance()->GetDataByID(kind); row && row->GetUnitType() == parameters.at(0))
            sum += count;
    return sum;
});

// A skill that gives the player `value` soldiers at once, of the best kind that any of the player's barracks can train.
static const SkillEffect volunteers(EffectId::Volunteers, [](Player& player, int value, SkillGifts& gifts) {
    Kind best;
    for (const auto& building : player.Get<Msg::BuildingList>().buildings) {
        const auto barracks = City(player).RowOn(building->blockId);
        const Kind kind = barracks ? BestKind(*barracks) : nullptr;
        if (kind && (!best || kind->GetUnitRank() > best->GetUnitRank())) best = kind;
    }
    Require(bool(best), "ErrorCode_NeedsBuilding");
    Enlist(player, nullptr, *best, value);
    gifts.Add(SkillGifts::Troops, best->GetID(), value);
});

static const SpeedUp ofTraining(QuickUseId::SpeedUpTraining, [](Player& player, int block, int seconds) {
    Msg::Job& job = TrainingOn(player, block);
    job.needTime = std::max(0, job.needTime - seconds);
});

static const Handler onTrainTroops([](Player& player, const Msg::TrainTroops& request) {
    City city(player);
    const auto barracks = city.RowOn(request.blockId);
    const Kind asked = ArmyManager::Instance()->GetDataByID(request.troopId);
    Require(barracks && asked && asked->GetIsPlayer() && asked->GetBuildId() == barracks->GetType(),
            "ErrorCode_NoSuchThing");
    const bool isPromotion = request.TrainType == TrainType::Promote;
    const Kind before = isPromotion ? asked : nullptr, kind = isPromotion ? BestKind(*barracks) : asked;
    Require(kind && barracks->GetLevel() >= kind->GetBuildLevel(), "ErrorCode_NeedsBuilding");
    Require(kind != before, "ErrorCode_TopLevel");
    city.RequireIdle(request.blockId, training);
    const int most =
        city.Effect(EffectId::TrainTroopLimit) + city.Effect(EffectId::TrainLimitOfBarracks + barracks->GetType());
    Require(request.count > 0 && request.count <= most, "ErrorCode_TooMany");

    if (before) TakeTroops(player.Get<Msg::SoldierList>().soldiers, before->GetID(), request.count);
    const TroopPrice price = PriceOf(before, *kind, request.count);
    city.Pay(price.resources);
    const int seconds =
        city.Shorten(price.seconds, EffectId::TrainTroopAddition, EffectId::TrainSpeedOfBarracks + barracks->GetType());
    if (request.instant) {
        city.PayMoney(PriceOfTime(seconds));
        EndTraining(player, before, *kind, request.count);
        return Msg::TrainTroopsResult{.time = seconds};
    }
    Trainings(player).push_back(MakeRef(Msg::Job{.id = kind->GetID(),
                                                 .jobType = before ? JobType::Promotion : JobType::Training_Troop,
                                                 .starTimeTS = player.Now(),
                                                 .blockId = request.blockId,
                                                 .count = request.count,
                                                 .needTime = seconds,
                                                 .preNeedTime = seconds}));
    if (before) player.Get<Promotions>().list.push_back({request.blockId, before->GetID()});
    SumPower(player);
    return Msg::TrainTroopsResult{.time = seconds};
});

static const OnSwap moveJobs([](Player& player, int one, int other) {
    for (const auto& job : Trainings(player)) job->blockId = AfterSwap(job->blockId, one, other);
    for (Promotion& promotion : player.Get<Promotions>().list) promotion.block = AfterSwap(promotion.block, one, other);
});

static const Handler onCancelTraining([](Player& player, const Msg::CancelTraining& request) {
    const Msg::Job job = TakeJob(player, request.blockId);
    const Kind before = TakePromotedFrom(player, request.blockId);
    if (before) AddTroops(player, before->GetID(), job.count);
    const TroopPrice price = PriceOf(before, *ArmyManager::Instance()->GetDataByID(job.id), job.count);
    City(player).Refund(price.resources, ServerConfigManager::Instance()->GetInitCancelRatio());
});

static const Handler onInstantTraining([](Player& player, const Msg::InstantTraining& request) {
    Msg::Job& job = TrainingOn(player, request.blockId);
    const auto passed = static_cast<int32_t>(player.Now() - job.starTimeTS);
    City(player).PayMoney(PriceOfTime(job.needTime - passed));
    job.needTime = std::min(job.needTime, passed);
});

static const Handler onGainTroops([](Player& player, const Msg::GainTroops& request) {
    const Msg::Job& job = TrainingOn(player, request.blockId);
    Require(job.starTimeTS + job.needTime <= player.Now(), "ErrorCode_TooEarly");
    Collect(player, request.blockId);
});

// Ends trainings whose barracks are missing, which is possible if the list of buildings was restored from an older
// copy. Otherwise such a training would keep its block busy for ever.
static const OnEnter comeWithoutBarracks([](Player& player) {
    for (const auto& job : std::vector(Trainings(player))) {
        const auto barracks = City(player).RowOn(job->blockId);
        if (!barracks || !BestKind(*barracks)) Collect(player, job->blockId);
    }
});

static const Handler onDismissTroops([](Player& player, const Msg::DismissTroops& request) {
    TakeTroops(player.Get<Msg::SoldierList>().soldiers, request.id, request.count);
    SumPower(player);
});

}  // namespace server
