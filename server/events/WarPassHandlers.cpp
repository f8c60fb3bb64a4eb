// The season pass. A season is a month of the calendar. Each week of it brings tasks. With the score for these tasks,
// the player opens boxes with rewards.
#include <chrono>

#include "gds/WarPassStageReward.h"
#include "gds/WarPassTask.h"
#include "rules/EffectId.h"
#include "rules/Offers.h"
#include "rules/RewardRules.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/events/shop/Purchases.h"

namespace server {

namespace {

struct Season {
    int month = 0;
    int64_t start = 0, end = 0;

    explicit Season(int64_t now) {
        using namespace std::chrono;
        const year_month_day today(floor<days>(sys_seconds(seconds(now))));
        const year_month_day first = today.year() / today.month() / 1;
        month = static_cast<int>(static_cast<unsigned>(today.month()));
        start = sys_days(first).time_since_epoch().count() * kDay;
        end = sys_days(first + months(1)).time_since_epoch().count() * kDay;
    }
    int64_t StartOfWeek(int week) const { return start + (week - 1) * 7 * kDay; }
};

// The server's own data about a player's season pass. Clients don't get it.
struct PassBegin {
    int64_t season = 0;  // start of the season
    // The player's totals when the tasks of the pass appeared, one for each task, for example the number of monsters
    // ever beaten. The progress of a task is the present total minus this one.
    std::vector<int64_t> reached;
    BOUND_RECORD(PassBegin)
};
BIND(PassBegin, season, reached)

// Returns the player's present season. If the clock is set back, the running season goes on, so that the player keeps
// the pass.
Season SeasonOf(Player& player) { return Season(std::max(player.Now(), player.Get<PassBegin>().season)); }

// Sends a copy of the pass that contains the seconds left of its season. The stored record doesn't contain them,
// because they change all the time.
void TellPass(Player& player) {
    const auto told = Msg::Clone(player.Get<Msg::PlayerWarPassInfo>());
    told->LeftSec = player.world.Left(SeasonOf(player).end);
    player.Push(*told);
}

// Marks one of the two rewards in a box as taken: the free one, or the one for buyers of the pass card. Returns false
// if the player can't take it.
bool MarkTaken(const Msg::PlayerWarPassInfo& pass, Msg::WarPassScoreBox& box, bool isCard) {
    return pass.CurScore >= box.Score && (pass.HaveCard || !isCard) &&
           !std::exchange(isCard ? box.CardGot : box.Got, true);
}

void MailBoxesLeft(Player& player) {
    const auto& pass = player.Get<Msg::PlayerWarPassInfo>();
    ItemPairs items;
    for (const auto& box : pass.Box)
        for (const bool isCard : {false, true})
            if (MarkTaken(pass, *box, isCard))
                for (const auto& [item, count] : isCard ? box->CardExtraItems : box->Items)
                    items.push_back({item, count});
    MailPairs(player, SystemMailId::LeftOver, {}, items);
}

// Fills the boxes for the new season. The rewards depend on the level of the main ship on this day.
void BeginSeason(Player& player, const Season& season) {
    MailBoxesLeft(player);
    player.Get<PassBegin>() = {.season = season.start};
    player.Get<Msg::PlayerWarPassTasks>() = {};
    auto& pass = player.Get<Msg::PlayerWarPassInfo>() = {.Month = season.month};
    for (const auto& [id, row] : WarPassStageRewardManager::Instance()->GetAllDataDict()) {
        if (row->GetMonth() != season.month) continue;
        const auto box = MakeRef(Msg::WarPassScoreBox{.Id = row->GetPassId(), .Score = row->GetScore()});
        const int ship = City(player).ShipLevel();
        for (const auto& item : RewardRules::ItemsFor(row->GetReward(), ship)) box->Items.Set(item[0], item[1]);
        for (const auto& item : RewardRules::ItemsFor(row->GetSeniorReward(), ship))
            box->CardExtraItems.Set(item[0], item[1]);
        pass.Box.push_back(box);
    }
}

// Adds the titan's plating to the boxes of a season that has begun in an earlier version of the game.
void AddPlating(Player& player, const Season& season) {
    for (const auto& [id, row] : WarPassStageRewardManager::Instance()->GetAllDataDict()) {
        if (row->GetMonth() != season.month) continue;
        const auto box =
            FindWith(player.Get<Msg::PlayerWarPassInfo>().Box, &Msg::WarPassScoreBox::Id, row->GetPassId());
        for (const auto& item : row->GetSeniorReward())
            if (box && !box->CardGot && ItemEffect::Of(item.at(0)).first == ItemEffectId::TitanSkin)
                box->CardExtraItems.Set(item[0], item.at(1));
    }
}

// Returns the number that tasks for the player's present main ship have in the column Month: the month, and in hundreds
// the lowest level of the ship that they are for.
int MonthOfTasks(Player& player, const Season& season) {
    constexpr int kLevel = 100;
    const int ship = City(player).ShipLevel();
    int best = season.month;
    for (const auto& [id, row] : WarPassTaskManager::Instance()->GetAllDataDict())
        if (row->GetMonth() % kLevel == season.month && row->GetMonth() / kLevel <= ship)
            best = std::max(best, row->GetMonth());
    return best;
}

// Gives the player the tasks of the weeks that have begun. Those of a week fit the main ship at its beginning.
void ReleaseTasks(Player& player, const Season& season) {
    const int month = MonthOfTasks(player, season);
    auto& list = player.Get<Msg::PlayerWarPassTasks>();
    std::set<int> weeks;  // weeks of the season whose tasks the player already has
    for (const auto& task : list.Tasks)
        if (const auto row = WarPassTaskManager::Instance()->GetDataByID(task->Id)) weeks.insert(row->GetWeek());
    auto& reached = player.Get<PassBegin>().reached;
    list.LockedTaskCount = 0;
    for (const auto& [id, row] : WarPassTaskManager::Instance()->GetAllDataDict()) {
        const int64_t comes = season.StartOfWeek(row->GetWeek());
        const size_t place =
            std::ranges::find_if(list.Tasks, [&](const auto& task) { return task->Id == id; }) - list.Tasks.begin();
        if (place == list.Tasks.size() && (row->GetMonth() != month || weeks.contains(row->GetWeek()))) continue;
        if (comes >= season.end || !TaskKind::IsKnown(row->GetTaskType())) continue;
        if (comes > player.Now()) {
            ++list.LockedTaskCount;
            continue;
        }
        const TaskGoal goal(row->GetTaskType(), row->GetParameter());
        if (place == list.Tasks.size()) {
            list.Tasks.emplace_back();
            reached.emplace_back();
        } else if (const auto& task = *list.Tasks[place];
                   task.Done || (task.TaskType == goal.kind && task.Args == goal.parameters)) {
            continue;
        }
        // The task is new, or an update of the game has changed its goal. Then its progress starts again at 0.
        list.Tasks[place] = MakeRef(Msg::WarPassTask{.Id = id,
                                                     .TaskType = goal.kind,
                                                     .Args = goal.parameters,
                                                     .AddScore = row->GetScore(),
                                                     .NeedValue = goal.Amount()});
        reached[place] = TaskKind::Reached(player, goal);
    }
}

void TurnAndTellPass(Player& player) {
    const Season season = SeasonOf(player);
    if (player.Get<PassBegin>().season != season.start) BeginSeason(player, season);
    AddPlating(player, season);
    ReleaseTasks(player, season);
    TellPass(player);
    player.Push(player.Get<Msg::PlayerWarPassTasks>());
}

bool TakeSide(Player& player, Msg::WarPassScoreBox& box, bool isCard) {
    if (!MarkTaken(player.Get<Msg::PlayerWarPassInfo>(), box, isCard)) return false;
    for (const auto& [item, count] : isCard ? box.CardExtraItems : box.Items) Bag(player).Give(item, count);
    return true;
}

}  // namespace

void AddPassScore(Player& player, int score) {
    player.Get<Msg::PlayerWarPassInfo>().CurScore += score;
    TellPass(player);
}

static const OnEnter tellPass(TurnAndTellPass);
static const OnNewDay turnPass(TurnAndTellPass);
static const Handler onGetWarPassInfo([](Player& player, const Msg::GetWarPassInfo&) { TurnAndTellPass(player); });

static const OnProgress passGoesOn([](Player& player) {
    const auto& before = player.Get<PassBegin>().reached;
    for (size_t i = 0; const auto& task : player.Get<Msg::PlayerWarPassTasks>().Tasks) {
        const int64_t since = before.at(i++);
        if (task->Done) continue;
        const int64_t done = TaskKind::Reached(player, {task->TaskType, task->Args}) - since;
        const auto value = static_cast<int>(std::clamp<int64_t>(done, 0, task->NeedValue));
        if (std::exchange(task->CurValue, value) == value) continue;
        task->Done = value == task->NeedValue;
        player.Push(*task);
        if (task->Done) AddPassScore(player, task->AddScore);
    }
});

static const OnPurchase passCard([](Player& player, const Ovren::GDS::RechargeGift& offer) {
    if (offer.GetID() != kWarPassCardOffer) return;
    Require(!std::exchange(player.Get<Msg::PlayerWarPassInfo>().HaveCard, true), "ErrorCode_AlreadyDone");
    TellPass(player);
});

static const Handler onWarPassGetBox([](Player& player, const Msg::WarPassGetBox& request) {
    const auto box = Known(FindWith(player.Get<Msg::PlayerWarPassInfo>().Box, &Msg::WarPassScoreBox::Id, request.Id));
    Require(TakeSide(player, *box, request.BoxType == Msg::WarPassGetBox::WarPassGetBoxType::Card),
            "ErrorCode_NotOpen");
    TellPass(player);
});

static const Handler onWarPassGetAllBox([](Player& player, const Msg::WarPassGetAllBox&) {
    bool hasTaken = false;
    for (const auto& box : player.Get<Msg::PlayerWarPassInfo>().Box)
        for (const bool isCard : {false, true}) hasTaken |= TakeSide(player, *box, isCard);
    Require(hasTaken, "ErrorCode_NotOpen");
    TellPass(player);
});

}  // namespace server
