// When activities run, and which players take part in them.
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/social/Mail.h"

namespace server {

BIND(Standing, id, before, since, measured, count, trades)

namespace {

constexpr int kCalendarDays = 6, kForEver = 3650;
// The picture of an activity is in the table RechargeGiftEdit. Its id there is the activity's id plus this number.
constexpr int kPictureOfActivity = 100;
// Places in the calendar, and the pictures for the bars of activities that are always there, and of today's event.
constexpr int kAtTheTop = 0, kBetween = 1, kAtTheEnd = 2, kQuietBar = 5, kBarOfToday = 6;

// The first day of a player; with id 0, the first day of the world.
struct Birthday {
    int64_t midnight = 0;
    BOUND_RECORD(Birthday)
};
BIND(Birthday, midnight)

struct Standings {
    std::vector<Standing> list;
    BOUND_RECORD(Standings)
};
BIND(Standings, list)

// Returns whether there is nearly always an activity like this one: seasons, their traders, and orders.
bool IsStanding(const Ovren::GDS::ActivityCenter& row) {
    constexpr int kDaysOfSeason = 28;
    return row.GetLastDay() >= kDaysOfSeason || row.GetType() == ActivityType::ExChangeActivity ||
           row.GetType() == ActivityType::RepeatedTasks || row.GetType() == ActivityType::DrawCardSkin;
}

std::map<int, ActivityKind::Steps>& StepsByType() {
    static std::map<int, ActivityKind::Steps> steps;
    return steps;
}

void Take(ActivityKind::Step ActivityKind::Steps::*step, const Participation& part) {
    if (const auto kind = StepsByType().find(part.row.GetType()); kind != StepsByType().end() && kind->second.*step)
        (kind->second.*step)(part);
}

// Returns whether the player can take part in runs of the activity that have not begun yet.
bool IsOffered(Player& player, const Ovren::GDS::ActivityCenter& row) {
    const auto kind = StepsByType().find(row.GetType());
    return kind != StepsByType().end() && !(kind->second.isUseless && kind->second.isUseless(player, row.GetID()));
}

std::vector<Ref<Msg::ActivityInfo>>& Listed(Player& player) { return player.Get<Msg::ActivityCenterData>().activity; }

Ref<Msg::ActivityInfo> FindListed(Player& player, int id) {
    return FindWith(Listed(player), &Msg::ActivityInfo::id, id);
}

Standing* FindStanding(Player& player, int id) {
    auto& list = player.Get<Standings>().list;
    const auto found = std::ranges::find(list, id, &Standing::id);
    return found == list.end() ? nullptr : &*found;
}

void CloseRun(Player& player, int id) {
    if (ActivityCenterManager::Instance()->GetDataByID(id))
        Take(&ActivityKind::Steps::end, Participation::In(player, id));
    std::erase(Listed(player), FindListed(player, id));
    std::erase_if(player.Get<Standings>().list, [id](const Standing& standing) { return standing.id == id; });
}

// Returns the place of a run in the client's list: first enemies of the week, then events on their last day, the other
// ones, those that haven't begun, and at the end those that are always there. Pages that aren't events have no order
// above 0.
int PlaceOf(Player& player, const Ovren::GDS::ActivityCenter& row, int64_t start, int64_t end) {
    constexpr int kAfterEnemies = 200, kComing = 400, kStanding = 800;
    const int order = row.GetOrder();
    if (order <= 0) return order;
    if (player.Now() < start) return order + kComing;
    if (row.GetLastDay() > 1 && end - player.Now() <= kDay) return std::min(order, kAfterEnemies);
    return IsStanding(row) ? order + kStanding : order;
}

Ref<Msg::ActivityInfo> OpenRun(Player& player, const Ovren::GDS::ActivityCenter& row, const ActivityRun& run) {
    const auto info = MakeRef(Msg::ActivityInfo{.id = row.GetID(),
                                                .startTime = run.start,
                                                .endTime = run.end,
                                                .orderId = PlaceOf(player, row, run.start, run.end),
                                                .type = row.GetType(),
                                                .activityIcon = kPictureOfActivity + row.GetID()});
    Listed(player).push_back(info);
    player.Get<Standings>().list.push_back({.id = row.GetID()});
    const auto part = Participation::In(player, row.GetID());
    Take(&ActivityKind::Steps::begin, part);
    if (part.IsRunning()) Take(&ActivityKind::Steps::progress, part);
    return info;
}

// Ends the player's activities that are over, and removes them from the list. Pass `isTold` = true if the client
// already has the list; it then gets each change.
void CloseRuns(Player& player, bool isTold) {
    // Removes activities from the player's list if the server has lost its own data about them (Standing). TurnCalendar
    // then adds them again from their beginning. Such data can be lost if an operator restores only some records.
    std::erase_if(Listed(player), [&](const auto& info) { return !FindStanding(player, info->id); });
    for (const auto& info : std::vector(Listed(player))) {
        if (player.Now() < info->endTime && ActivityCenterManager::Instance()->GetDataByID(info->id)) continue;
        CloseRun(player, info->id);
        if (isTold) player.Push(Msg::DeleteActivity{.activityId = info->id});
    }
}

// Updates the player's list of activities: removes those that are over, and adds those that are due. For `isTold` see
// CloseRuns.
void TurnCalendar(Player& player, bool isTold) {
    CloseRuns(player, isTold);
    for (const auto& [id, row] : ActivityCenterManager::Instance()->GetAllDataDict()) {
        if (const auto listed = FindListed(player, id)) {
            // An update of the game may have changed the order, or let an event begin earlier. Its tasks open a number
            // of days after its start, so the last ones would otherwise come too late.
            const int place = PlaceOf(player, *row, listed->startTime, listed->endTime);
            const bool hasMoved = std::exchange(listed->orderId, place) != place;
            if (!row->GetIsLoopActivity())
                listed->startTime = std::min(listed->startTime, ActivityRun::Of(player, *row, 1).start);
            if (hasMoved && isTold) Participation::In(player, id).Tell();
            continue;
        }
        if (!IsOffered(player, *row)) continue;
        const auto run = ActivityRun::Next(player, *row);
        if (!run || player.Now() < run->start - row->GetLoopPreviewDay() * kDay) continue;
        const auto info = OpenRun(player, *row, *run);
        if (isTold) player.Push(Msg::AddActivity{.activity = info});
    }
}

void AdvanceActivities(Player& player) {
    for (const auto& info : Listed(player)) {
        if (!ActivityCenterManager::Instance()->GetDataByID(info->id)) continue;
        const auto part = Participation::In(player, info->id);
        if (!part.IsRunning()) continue;
        const auto before = Msg::Clone(*info);
        Take(&ActivityKind::Steps::progress, part);
        if (!(*before == *info)) part.Tell();
    }
}

}  // namespace

// ---- Runs of an activity, from its start to its end

static const Beginning<Birthday> birthday([](World& world, int64_t, Birthday& first) {
    first.midnight = world.Now() / kDay * kDay;
});

int64_t WorldBirth(World& world) { return world.Get<Birthday>(0).midnight; }

int WeekOfWorld(World& world, int64_t time) { return static_cast<int>((time - WorldBirth(world)) / (7 * kDay)); }

int DayInGame(Player& player) { return static_cast<int>((player.Now() - player.Get<Birthday>().midnight) / kDay) + 1; }

ActivityRun ActivityRun::Of(Player& player, const Ovren::GDS::ActivityCenter& row, int season) {
    const int64_t birth = row.GetIsLoopActivity() ? WorldBirth(player.world) : player.Get<Birthday>().midnight;
    const int64_t start = birth + (row.GetOpenDay() - 1 + (season - 1) * row.GetLoopIntervalDay()) * kDay;
    return {start, start + (row.GetLastDay() > 0 ? row.GetLastDay() : kForEver) * kDay, season};
}

std::optional<ActivityRun> ActivityRun::Next(Player& player, const Ovren::GDS::ActivityCenter& row) {
    const ActivityRun first = Of(player, row, 1);
    if (player.Now() < first.end) return first;
    if (!row.GetIsLoopActivity() || row.GetLoopIntervalDay() < 1) return {};
    return Of(player, row, 2 + static_cast<int>((player.Now() - first.end) / (row.GetLoopIntervalDay() * kDay)));
}

std::vector<Ref<Msg::ActivityDateInfo>> ActivitiesWithin(Player& player, int days) {
    std::vector<Ref<Msg::ActivityDateInfo>> runs;
    const int64_t horizon = (player.Now() / kDay + days) * kDay;
    for (const auto& [id, row] : ActivityCenterManager::Instance()->GetAllDataDict()) {
        if (row->GetTimeType() == 0 || !(FindListed(player, id) || IsOffered(player, *row))) continue;
        if (const auto run = ActivityRun::Next(player, *row); run && run->start < horizon)
            runs.push_back(MakeRef(Msg::ActivityDateInfo{.id = id, .startTime = run->start, .endTime = run->end}));
    }
    return runs;
}

ActivityKind::ActivityKind(int type, Steps steps) { StepsByType()[type] = std::move(steps); }

bool Participation::IsListed(Player& player, int id) { return bool(FindListed(player, id)); }

Participation Participation::In(Player& player, int id) {
    const auto info = FindListed(player, id);
    const auto row = ActivityCenterManager::Instance()->GetDataByID(id);
    const auto standing = FindStanding(player, id);
    Require(info && row && standing, "ErrorCode_NotOpen");
    return {player, *row, *info, *standing};
}

std::vector<Ref<Ovren::GDS::ActTask>> Participation::TaskRows() const {
    std::vector<Ref<Ovren::GDS::ActTask>> rows;
    for (const auto& [id, task] : ActTaskManager::Instance()->GetAllDataDict())
        if (task->GetActId() == info.id) rows.push_back(task);
    return rows;
}

// ---- Rewards

std::vector<Ref<Msg::RewardInfo>> AsRewards(const ItemPairs& items) {
    std::vector<Ref<Msg::RewardInfo>> rewards;
    for (const auto& item : items)
        rewards.push_back(MakeRef(
            Msg::RewardInfo{.index = static_cast<int32_t>(rewards.size()), .id = item.at(0), .count = item.at(1)}));
    return rewards;
}

void MailPairs(Player& player, SystemMailId::Id mail, std::vector<std::string> words, const ItemPairs& items) {
    OrderedMap<int32_t, int32_t> sums;
    for (const auto& item : items) AddTo(sums, item.at(0), item.at(1));
    if (!items.empty()) SendSystemMail(player, mail, std::move(words), sums);
}

// ---- The player's days

// If the player is away, the list is updated here, too. Otherwise the marches of a night wouldn't count for activities
// that have begun at midnight.
static const OnProgress activitiesGoOn([](Player& player) {
    if (!player.world.Has<Standings>(player.uid)) return;
    if (!player.IsOnline()) TurnCalendar(player, /*isTold=*/false);
    AdvanceActivities(player);
});

static const OnEnter listActivities([](Player& player) {
    TurnCalendar(player, /*isTold=*/false);
    AdvanceActivities(player);
    player.Push(player.Get<Msg::ActivityCenterData>());
});

// Before a player changes alliance, ends the player's activities that are over. The prize of a contest depends on the
// alliance in which the player was at its end, and a player who was away hasn't got the prize yet.
static const OnAllianceChange closeContests([](Player& player) {
    if (player.world.Has<Standings>(player.uid)) CloseRuns(player, /*isTold=*/true);
});

// Lists activities that are only for members of an alliance. Otherwise, the founder of one couldn't apply for a castle
// until the next day.
static const OnJoining listMore([](Player& player) {
    if (player.world.Has<Standings>(player.uid)) TurnCalendar(player, /*isTold=*/true);
});

static const OnNewDay turnCalendar([](Player& player) {
    if (!player.world.Has<Standings>(player.uid)) return;  // does nothing for players who have never entered the game
    TurnCalendar(player, /*isTold=*/true);
    AdvanceActivities(player);
});

static const Handler onGetActivityInfo([](Player& player, const Msg::GetActivityInfo& request) {
    const auto part = Participation::In(player, request.id);
    AdvanceActivities(player);
    if (part.IsRunning()) Take(&ActivityKind::Steps::look, part);
    return part.info;
});

static const Handler onGetActivityDateList([](Player& player, const Msg::GetActivityDateList&) {
    const auto runs = ActivitiesWithin(player, kCalendarDays);
    const auto rowOf = [](const auto& run) { return ActivityCenterManager::Instance()->GetDataByID(run->id); };
    const auto isQuiet = [&](const auto& run) { return IsStanding(*rowOf(run)); };
    for (const auto& run : runs) {
        run->sort = isQuiet(run) ? kAtTheEnd : kBetween;
        if (isQuiet(run)) run->dateImg = kQuietBar;
    }
    // The event of the day comes first: the running one that the list of events begins with.
    auto ofToday = runs;
    std::erase_if(ofToday, [&](const auto& run) { return isQuiet(run) || run->startTime > player.Now(); });
    if (const auto first = std::ranges::min_element(
            ofToday, {}, [&](const auto& run) { return PlaceOf(player, *rowOf(run), run->startTime, run->endTime); });
        first != ofToday.end()) {
        (*first)->sort = kAtTheTop;
        (*first)->dateImg = kBarOfToday;
    }
    return Msg::ActivityDateList{.activitys = runs};
});

}  // namespace server
