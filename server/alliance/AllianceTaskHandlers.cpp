// The weekly tasks that the members of an alliance fulfil together.
#include "gds/LeagueTask.h"
#include "gds/ServerConfig.h"
#include "gds/TaskTypeNew.h"
#include "rules/ChatType.h"
#include "rules/NoticeId.h"
#include "rules/RewardRules.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/activities/Activities.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"

namespace server {

namespace {

using Task = Ref<Ovren::GDS::LeagueTask>;

struct TaskWeek {      // the state of the weekly tasks, in one record for each alliance and one for each player
    int64_t week = 0;  // number of the week; for a player, the last week in which the player has seen the tasks
    // When the alliance's tasks of this week were created: on Monday, or later if nothing needed them until then.
    int64_t begun = 0;
    std::vector<int32_t> taken;   // tasks whose reward the player has taken, in any alliance
    std::vector<int32_t> missed;  // tasks that the alliance had fulfilled before the player joined
    // The next two are used only in a player's record. One group of tasks is the alliance's goal of the week
    // (AllianceWeek::GoalOf).
    int64_t work = 0;        // how much the player has added to the progress of that group
    bool knowsGoal = false;  // whether the player has been told which group it is
    // In an alliance's record: whether the goal of the week has been reached and the members have received a chest for
    // it. In a player's record: whether the player has received this chest, in any alliance.
    bool isThanked = false;
    int64_t spoken = 0;  // in an alliance's record: when a bot last spoke of the goal of the week
    bool CountsAsTaken(int task) const {
        return std::ranges::count(taken, task) + std::ranges::count(missed, task) > 0;
    }
    BOUND_RECORD(TaskWeek)
};
BIND(TaskWeek, week, begun, taken, missed, work, knowsGoal, isThanked, spoken)

std::vector<Task> AllTasks() {
    std::vector<Task> tasks;
    for (const auto& [id, task] : LeagueTaskManager::Instance()->GetAllDataDict())
        if (task->GetServerZoneID() == kMapSize) tasks.push_back(task);
    return tasks;
}

int GoalOf(const Ovren::GDS::LeagueTask& task) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(task.GetTaskType());
    return task.GetParameter().at(kind->GetParameterPosition() - 1);
}

// Returns the group of tasks that is the alliance's goal. A late timer runs as if it were still the time at which it
// was due, so the week is that of the stored tasks.
int GoalOfWeek(World& world, int64_t alliance) {
    return AllianceWeek::GoalOf(world.Read<TaskWeek>(alliance).week, AllTasks());
}

// Returns the player's own record of a week, or nothing if the player has not seen the tasks in that week.
const TaskWeek* OwnRecord(World& world, int64_t uid, int64_t week) {
    const auto* own = world.Peek<TaskWeek>(uid);
    return own && own->week == week ? own : nullptr;
}

// ---- The bots' work for the weekly tasks: without players' work it reaches 120 % of most goals by the end of the
// week. Of the goal of the week it leaves a fifth to the players, or more if they are strong.

// Returns the share of the goal of the week that the bots leave to the players. It grows with the largest ship of those
// who play in this week, up to a half. Only help and donations are limited for everybody, so there it stays the same.
double ShareOfPlayers(World& world, int64_t alliance, int goal) {
    constexpr int kLarge = 20;  // level of a ship
    constexpr double kLeast = 0.2, kMost = 0.5, kForEachLevel = 0.05;
    const auto isLimited = [&](const Task& task) {
        const int kind = task->GetTaskType();
        return task->GetGroupId() == goal && (kind == TaskKindId::HelpAllies || kind == TaskKindId::Donate);
    };
    if (std::ranges::any_of(AllTasks(), isLimited)) return kLeast;
    int ship = kLarge;
    for (const int64_t uid : Alliance(world, alliance).Read().members) {
        if (!OwnRecord(world, uid, world.Read<TaskWeek>(alliance).week)) continue;
        Player member(world, uid);
        ship = std::max(ship, City(member).ShipLevel());
    }
    return std::min(kMost, kLeast + kForEachLevel * (ship - kLarge));
}

void AddWorkOfNeighbours(World& world, int64_t alliance, Msg::AllianceTaskList& state, int64_t from, int64_t to) {
    std::map<int, int> goals;  // the highest goal in each group of tasks; the tasks of a group share their progress
    for (const Task& task : AllTasks()) goals[task->GetGroupId()] = std::max(goals[task->GetGroupId()], GoalOf(*task));
    const int goalOfWeek = GoalOfWeek(world, alliance);
    for (const auto& [group, goal] : goals) {
        const double share = group == goalOfWeek ? 1 - ShareOfPlayers(world, alliance, group) : 1.2;
        const auto workUntil = [&](int64_t seconds) {
            return static_cast<int>(goal * share * seconds / AllianceWeek::kSeconds);
        };
        AddTo(state.progress, group, workUntil(to) - workUntil(from));
    }
}

int64_t SecondsSinceMonday(const World& world) {
    return world.Now() - AllianceWeek::StartOf(AllianceWeek::At(world.Now()));
}

// ---- Goals, chests and rewards

bool IsReached(const Msg::AllianceTaskList& state, const Ovren::GDS::LeagueTask& task) {
    return EntryOf(state.progress, task.GetGroupId()) >= GoalOf(task);
}

ItemPairs RewardFor(Player& player, const Ovren::GDS::LeagueTask& task) {
    return RewardRules::ItemsFor(task.GetReward(), City(player).ShipLevel());
}

TaskWeek& OwnWeekOf(Player& player) {
    const int64_t alliance = player.Get<Membership>().alliance;
    const int64_t week = player.world.Get<TaskWeek>(alliance).week;
    auto& own = player.Get<TaskWeek>();
    if (own.week != week) own = {.week = week};
    return own;
}

// Returns the members who joined before the alliance had fulfilled this number of tasks.
std::vector<int64_t> MembersSince(World& world, int64_t alliance, int tasks) {
    std::vector<int64_t> members = Alliance(world, alliance).Read().members;
    std::erase_if(members, [&, week = world.Read<TaskWeek>(alliance).week](int64_t uid) {
        const auto* own = OwnRecord(world, uid, week);
        return own && std::ssize(own->missed) >= tasks;
    });
    return members;
}

// Returns how many chests the alliance has earned in this week: one each time it has fulfilled a certain number of
// tasks.
int CountChests(const Msg::AllianceTaskList& state) {
    const auto tasks = AllTasks();
    const auto reached = std::ranges::count_if(tasks, [&](const Task& task) { return IsReached(state, *task); });
    const auto& points = ServerConfigManager::Instance()->GetLeagueTaskBoxPoint();
    return static_cast<int>(std::ranges::count_if(points, [&](int point) { return reached >= point; }));
}

// Sends the chests that the alliance has earned since the last call, and returns their number. Each chest goes to all
// players who were members when it was earned. The chests are announced in the alliance's chat in the name of the
// player `giver`; 0 means no announcement.
int SendChests(World& world, int64_t alliance, Msg::AllianceTaskList& state, int64_t giver) {
    const auto& points = ServerConfigManager::Instance()->GetLeagueTaskBoxPoint();
    const auto& gifts = ServerConfigManager::Instance()->GetLeagueTaskGift();
    const int before = state.sendGiftIndex;
    for (const int earned = CountChests(state); state.sendGiftIndex < earned;) {
        const auto receivers = MembersSince(world, alliance, points[state.sendGiftIndex]);
        const int gift = gifts[state.sendGiftIndex++];
        Alliance(world, alliance).GiveTo(receivers, gift, giver);
        if (giver != 0)
            SayInAlliance(world, alliance, giver, {.MsgType = ChatContentType::AllianceGift, .MsgParamId = gift});
    }
    return state.sendGiftIndex - before;
}

// Once the alliance has reached the goal of the week, thanks the members who have done most for it, and gives a chest
// to all.
void ThankForGoal(World& world, int64_t id, const Msg::AllianceTaskList& state) {
    constexpr int kMostNamed = 3;
    const auto isMissing = [&, goal = GoalOfWeek(world, id)](const Task& task) {
        return task->GetGroupId() == goal && !IsReached(state, *task);
    };
    auto& week = world.Get<TaskWeek>(id);
    if (week.isThanked || std::ranges::any_of(AllTasks(), isMissing)) return;
    week.isThanked = true;
    const Alliance alliance(world, id);
    std::vector<int64_t> receivers;
    std::multimap<int64_t, std::string, std::greater<>> helpers;
    AttemptForEach(world, std::vector(alliance.Read().members), [&](Player& member) {
        // A member who has been away all week has no record yet, and must not get one here: EndWeek mails the rewards
        // of the tasks to all members with a record.
        if (OwnRecord(world, member.uid, week.week)) {
            TaskWeek& own = OwnWeekOf(member);
            if (own.work > 0) helpers.emplace(own.work, NameOf(world, member.uid));
            if (std::exchange(own.isThanked, true)) return;
        }
        receivers.push_back(member.uid);
    });
    if (helpers.empty()) helpers.emplace(0, NameOf(world, alliance.Leader()));
    alliance.GiveTo(receivers, ServerConfigManager::Instance()->GetLeagueTaskGift().back(), alliance.Leader());
    Announce(world, id, NoticeId::GoalOfWeekReached,
             {fmt::format("{}", fmt::join(std::views::take(std::views::values(helpers), kMostNamed), ", "))});
}

// Once half of the goal of the week is done, lets a bot speak of it once a day, and name the player who has done most.
void SpeakOfGoal(World& world, int64_t id, const Msg::AllianceTaskList& state) {
    constexpr double kNear = 0.75;
    constexpr int kPhrases = 3;
    constexpr int64_t kPause = 30 * 3600;  // seconds; otherwise it would be said at the same time each day
    const Alliance alliance(world, id);
    const auto& members = alliance.Read().members;
    const auto reader = std::ranges::find_if(members, [&](int64_t uid) { return world.online.contains(uid); });
    const int64_t bot = AnyNeighbour(world, members);
    auto& week = world.Get<TaskWeek>(id);
    // The phrases alone don't show whether a bot has spoken today: since then, another player may have done most.
    if (reader == members.end() || bot == 0 || week.isThanked || world.Now() < week.spoken + kPause) return;
    const int group = GoalOfWeek(world, id);
    int goal = 1;
    for (const Task& task : AllTasks())
        if (task->GetGroupId() == group) goal = std::max(goal, GoalOf(*task));
    const double share = static_cast<double>(EntryOf(state.progress, group)) / goal;
    if (share < 0.5) return;
    const auto workOf = [&](int64_t uid) {
        const auto* own = OwnRecord(world, uid, week.week);
        return own ? own->work : 0;
    };
    const int64_t best = *std::ranges::max_element(members, {}, workOf);
    const char* key = workOf(best) == 0 ? "Chat.GoalWaits{}" : share < kNear ? "Chat.GoalHalf{}" : "Chat.GoalNear{}";
    auto phrases = NumberedPhrases(key, kPhrases, IsArabic(world.Read<Msg::PlayerInfo>(*reader).Langue));
    for (std::string& phrase : phrases) phrase = WithName(phrase, NameOf(world, best));
    if (SayOnceADay(world, id, bot, phrases)) week.spoken = world.Now();
}

// Mails a player the rewards that the alliance has reached and the player has not taken.
void MailRewardsLeft(Player& player, const Msg::AllianceTaskList& state) {
    TaskWeek& own = OwnWeekOf(player);
    ItemPairs rewards;
    for (const Task& task : AllTasks()) {
        const int id = task->GetId();
        if (!IsReached(state, *task) || own.CountsAsTaken(id)) continue;
        own.taken.push_back(id);
        std::ranges::copy(RewardFor(player, *task), std::back_inserter(rewards));
    }
    MailPairs(player, SystemMailId::LeftOver, {}, rewards);
}

// ---- The state of an alliance

// Sends the chests and mails the rewards that are left at the end of a week. Members who were away all week get only
// the chests. If all were away, nothing is sent.
void EndWeek(World& world, int64_t alliance, Msg::AllianceTaskList& state) {
    std::vector<int64_t> players = Alliance(world, alliance).Read().members;
    std::erase_if(
        players, [&, week = world.Read<TaskWeek>(alliance).week](int64_t uid) { return !OwnRecord(world, uid, week); });
    if (players.empty()) return;
    // A player who leads the alliance may be away, and mustn't seem to write in the chat.
    const int64_t leader = Alliance(world, alliance).Leader();
    SendChests(world, alliance, state, IsNeighbour(world, leader) ? leader : 0);
    AttemptForEach(world, players, [&](Player& player) { MailRewardsLeft(player, state); });
}

Msg::AllianceTaskList& StateOf(World& world, int64_t alliance) {
    auto& state = world.Get<Msg::AllianceTaskList>(alliance);
    auto& current = world.Get<TaskWeek>(alliance);
    const int64_t week = AllianceWeek::At(world.Now());
    // After a pause of the server, a late timer runs as if it were still the time at which it was due. So `week` can
    // lie before the week of the stored tasks, which must then stay.
    if (current.week >= week) return state;
    const bool isNew = current.week == 0;
    if (!isNew) EndWeek(world, alliance, state);
    current.week = week;
    current.begun = world.Now();
    current.isThanked = false;
    state = {};
    const auto& members = Alliance(world, alliance).Read().members;
    if (isNew ? IsNeighbour(world, Alliance(world, alliance).Leader()) : AnyNeighbour(world, members) != 0)
        AddWorkOfNeighbours(world, alliance, state, 0, SecondsSinceMonday(world));
    // The alliance's first player gets no chest that was earned before, and needn't hear of any.
    if (isNew)
        state.sendGiftIndex = CountChests(state);
    else
        SayInAlliance(world, alliance, 0, NoticeLine(NoticeId::GoalOfWeek + GoalOfWeek(world, alliance), {}));
    return state;
}

// Sends the player the state of the tasks. Missed tasks count as taken, so that the client offers no reward for them.
void Show(Player& player) {
    const int64_t alliance = AllianceIdOf(player.world, player.uid);
    if (!player.IsOnline() || alliance == 0) return;
    Msg::AllianceTaskList seen = StateOf(player.world, alliance);
    TaskWeek& own = OwnWeekOf(player);
    seen.getIndex = own.taken;
    std::ranges::copy(own.missed, std::back_inserter(seen.getIndex));
    seen.progress.Set(AllianceWeek::kOwnPart, static_cast<int32_t>(std::min<int64_t>(own.work, INT32_MAX)));
    player.Push(seen);
    if (!std::exchange(own.knowsGoal, true))
        player.Push(Msg::PaoMaDengS2C{.id = NoticeId::GoalOfWeek + GoalOfWeek(player.world, alliance)});
}

void ShowAll(World& world, int64_t alliance) {
    AttemptForEach(world, Alliance(world, alliance).Read().members, [](Player& member) { Show(member); });
}

constexpr int kNextWork = 600;  // seconds between two times at which the bots add their work to the tasks

const Timer alliesWork("AlliesWork", [](World& world, int64_t id) {
    if (!world.Has<AllianceRecord>(id)) return;
    const Alliance alliance(world, id);
    if (AnyNeighbour(world, alliance.Get().members) == 0) return;
    auto& state = StateOf(world, id);
    const int64_t sinceMonday = SecondsSinceMonday(world);
    // When the week's tasks were created, StateOf already added the bots' work since Monday. More is added only a whole
    // interval later, so that no work counts twice.
    if (world.Now() >= world.Read<TaskWeek>(id).begun + kNextWork)
        AddWorkOfNeighbours(world, id, state, std::max<int64_t>(0, sinceMonday - kNextWork), sinceMonday);
    if (const int64_t leader = alliance.Leader(); IsNeighbour(world, leader)) SendChests(world, id, state, leader);
    ThankForGoal(world, id, state);
    SpeakOfGoal(world, id, state);
    ShowAll(world, id);
    alliesWork.Start(world, id, world.Now() + kNextWork);
});

}  // namespace

void CountForAlliance(Player& player, TaskKindId::Id deed, int amount) {
    const int64_t alliance = AllianceIdOf(player.world, player.uid);
    if (alliance == 0) return;
    for (const Task& task : AllTasks()) {
        if (task->GetTaskType() != deed) continue;
        auto& state = StateOf(player.world, alliance);
        AddTo(state.progress, task->GetGroupId(), amount);
        // Bots hunt, too. With a record of the week, they would count as players who haven't been away.
        if (task->GetGroupId() == GoalOfWeek(player.world, alliance) && !IsNeighbour(player.world, player.uid))
            OwnWeekOf(player).work += amount;
        ThankForGoal(player.world, alliance, state);
        return ShowAll(player.world, alliance);
    }
}

void MailTaskRewards(Player& player) { MailRewardsLeft(player, StateOf(player.world, Alliance::Of(player).Id())); }

static const OnJoining comesLate([](Player& player) {
    const auto& membership = player.Read<Membership>();
    const auto& state = StateOf(player.world, membership.alliance);
    TaskWeek& own = OwnWeekOf(player);
    own.knowsGoal = true;  // a newcomer to the alliance has enough to read
    // New allies thank the player only for work that has helped them.
    if (membership.former != membership.alliance) own.work = 0;
    own.missed.clear();
    for (const Task& task : AllTasks())
        if (IsReached(state, *task)) own.missed.push_back(task->GetId());
});

static const OnMember othersWorkToo([](Player& player) {
    alliesWork.StartOnce(player.world, player.Get<Membership>().alliance, player.Now() + kNextWork);
});

static const OnMember knowsTheTasks([](Player& player) { Show(player); });
static const OnNewDay seesTheNewWeek(Show);

// ---- Requests of clients

static const Handler onLoadAllianceTaskList([](Player& player, const Msg::LoadAllianceTaskList&) {
    Alliance::Of(player);
    Show(player);
});

static const Handler onGetAllianceTaskReward([](Player& player, const Msg::GetAllianceTaskReward& request) {
    const auto& state = StateOf(player.world, Alliance::Of(player).Id());
    TaskWeek& own = OwnWeekOf(player);
    for (const int id : request.rewardIds) {
        const auto task = LeagueTaskManager::Instance()->GetDataByID(id);
        Require(task && task->GetServerZoneID() == kMapSize && IsReached(state, *task), "ErrorCode_TooEarly");
        Require(!own.CountsAsTaken(id), "ErrorCode_AlreadyDone");
        own.taken.push_back(id);
        Bag(player).Give(RewardFor(player, *task));
    }
    Show(player);
});

static const Handler onSendAllianceTaskGift([](Player& player, const Msg::SendAllianceTaskGift&) {
    const Alliance alliance = Alliance::Of(player, Alliance::kOfficer);
    auto& state = StateOf(player.world, alliance.Id());
    Require(SendChests(player.world, alliance.Id(), state, player.uid) > 0, "ErrorCode_TooEarly");
    ShowAll(player.world, alliance.Id());
});

}  // namespace server
