#include "gds/ExpeditionMission.h"
#include "gds/HeroNew.h"
#include "gds/MainTask.h"
#include "gds/ServerConfig.h"
#include "gds/Vip.h"
#include "rules/EffectId.h"
#include "rules/FightRules.h"
#include "rules/MissionRules.h"
#include "rules/Prices.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/hero/Exploration.h"
#include "server/hero/Heroes.h"
#include "server/hero/Titan.h"
#include "server/player/Strength.h"
#include "server/social/BotPhrases.h"

// The missions of the campaign: which ones a player may fight, what they cost and what they bring.
namespace server {

namespace {

using Mission = Ovren::GDS::ExpeditionMission;

constexpr size_t kTeam = 3;
// In seconds: kCountDown passes before a battle begins. kClockLeeway is the tolerance when a battle's length is
// compared with the server's clock, because both are rounded. kWayToTheirBase is the shortest time in which a unit gets
// from its landing into range of the enemy's base.
constexpr int kCountDown = 4, kClockLeeway = 2, kWayToTheirBase = 3;

// The mission that the player is fighting. It stays after a defeat, because the player may then try again.
struct RunningMission {
    int32_t mission = 0;  // id of the mission; 0 means none
    std::vector<int32_t> heroes;
    bool hasTitan = false;
    int64_t since = 0;
    BOUND_RECORD(RunningMission)
};
BIND(RunningMission, mission, heroes, hasTitan, since)

Ref<Msg::Expedition> Find(Player& player, int id) {
    return FindWith(player.Get<Msg::ExpeditionList>().expeditions, &Msg::Expedition::id, id);
}

Ref<Msg::Expedition> RecordOf(Player& player, const Mission& mission) {
    if (const auto known = Find(player, mission.GetID())) return known;
    const auto first = MakeRef(Msg::Expedition{.id = mission.GetID(), .count = mission.GetChallengelimit()});
    player.Get<Msg::ExpeditionList>().expeditions.push_back(first);
    return first;
}

int CountStars(const Ref<Msg::Expedition>& record) {
    return record ? static_cast<int>(std::ranges::count_if(record->star, [](int star) { return star > 0; })) : 0;
}

// Refuses unless the player may fight this mission now, and has the attempts and the stamina for `times` victories.
Ref<Mission> RequireOpen(Player& player, int id, int times = 1) {
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(id);
    Require(mission && mission->GetType() >= ExpeditionMissionType::Normal &&
                mission->GetType() <= ExpeditionMissionType::Once,
            "ErrorCode_NoSuchThing");
    Require(id <= player.Get<Msg::ExpeditionList>().curExpeditionId, "ErrorCode_MissionLocked");
    Require(City(player).ShipLevel() >= mission->GetNeedCityLevel(), "ErrorCode_LevelTooLow");
    Require(mission->GetType() != ExpeditionMissionType::Once || CountStars(Find(player, id)) == 0,
            "ErrorCode_AlreadyDone");
    Require(mission->GetType() != ExpeditionMissionType::Limited || RecordOf(player, *mission)->count >= times,
            "ErrorCode_NoAttempts");
    Require(player.Get<Msg::StrengthData>().curStrength >= times * mission->GetCostStrength(), "ErrorCode_NoStamina");
    return mission;
}

// Returns whether a running event or one of the player's tasks asks for a victory in this mission.
bool IsAskedFor(Player& player, int mission) {
    const auto isForIt = [&](const auto& task) {
        const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
        return row && row->GetTaskTarget() == TaskKindId::WinMission && row->GetTaskTargetParameter().at(0) == mission;
    };
    if (std::ranges::any_of(player.Get<Msg::MainTasks>().Tasks, isForIt) ||
        std::ranges::any_of(player.Get<Msg::StoryTasks>().Tasks, isForIt))
        return true;
    return std::ranges::any_of(player.Get<Msg::ActivityCenterData>().activity, [&](const auto& event) {
        return std::ranges::any_of(event->Tasks, [&](const auto& task) {
            return task->taskType == TaskKindId::WinMission && task->param.at(0) == mission;
        });
    });
}

// Refuses a rematch whose enemy has left.
void RequireAskedFor(Player& player, int mission) {
    Require(!IsRematch(mission) || IsAskedFor(player, mission), "ErrorCode_TargetGone");
}

bool Has(const std::vector<int32_t>& ids, int id) { return std::ranges::count(ids, id) > 0; }

// Refuses a victory that can't have happened. The server knows the battle only from the player's report, because it
// runs on the device. A unit of the player must have been on the field, and the battle long enough for it to cross the
// field. The battle may have taken longer than `duringTime` says, because its clock stops during a pause.
void RequirePossible(const Player& player, const RunningMission& battle, const Mission& mission,
                     const Msg::EndPve& report) {
    Require(report.duringTime >= 0 && report.duringTime <= mission.GetCombatTime() / 1000, "ErrorCode_TooMany");
    Require(battle.since + kCountDown + report.duringTime <= player.Now() + kClockLeeway, "ErrorCode_TooEarly");
    Require(report.duringTime >= kWayToTheirBase, "ErrorCode_TooEarly");
    bool isSomebodyThere = mission.GetHeroInField();
    for (int last = 0; const auto& action : report.actions) {
        Require(std::exchange(last, action->sec) <= action->sec && last <= report.duringTime, "ErrorCode_TooEarly");
        using enum Msg::PveActionType;
        const auto type = action->actionType;
        Require(type != CallSoldier || Has(mission.GetPlayerSoldier(), action->actId), "ErrorCode_NoSuchThing");
        Require(type != CallHero || Has(battle.heroes, action->actId), "ErrorCode_NoHero");
        Require(type != CallTitan || battle.hasTitan, "ErrorCode_NoSuchThing");
        isSomebodyThere |= type == CallSoldier || type == CallHero || type == CallTitan;
    }
    Require(isSomebodyThere, "ErrorCode_NoHero");
}

// Takes the stamina and the attempts that `times` victories cost.
void Pay(Player& player, const Mission& mission, int times) {
    Strength(player, Strength::Missions).Spend(times * mission.GetCostStrength());
    if (mission.GetType() == ExpeditionMissionType::Limited) RecordOf(player, mission)->count -= times;
}

// Returns the id of the next mission, which may be in the next chapter. For the last mission of the campaign, returns
// its own id.
int After(const Mission& mission) {
    const int id = mission.GetID();
    for (const int next : {id + 1, (id / 100 + 1) * 100 + 1})
        if (const auto row = ExpeditionMissionManager::Instance()->GetDataByID(next))
            if (row->GetType() <= ExpeditionMissionType::Once) return next;
    return id;
}

OrderedMap<int32_t, int32_t> FirstRewards(const Mission& mission) {
    OrderedMap<int32_t, int32_t> rewards;
    const auto &items = mission.GetFirstAward(), &counts = mission.GetFirstNum();
    for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        if (items[i] > 0) rewards.Set(items[i], counts[i]);
    return rewards;
}

// Adds the stars of a new victory to those that the player has already earned in this mission.
void AddStars(Msg::Expedition& record, const std::vector<int32_t>& stars) {
    record.star.resize(std::max(record.star.size(), stars.size()));
    for (size_t goal = 0; goal < stars.size(); ++goal) record.star[goal] = std::max(record.star[goal], stars[goal]);
}

}  // namespace

static const ActionCounter winning(TaskKindId::WinAnyMissions), winningAgain(TaskKindId::WinAgain);
static const TaskKind winThis(TaskKindId::WinMission, [](Player& player, const std::vector<int32_t>& parameters) {
    const int first = CountStars(Find(player, parameters.at(0))) > 0 ? 1 : 0;
    return first + TaskKind::Reached(player, {TaskKindId::WinAgain, {parameters.at(0), 1}});
});

// ---- Victories by a rule, for which events have tasks

static const ActionCounter withHero(TaskKindId::WinWithHero), withoutTitan(TaskKindId::WinWithoutTitan),
    inPairs(TaskKindId::WinInPairs), withAllStars(TaskKindId::WinAllStars), asCombo(TaskKindId::WinAsCombo);

// Counts a victory for each rule that the player has kept.
static void CountByRules(Player& player, const RunningMission& battle, const Msg::EndPveResult& result) {
    if (!FightRules::IsRecent(battle.mission, player.Get<Msg::ExpeditionList>().curExpeditionId)) return;
    for (const int hero : battle.heroes)
        withHero.Count(player, 1, HeroNewManager::Instance()->GetDataByID(hero)->GetHeroFragment());
    const auto isKept = [&](int kind) { return *FightRules::IsKept({kind, {1}}, battle.heroes, battle.hasTitan); };
    if (isKept(TaskKindId::WinWithoutTitan)) withoutTitan.Count(player);
    if (isKept(TaskKindId::WinInPairs)) inPairs.Count(player);
    if (isKept(TaskKindId::WinAsCombo)) asCombo.Count(player);
    if (std::ranges::count(result.star, 0) == 0) withAllStars.Count(player);
}

static const Beginning<Msg::ExpeditionList> campaign([](Player&, Msg::ExpeditionList& first) {
    first.curExpeditionId = kFirstMission;
});

// The client gets the whole list when the player enters, when a mission opens, and at midnight. Otherwise it gets only
// the missions that change.
static const OnEnter comes([](Player& player) {
    auto& campaign = player.Get<Msg::ExpeditionList>();
    // The current mission has only been won if it was the last one. An update may have brought a mission after it.
    const auto current = ExpeditionMissionManager::Instance()->GetDataByID(campaign.curExpeditionId);
    if (current && CountStars(Find(player, current->GetID())) > 0) campaign.curExpeditionId = After(*current);
    player.Push(campaign);
});

static const OnNewDay newAttempts([](Player& player) {
    auto& campaign = player.Get<Msg::ExpeditionList>();
    for (const auto& record : campaign.expeditions) {
        const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(record->id);
        record->count = mission ? mission->GetChallengelimit() : 0;
        record->buyCount = 0;
    }
    player.Push(campaign);
});

// ---- Battles ----

static const Handler onStartPve([](Player& player, const Msg::StartPve& request) {
    const auto mission = RequireOpen(player, request.expeditionId);
    RequireAskedFor(player, request.expeditionId);
    const std::set<int32_t> heroes(request.heros.begin(), request.heros.end());
    Require(!heroes.empty(), "ErrorCode_NoHero");
    Require(heroes.size() == request.heros.size() && heroes.size() <= kTeam, "ErrorCode_TooMany");
    for (const int hero : heroes) Heroes(player).Get(hero);
    Require(!request.titanInBattle || mission->GetTitanInBattle(), "ErrorCode_NoSuchThing");
    if (request.titanInBattle) Titan(player).Spend(ServerConfigManager::Instance()->GetTitanEnergyConsumptionPve());
    player.Get<RunningMission>() = {.mission = request.expeditionId,
                                    .heroes = request.heros,
                                    .hasTitan = request.titanInBattle,
                                    .since = player.Now()};
});

static const Handler onStartBattle([](Player&, const Msg::StartBattle&) {});
static const Handler onRemovePve([](Player& player, const Msg::RemovePve&) { player.Get<RunningMission>() = {}; });

// Ends a mission. Only a victory costs stamina and attempts, and brings rewards.
static const Handler onEndPve([](Player& player, const Msg::EndPve& request) {
    const RunningMission battle = player.Get<RunningMission>();
    const bool isWon = request.result == static_cast<int32_t>(EndBattleType::Win);
    // If the response to a victory was lost with the connection, the client repeats the request. It gets the response
    // again, but the player gets no second reward.
    if (battle.mission == 0 && isWon && request == player.Get<Msg::EndPve>()) return player.Get<Msg::EndPveResult>();
    Require(battle.mission > 0, "ErrorCode_TooEarly");
    Msg::EndPveResult result;
    if (!isWon) return result;

    const auto mission = RequireOpen(player, battle.mission);
    RequirePossible(player, battle, *mission, request);
    Pay(player, *mission, 1);
    const auto record = RecordOf(player, *mission);
    const auto fallen = std::ranges::count_if(battle.heroes, [&](int hero) { return !Has(request.heros, hero); });
    result.star = {1, fallen <= mission->GetMissionHeroDead(), request.duringTime <= mission->GetMissionLessTime()};
    result.rewards = CountStars(record) == 0 ? FirstRewards(*mission) : Bag::ContentsOf(mission->GetDropGroup());
    Bag(player).Give(result.rewards);
    for (const int id : battle.heroes) {
        Msg::Hero& hero = Heroes(player).Get(id);
        Heroes(player).AddExperience(hero, mission->GetHeroExp());
        result.heroExp.Set(id, mission->GetHeroExp());
    }
    if (CountStars(record) > 0) winningAgain.Count(player, 1, battle.mission);
    CountByRules(player, battle, result);
    AddStars(*record, result.star);
    player.Get<RunningMission>() = {};

    auto& campaign = player.Get<Msg::ExpeditionList>();
    if (campaign.curExpeditionId == battle.mission && After(*mission) != battle.mission) {
        campaign.curExpeditionId = After(*mission);
        if (campaign.curExpeditionId / 100 != battle.mission / 100) LetAllySpeak(player, kWonChapter);
        player.Push(campaign);
        OpenExplorations(player);
    } else {
        player.Push(*record);
    }
    winning.Count(player);
    player.Get<Msg::EndPve>() = request;
    player.Get<Msg::EndPveResult>() = result;
    return result;
});

// ---- Missions with all stars, which can be won without a fight ----

static const Handler onSweepPve([](Player& player, const Msg::SweepPve& request) {
    Require(request.count > 0 && request.count <= kMaxSweeps, "ErrorCode_TooMany");
    const auto mission = RequireOpen(player, request.id, request.count);
    RequireAskedFor(player, request.id);
    const auto record = RecordOf(player, *mission);
    Require(!record->star.empty() && CountStars(record) == std::ssize(record->star), "ErrorCode_NotOpen");
    Pay(player, *mission, request.count);

    OrderedMap<int32_t, int32_t> rewards = Bag::ContentsOf(mission->GetDropGroup());
    const auto &notes = mission->GetQuickBattleHeroExpItemID(), &counts = mission->GetQuickBattleHeroExpItemNum();
    for (size_t i = 0; i < std::min(notes.size(), counts.size()); ++i) AddTo(rewards, notes[i], counts[i]);
    Msg::SweepResult result;
    for (int round = 0; round < request.count; ++round) {
        Bag(player).Give(rewards);
        result.rewards.push_back(MakeRef<Msg::SweepReward>());
        for (const auto& [item, count] : rewards)
            result.rewards.back()->rewards.push_back(MakeRef(Msg::BagInfo{.id = item, .count = count}));
    }
    player.Push(*record);
    winningAgain.Count(player, request.count, request.id);
    winning.Count(player, request.count);
    return result;
});

static const Handler onBuyPveCount([](Player& player, const Msg::BuyPveCount& request) {
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(request.expeditionId);
    Require(mission && mission->GetType() == ExpeditionMissionType::Limited, "ErrorCode_NoSuchThing");
    Require(request.expeditionId <= player.Get<Msg::ExpeditionList>().curExpeditionId, "ErrorCode_MissionLocked");
    RequireAskedFor(player, request.expeditionId);
    const auto record = RecordOf(player, *mission);
    Require(record->buyCount < City(player).Effect(EffectId::LimitBuyCount), "ErrorCode_LimitReached");
    City(player).PayMoney(PriceOfAttempt(record->buyCount));
    ++record->buyCount;
    ++record->count;
    player.Push(*record);
});

}  // namespace server
