/*
 * Deals exploration tasks to a player, sends heroes out on them for a time and pays the rewards.
 * Tasks, bonuses and the counters for new deals share one ArchaeologysTaskList. A task goes from
 * none to progressing when heroes start, to canGetReward through a timer or a payment, and to
 * hadGottenReward when the player collects; cancelling leads back to none. A collected task keeps
 * its slot until a timer or the player's request deals anew. OpenExplorations has to store the
 * bonuses before tasks are dealt, since the number of slots depends on them.
 */
#include "gds/BuffState.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroArchaeology.h"
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/HeroStatus.h"
#include "rules/MissionRules.h"
#include "rules/OfficeRules.h"
#include "rules/Prices.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/hero/Exploration.h"
#include "server/hero/Heroes.h"
#include "server/hero/Weights.h"
#include "server/host/Handler.h"
#include "server/player/Power.h"

namespace server {
namespace {

Msg::ArchaeologysTaskList& Explorations(Player& player) { return player.Get<Msg::ArchaeologysTaskList>(); }

// The states are those in which the caller's action is allowed. An unknown task and a task in
// another state get the same refusal, so callers need no check of their own.
Msg::ArchaeologysTask& ExplorationOf(Player& player, int64_t id,
                                     std::initializer_list<ArchaeologysTaskState::Id> states) {
    for (const auto& task : Explorations(player).Tasks)
        if (task->TaskId == id && std::ranges::count(states, task->State) > 0) return *task;
    throw Refusal("ErrorCode_NoSuchThing");
}

int ExplorationBuff(Player& player, int effect) {
    const auto buff = FindWith(Explorations(player).Buffs, &Msg::ArchaeologysBuff::Id, effect);
    return buff ? buff->Value : 0;
}

// Returns whether the player has enough heroes for the task, and heroes for each of its conditions.
bool HasExplorersFor(Player& player, const Ovren::GDS::HeroArchaeology& row) {
    const auto& heroes = player.Get<Msg::HeroInfo>().heros;
    // Each condition is counted separately over the whole crew, so one hero may serve several
    // conditions, and heroes who are out exploring count too.
    return std::ssize(heroes) >= row.GetHeroNumTotal() &&
           std::ranges::all_of(OfficeRules::DemandsOf(row), [&](const auto& demand) {
        return std::ranges::count_if(heroes, [&](const auto& hero) { return demand.IsMetBy(*hero); }) >= demand.heroes;
    });
}

// Fills the free slots with exploration tasks. Tasks for which the player lacks the heroes come only if there are no
// others, and tasks in `justHad`, which the player had just before, come last. If `isFirst`, the first task is one
// that any heroes can do.
void DealExplorations(Player& player, bool isFirst, const std::vector<int>& justHad = {}) {
    auto& tasks = Explorations(player).Tasks;
    const int reached = player.Get<Msg::ExpeditionList>().curExpeditionId;
    std::vector<Ref<Ovren::GDS::HeroArchaeology>> possible, again, tooHard;
    // Tasks still in the list are skipped, so that none fills two slots. `justHad` is tested
    // before the heroes, so a task in it goes to `again` even if it is too hard.
    for (const auto& [id, row] : HeroArchaeologyManager::Instance()->GetAllDataDict())
        if (row->GetUnlockMission() <= reached && !FindWith(tasks, &Msg::ArchaeologysTask::TaskId, id))
            (std::ranges::count(justHad, id) > 0 ? again
             : HasExplorersFor(player, *row)     ? possible
                                                 : tooHard)
                .push_back(row);
    const int slots = OfficeRules::MostTasks(ExplorationBuff(player, EffectId::HeroExploreTaskNumEffect));
    while (std::ssize(tasks) < slots) {
        // With 4 free slots, 1 possible task, 2 too hard and 3 just had, the player gets the
        // possible one, both hard ones and one of the last three.
        if (possible.empty()) possible.swap(tooHard);
        if (possible.empty()) possible.swap(again);
        if (possible.empty()) return;
        // The exchange clears `isFirst` on its first use, so the fixed task fills one slot and
        // weights decide the others.
        const auto row = std::exchange(isFirst, false)
                             ? HeroArchaeologyManager::Instance()->GetDataByID(
                                   ServerConfigManager::Instance()->GetFirstHeroArchaeologyId())
                             : PickByWeight(possible);
        std::erase(possible, row);
        tasks.push_back(MakeRef(Msg::ArchaeologysTask{.TaskId = row->GetID()}));
        // The reward is settled when the task is dealt. Collecting pays this stored list and
        // doesn't consult the drop group again.
        for (const auto& [item, count] : Bag::ContentsOf(row->GetDropGroup()))
            tasks.back()->Reward.push_back(MakeRef(Msg::DropItem{.Id = item, .Count = count}));
    }
}

// Returns whether a new task may replace this one: only if no heroes are exploring for it and no reward waits to be
// collected.
bool IsReplaceable(const Ref<Msg::ArchaeologysTask>& task) {
    return task->State == ArchaeologysTaskState::none || task->State == ArchaeologysTaskState::hadGottenReward;
}

void DealAnew(Player& player) {
    auto& tasks = Explorations(player).Tasks;
    std::vector<int> justHad;
    // The IDs must be noted before the erasure, or the deal below couldn't tell which tasks the
    // player has just lost.
    for (const auto& task : tasks) justHad.push_back(task->TaskId);
    std::erase_if(tasks, IsReplaceable);
    DealExplorations(player, /*isFirst=*/false, justHad);
}

// Declared early because the timer below calls it, while it starts that same timer.
void BeginHalfDay(Player& player);

const Timer newExplorations("new explorations", [](Player& player, int64_t) {
    DealAnew(player);
    BeginHalfDay(player);
});

const ActionCounter exploring(TaskKindId::Explore);

// Leaves the heroes in the task, so they stay busy until the reward is collected.
void Finish(Player& player, Msg::ArchaeologysTask& task) {
    task.State = ArchaeologysTaskState::canGetReward;
    exploring.Count(player);
}
const Timer explorersReturn("explorers return", [](Player& player, int64_t task) {
    Finish(player, ExplorationOf(player, task, {ArchaeologysTaskState::progressing}));
});

void BeginHalfDay(Player& player) {
    Explorations(player).ResetTimes = 0;
    // Sets the number instead of adding to it, so unused free deals lapse.
    Explorations(player).FreeTimes = ServerConfigManager::Instance()->GetHeroArchaeologyResetDefaultNum();
    newExplorations.Start(player, 0, OfficeRules::NextReset(player.Now()));
}

void RequireExplorers(Player& player, const Ovren::GDS::HeroArchaeology& row, const std::vector<int32_t>& team) {
    // The team must have exactly the demanded size. The set finds a hero named twice: for {5, 5}
    // it holds 1 hero, not 2, and the team is refused.
    Require(std::ssize(team) == row.GetHeroNumTotal() && std::set(team.begin(), team.end()).size() == team.size(),
            "ErrorCode_NoHero");
    for (const int hero : team) {
        Heroes(player).Get(hero);
        // The state of the other tasks doesn't matter here, because cancelling and collecting both
        // empty `Hero`.
        for (const auto& task : Explorations(player).Tasks)
            Require(std::ranges::count(task->Hero, hero) == 0, "ErrorCode_HeroIsBusy");
    }
    for (const auto& demand : OfficeRules::DemandsOf(row))
        Require(std::ranges::count_if(team, [&](int hero) { return demand.IsMetBy(Heroes(player).Get(hero)); }) >=
                    demand.heroes,
                "ErrorCode_NoHero");
}

}  // namespace

void OpenExplorations(Player& player) {
    // Sums the bonuses from the beginning on each call, so that repeated calls, as on entering,
    // don't add a mission's bonus twice.
    EffectSums learnt;
    for (const auto& [id, mission] : ExpeditionMissionManager::Instance()->GetAllDataDict())
        if (mission->GetType() == ExpeditionMissionType::HeroArchaeology &&
            mission->GetNextChapter() <= player.Get<Msg::ExpeditionList>().curExpeditionId)
            learnt.Add(BuffStateManager::Instance()->GetDataByID(mission->GetArchaeologyUnlock())->GetEffect());
    if (learnt.List().effects.empty()) return;
    auto& list = Explorations(player);
    // Stored bonuses are the sign that explorations are open, so this must be read before the list
    // is cleared.
    const bool isFirst = list.Buffs.empty();
    list.Buffs.clear();
    for (const auto& [id, value] : learnt.List().effects)
        list.Buffs.push_back(MakeRef(Msg::ArchaeologysBuff{id, value}));
    // Has to follow the refill, since the effect source below reads the bonuses from this list.
    City(player).SumEffects();
    DealExplorations(player, isFirst);
    // Later calls must not do this, or each would restore the free deals and set the price of
    // further ones back.
    if (isFirst) BeginHalfDay(player);
}

static const Mirror<Msg::ArchaeologysTaskList> explorations;
static const OnEnter explorationsOnEnter(OpenExplorations);
static const EffectSource ofExplorations([](Player& player, EffectSums& sums) {
    for (const auto& buff : Explorations(player).Buffs) sums.Add(buff->Id, buff->Value);
});

static const Handler onStartArchaeologys([](Player& player, const Msg::StartArchaeologys& request) {
    auto& task = ExplorationOf(player, request.TaskId, {ArchaeologysTaskState::none});
    const auto row = HeroArchaeologyManager::Instance()->GetDataByID(task.TaskId);
    // Comes before the first change, so a refused team leaves the task as it was.
    RequireExplorers(player, *row, request.Heros);
    task.State = ArchaeologysTaskState::progressing;
    task.Hero = request.Heros;
    // The end is fixed at the start, so a time bonus won later doesn't shorten explorations under
    // way.
    task.EndTime = static_cast<int32_t>(player.Now()) +
                   OfficeRules::SecondsOf(*row, ExplorationBuff(player, EffectId::HeroExploreTimeEffect));
    explorersReturn.Start(player, task.TaskId, task.EndTime);
});

static const Handler onCancelArchaeologys([](Player& player, const Msg::CancelArchaeologys& request) {
    auto& task = ExplorationOf(player, request.TaskId, {ArchaeologysTaskState::progressing});
    // Otherwise the timer would still fire for an exploration that was called off.
    explorersReturn.Stop(player, task.TaskId);
    task.State = ArchaeologysTaskState::none;
    task.Hero.clear();
    task.EndTime = 0;
});

static const Handler onFinishArchaeologys([](Player& player, const Msg::FinishArchaeologys& request) {
    auto& task = ExplorationOf(player, request.TaskId,
                               {ArchaeologysTaskState::progressing, ArchaeologysTaskState::canGetReward});
    // If the exploration has ended just before this request, there is nothing left to pay.
    if (task.State == ArchaeologysTaskState::canGetReward) return;
    // The price depends on the seconds that are left: with an end at 5000 and the time at 4400,
    // the player pays for 600.
    City(player).PayMoney(PriceOfTime(static_cast<int32_t>(task.EndTime - player.Now())));
    explorersReturn.Stop(player, task.TaskId);
    Finish(player, task);
});

static const Handler onGetArchaeologysReward([](Player& player, const Msg::GetArchaeologysReward& request) {
    auto& task = ExplorationOf(player, request.TaskId, {ArchaeologysTaskState::canGetReward});
    task.State = ArchaeologysTaskState::hadGottenReward;
    for (const auto& reward : task.Reward) Bag(player).Give(reward->Id, reward->Count);
    // Emptying `Hero` frees the heroes for other tasks, while the loop runs over the old list.
    // Each hero gets the full experience of the task; it isn't shared out.
    for (const int hero : std::exchange(task.Hero, {}))
        Heroes(player).AddExperience(Heroes(player).Get(hero),
                                     HeroArchaeologyManager::Instance()->GetDataByID(task.TaskId)->GetHeroExp());
    SumPower(player);
});

static const Handler onResetArchaeologys([](Player& player, const Msg::ResetArchaeologys&) {
    auto& list = Explorations(player);
    Require(!list.Buffs.empty(), "ErrorCode_NotOpen");
    // Checked before payment, so that nobody pays for a deal that could replace nothing.
    Require(std::ranges::any_of(list.Tasks, IsReplaceable), "ErrorCode_Busy");
    const int item = ServerConfigManager::Instance()->GetAgainExploreID();
    // A free deal is used first, then an item, then money. Only deals for money raise ResetTimes,
    // and the price takes the value before the increase: 0 for the first, 1 for the second.
    if (list.FreeTimes > 0)
        --list.FreeTimes;
    else if (Bag(player).Count(item) > 0)
        Bag(player).Take(item, 1);
    else
        City(player).PayMoney(OfficeRules::ResetPrice(list.ResetTimes++));
    DealAnew(player);
});

}  // namespace server
