#include "gds/DailyTask.h"
#include "gds/DailyTaskBox.h"
#include "rules/ItemId.h"
#include "rules/RewardRules.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/player/Power.h"
#include "server/social/Mail.h"

namespace server {

namespace {

// The player's totals when the day began, one for each daily task, for example the number of monsters ever beaten. The
// progress of a task is the present total minus this one.
struct DayBegin {
    std::vector<int64_t> reached;
    BOUND_RECORD(DayBegin)
};
BIND(DayBegin, reached)

// The last day on which the player was in the game, in days since 1970. For tasks that ask for logins, a day counts
// only once, even if the player logs in again.
struct LastVisit {
    int64_t day = 0;
    BOUND_RECORD(LastVisit)
};
BIND(LastVisit, day)

int32_t EndOfDay(const Player& player) { return static_cast<int32_t>(player.Now() / kDay * kDay + kDay); }

// Mails the player the day's chests that were earned but not opened. Completed tasks count even if their rewards
// weren't taken; the mail then has these rewards, too. If no chest is left, sends nothing, because task rewards alone
// aren't worth a mail.
void MailChestsLeft(Player& player) {
    const auto& day = player.Get<Msg::DailyTasks>();
    ItemPairs ofTasks, ofChests;
    int score = day.Score;
    for (const auto& task : day.Tasks) {
        const auto row = DailyTaskManager::Instance()->GetDataByID(task->TaskId);
        if (!row || task->State != TaskState::Done) continue;
        score += row->GetScore();
        std::ranges::copy(row->GetRewardItem(), std::back_inserter(ofTasks));
    }
    for (const auto& [id, chest] : DailyTaskBoxManager::Instance()->GetAllDataDict()) {
        if (chest->GetBoxScore() > score || std::ranges::count(day.ScoreRewardIds, id) > 0) continue;
        std::ranges::copy(RewardRules::ItemsFor(chest->GetBoxItem(), City(player).ShipLevel()),
                          std::back_inserter(ofChests));
        AddPassScore(player, chest->GetPassScore());
    }
    if (ofChests.empty()) return;
    std::ranges::copy(ofTasks, std::back_inserter(ofChests));
    MailPairs(player, SystemMailId::LeftOver, {}, ofChests);
}

// Returns the player's tasks of today. Some tasks grow with the main ship, and have a row for each size. These rows
// share their place in the list (Order), and those for the highest level that the ship has reached count. If there are
// several, they take turns from day to day, beginning with the world's first day, as the seasons do.
std::vector<Ref<Ovren::GDS::DailyTask>> TasksOfToday(Player& player) {
    const int64_t day = (player.Now() - WorldBirth(player.world)) / kDay;
    const int shipLevel = City(player).ShipLevel();
    std::map<int, std::vector<Ref<Ovren::GDS::DailyTask>>> tasks;  // keyed by the place in the list
    for (const auto& [id, row] : DailyTaskManager::Instance()->GetAllDataDict()) {
        if (shipLevel < row->GetNeedCityLevel() || !TaskKind::IsFor(player, TaskGoal(*row))) continue;
        auto& turns = tasks[row->GetOrder()];
        if (!turns.empty() && turns.front()->GetNeedCityLevel() > row->GetNeedCityLevel()) continue;
        if (!turns.empty() && turns.front()->GetNeedCityLevel() < row->GetNeedCityLevel()) turns.clear();
        turns.push_back(row);
    }
    std::vector<Ref<Ovren::GDS::DailyTask>> rows;
    for (const auto& [place, turns] : tasks) rows.push_back(turns[day % turns.size()]);
    return rows;
}

void BeginDailyTasks(Player& player) {
    MailChestsLeft(player);
    auto& day = player.Get<Msg::DailyTasks>();
    auto& reached = player.Get<DayBegin>().reached;
    day = Msg::DailyTasks{.NextSec = EndOfDay(player)};
    reached.clear();
    for (const auto& row : TasksOfToday(player)) {
        day.Tasks.push_back(MakeRef(Msg::TaskInfo{.TaskId = row->GetID(), .State = TaskState::Running}));
        reached.push_back(TaskKind::Reached(player, TaskGoal(*row)));
    }
}

}  // namespace

static const Mirror<Msg::DailyTasks> today;
static const ActionCounter playing(TaskKindId::LogIn);

// Mails a present to a player who returns after a week or more. It grows with the weeks, up to a month.
static void WelcomeBack(Player& player, int64_t daysAway) {
    constexpr int64_t kWeek = 7, kMaxWeeks = 4;
    const auto weeks = static_cast<int32_t>(std::min(daysAway / kWeek, kMaxWeeks));
    if (weeks < 1) return;
    SendSystemMail(player, SystemMailId::BackAgain, {std::to_string(daysAway)},
                   {{ItemId::GoldenTicket, 2 * weeks}, {ItemId::SpeedUp8H, 2 * weeks}, {ItemId::Stamina50, weeks}});
}

static void CountVisit(Player& player) {
    const int64_t today = player.Now() / kDay, before = std::exchange(player.Get<LastVisit>().day, today);
    if (before == today) return;
    playing.Count(player);
    if (before > 0) WelcomeBack(player, today - before);
}

// Begins the new day's tasks, unless they have already begun with the player's first progress after midnight.
static const OnNewDay newTasks([](Player& player) {
    if (player.Get<Msg::DailyTasks>().NextSec != EndOfDay(player)) BeginDailyTasks(player);
});

static const OnProgress dayGoesOn([](Player& player) {
    auto& day = player.Get<Msg::DailyTasks>();
    // NextSec, the time at which the tasks of this day end, has 32 bits. Read as an unsigned number, it lasts until
    // 2106 instead of 2038.
    if (static_cast<uint32_t>(day.NextSec) <= player.Now()) BeginDailyTasks(player);
    const auto& before = player.Get<DayBegin>().reached;
    for (size_t i = 0; i < std::min(day.Tasks.size(), before.size()); ++i)
        if (const auto row = DailyTaskManager::Instance()->GetDataByID(day.Tasks[i]->TaskId))
            ShowProgress(*day.Tasks[i], TaskGoal(*row), TaskKind::Reached(player, TaskGoal(*row)) - before[i]);
});

static const OnEnter comes([](Player& player) {
    SumPower(player);  // comes first, so that the day's tasks begin with the player's present power
    // After an update, the tables can have other tasks than the player's list of today.
    const auto isGone = [](const auto& task) { return !DailyTaskManager::Instance()->GetDataByID(task->TaskId); };
    if (std::ranges::any_of(player.Get<Msg::DailyTasks>().Tasks, isGone)) BeginDailyTasks(player);
    CountVisit(player);
});

static const OnNewDay again([](Player& player) {
    RefreshTasks(player);
    if (player.IsOnline()) CountVisit(player);
});

static const Handler onGetDailyTaskReward([](Player& player, const Msg::GetDailyTaskReward& request) {
    auto& day = player.Get<Msg::DailyTasks>();
    FindDone(day.Tasks, request.TaskId)->State = TaskState::Taken;
    const auto row = DailyTaskManager::Instance()->GetDataByID(request.TaskId);
    day.Score += row->GetScore();
    Bag(player).Give(row->GetRewardItem());
});

static const Handler onGetDailyScoreReward([](Player& player, const Msg::GetDailyScoreReward& request) {
    auto& day = player.Get<Msg::DailyTasks>();
    const auto box = DailyTaskBoxManager::Instance()->GetDataByID(request.Id);
    Require(box && box->GetBoxScore() <= day.Score, "ErrorCode_TooEarly");
    Require(std::ranges::find(day.ScoreRewardIds, request.Id) == day.ScoreRewardIds.end(), "ErrorCode_AlreadyDone");
    day.ScoreRewardIds.push_back(request.Id);
    Bag(player).Give(RewardRules::ItemsFor(box->GetBoxItem(), City(player).ShipLevel()));
    AddPassScore(player, box->GetPassScore());
});

}  // namespace server
