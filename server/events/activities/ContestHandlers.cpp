// Activities with points and rankings.
#include "gds/ActivityTaskData.h"
#include "gds/ActivityTaskDetail.h"
#include "gds/ActivityTaskRank.h"
#include "msg/chat.h"
#include "msg/rank.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/war/Swarms.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/player/Rankings.h"
#include "server/world/fights/Battle.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

enum Discipline { kGathering = 1, kBuilding = 2, kResearch = 3, kTraining = 4, kFighting = 5 };
enum { kAllStages = 0, kOfStage = 1 };
constexpr int kGatherTask = 1001, kResourceKinds = 4, kLoadOfPoint = 10, kWorkOfASwarm = 1500;
constexpr int kLongestRanking = 100, kRememberedPlaces = 3, kRememberedSeasons = 5, kEndsSoon = 204;

// The points of those who have played in a stage of a run, or in all of it. Where alliances compete, they stay with the
// one for which they were won.
struct Scoreboard {
    std::vector<int64_t> players, points, alliances;
    BOUND_RECORD(Scoreboard)
};
BIND(Scoreboard, players, points, alliances)

// The best of a contest that is over, as they were when somebody first asked. Alliances change later.
struct Verdict {
    std::vector<int64_t> ranked;
    BOUND_RECORD(Verdict)
};
BIND(Verdict, ranked)

struct Contest {
    const Ovren::GDS::ActivityCenter& row;
    int64_t start, end;
    int stage;

    int64_t BoardId() const { return (start / kDay * 1000 + row.GetID()) * 100 + stage; }
    bool IsOfSwarms() const { return row.GetType() == ActivityType::BossGroup; }
    bool IsOfAlliances() const { return IsOfSwarms() || row.GetType() == ActivityType::AllianceRankActivity; }
};

Contest WholeOf(const Participation& part) { return {part.row, part.info.startTime, part.info.endTime, kAllStages}; }

Contest StageOf(const Participation& part) {
    const auto stage = ActivityTaskDataManager::Instance()->GetDataByID(part.info.loopTasks->taskId);
    const int64_t start = part.info.loopTasks->StartTime;
    return {part.row, start, start + stage->GetDurationTime() * kDay, stage->GetStage()};
}

int64_t MeasureOf(Player& player, int discipline) {
    const auto& statistics = player.Get<Msg::PlayerTgS2C>();
    if (discipline == kBuilding) return statistics.BuildingPower;
    if (discipline == kResearch) return statistics.TechPower;
    if (discipline == kTraining) return statistics.SoldierPower;
    if (discipline == kFighting) return statistics.TgKillSoldier;
    int64_t load = 0;
    for (int resource = 1; resource <= kResourceKinds; ++resource)
        load += TaskKind::Reached(player, {kGatherTask, {resource, 1}});
    return load / kLoadOfPoint;
}

// What he has gained beyond the most that he has had in this stage. Losses take no points away, and to make up for them
// brings none.
int GainOf(const Participation& part, int discipline) {
    int64_t& most = part.standing.measured;
    const int64_t now = std::max(most, MeasureOf(part.player, discipline));
    return static_cast<int>(std::min<int64_t>(now - std::exchange(most, now), 1'000'000));
}

// Who competes with that line of the board: a player or an alliance.
int64_t ContestantOf(World& world, const Contest& contest, const Scoreboard& board, size_t line) {
    if (!contest.IsOfAlliances()) return board.players[line];
    return line < board.alliances.size() ? board.alliances[line] : AllianceIdOf(world, board.players[line]);
}

// Of the player, for whom he competes now. The size of the board when he has none.
size_t FindLine(World& world, const Contest& contest, const Scoreboard& board, int64_t uid) {
    const int64_t contestant = contest.IsOfAlliances() ? AllianceIdOf(world, uid) : uid;
    size_t line = 0;
    while (line < board.players.size() &&
           (board.players[line] != uid || ContestantOf(world, contest, board, line) != contestant))
        ++line;
    return line;
}

int64_t& EntryOf(Player& player, const Contest& contest) {
    auto& board = player.world.Get<Scoreboard>(contest.BoardId());
    const size_t line = FindLine(player.world, contest, board, player.uid);
    if (line == board.players.size()) {
        while (board.alliances.size() < line)  // they were not kept once
            board.alliances.push_back(AllianceIdOf(player.world, board.players[board.alliances.size()]));
        board.players.push_back(player.uid);
        board.points.push_back(0);
        board.alliances.push_back(AllianceIdOf(player.world, player.uid));
    }
    return board.points[line];
}

void AddPoints(Player& player, const Contest& contest, int points) {
    if (points != 0) EntryOf(player, contest) += points;
}

// Neighbours work at an even pace, by the size of their ship and by how much this contest suits them.
int64_t PointsOfNeighbour(World& world, const Contest& contest, int64_t uid) {
    const int64_t zeal = (uid * 7919 + contest.BoardId()) % 61, level = world.Read<Msg::PlayerBaseInfo>(uid).shipLv;
    const int64_t work =
        zeal * level * level * (std::clamp(world.Now(), contest.start, contest.end) - contest.start) / kDay;
    return contest.IsOfSwarms() ? work / kWorkOfASwarm * SwarmSeason::PointsFor(1) : work;
}

// Points and id of all who have any, the best first.
std::vector<std::pair<int64_t, int64_t>> OrderOf(World& world, const Contest& contest) {
    SettleNeighbours(world);
    std::map<int64_t, int64_t> sums;
    const auto add = [&](int64_t contestant, int64_t points) {
        if (contestant > 0 && points > 0) sums[contestant] += points;
    };
    for (const int64_t uid : world.Ids<Msg::PlayerInfo>())
        if (IsNeighbour(world, uid))
            add(contest.IsOfAlliances() ? AllianceIdOf(world, uid) : uid, PointsOfNeighbour(world, contest, uid));
    if (const auto* board = world.Peek<Scoreboard>(contest.BoardId()))
        for (size_t line = 0; line < board->players.size(); ++line)
            add(ContestantOf(world, contest, *board, line), board->points[line]);
    std::vector<std::pair<int64_t, int64_t>> order;
    for (const auto& [id, points] : sums) order.emplace_back(points, id);
    std::ranges::stable_sort(order, std::greater(), [](const auto& entry) { return entry.first; });
    order.resize(std::min<size_t>(order.size(), kLongestRanking));
    return order;
}

std::vector<int64_t> RankedIn(World& world, const Contest& contest) {
    if (const auto* verdict = world.Peek<Verdict>(contest.BoardId())) return verdict->ranked;
    std::vector<int64_t> ranked;
    for (const auto& [points, id] : OrderOf(world, contest)) ranked.push_back(id);
    if (world.Now() >= contest.end) world.Get<Verdict>(contest.BoardId()).ranked = ranked;
    return ranked;
}

// 0 for none. Who has done nothing for his alliance himself has no share in its place.
int PlaceIn(Player& player, const Contest& contest) {
    const auto* board = player.world.Peek<Scoreboard>(contest.BoardId());
    if (!board || FindLine(player.world, contest, *board, player.uid) == board->players.size()) return 0;
    const auto ranked = RankedIn(player.world, contest);
    const int64_t own = contest.IsOfAlliances() ? AllianceIdOf(player.world, player.uid) : player.uid;
    const auto found = std::ranges::find(ranked, own);
    return found == ranked.end() ? 0 : static_cast<int>(found - ranked.begin()) + 1;
}

std::vector<Ref<Msg::RankInfo>> LinesOf(World& world, const Contest& contest, int first, int last) {
    std::vector<Ref<Msg::RankInfo>> lines;
    int place = 0;
    for (const auto& [points, id] : OrderOf(world, contest)) {
        if (++place < first || place > last) continue;
        lines.push_back(DescribeRanked(world, contest.IsOfAlliances(), id));
        lines.back()->rank = place;
        lines.back()->rankValue = points;
    }
    return lines;
}

std::vector<Ref<Ovren::GDS::ActivityTaskRank>> PrizesOf(const Contest& contest) {
    std::vector<Ref<Ovren::GDS::ActivityTaskRank>> prizes;
    for (const auto& [id, row] : ActivityTaskRankManager::Instance()->GetAllDataDict())
        if (row->GetGroupId() == contest.row.GetID() && row->GetTaskId() == contest.stage) prizes.push_back(row);
    return prizes;
}

void MailPrize(Player& player, const Contest& contest) {
    const int place = PlaceIn(player, contest);
    for (const auto& prize : PrizesOf(contest))
        if (prize->GetStartRank() <= place && place <= prize->GetEndRank())
            MailPairs(player, contest.stage == kAllStages ? ActivityMail::Rank : ActivityMail::StageRank, place,
                      prize->GetAwards());
}

// ---- The contest in stages

void TurnStage(const Participation& part) {
    auto& loop = part.info.loopTasks;
    if (loop && part.player.Now() < StageOf(part).end) return;
    int64_t start = part.info.startTime;
    for (const auto& [id, stage] : ActivityTaskDataManager::Instance()->GetAllDataDict()) {
        if (stage->GetGroupId() != part.info.id) continue;
        const int64_t end = start + stage->GetDurationTime() * kDay;
        if (part.player.Now() < end) {
            if (loop) MailPrize(part.player, StageOf(part));
            loop = MakeRef<Msg::LoopTask>(
                Msg::LoopTask{.taskId = id, .StartTime = start, .totalScore = loop ? loop->totalScore : 0});
            part.standing.measured = MeasureOf(part.player, stage->GetTaskType());
            part.standing.count = 0;
            return;
        }
        start = end;
    }
}

void AdvanceStage(const Participation& part) {
    TurnStage(part);
    if (!part.info.loopTasks) return;
    Msg::LoopTask& loop = *part.info.loopTasks;
    const int gain = GainOf(part, ActivityTaskDataManager::Instance()->GetDataByID(loop.taskId)->GetTaskType());
    if (gain == 0) return;
    loop.Score += gain;
    loop.totalScore += gain;
    AddPoints(part.player, StageOf(part), gain);
    AddPoints(part.player, WholeOf(part), gain);
    const int level = City(part.player).ShipLevel();
    for (const auto& [id, mark] : ActivityTaskDetailManager::Instance()->GetAllDataDict())
        if (mark->GetTaskId() == loop.taskId && mark->GetUserLevel() == level &&
            mark->GetStage() > part.standing.count && mark->GetCondition() <= loop.Score) {
            part.standing.count = mark->GetStage();
            MailPairs(part.player, ActivityMail::Mark, mark->GetCondition(), mark->GetAwards());
        }
}

void LookAtStage(const Participation& part) {
    if (!part.info.loopTasks) return;
    part.info.loopTasks->rank = PlaceIn(part.player, StageOf(part));
    part.info.loopTasks->totalRank = PlaceIn(part.player, WholeOf(part));
}

void EndStages(const Participation& part) {
    if (part.info.loopTasks) MailPrize(part.player, StageOf(part));
    MailPrize(part.player, WholeOf(part));
}

// ---- Rankings by enemies beaten, with tasks beside them

void BeginVictories(const Participation& part) {
    BeginTasks(part);
    part.standing.measured = MeasureOf(part.player, kFighting);
    ItemPairs icons;
    for (const auto& prize : PrizesOf(WholeOf(part))) icons.push_back(prize->GetAwards().at(0));
    part.info.rankReward = AsRewards(icons);
}

void CountVictories(const Participation& part) {
    AdvanceTasks(part);
    AddPoints(part.player, WholeOf(part), GainOf(part, kFighting));
    if (part.info.endTime - part.player.Now() <= kDay && std::exchange(part.standing.count, 1) == 0)
        part.player.Push(Msg::PaoMaDengS2C{.id = kEndsSoon,
                                           .args = {std::to_string(part.info.id), std::to_string(part.info.endTime)}});
}

void RankVictories(const Participation& part) { part.info.rank = PlaceIn(part.player, WholeOf(part)); }

void RewardVictories(const Participation& part) {
    MailWhatWaits(part);
    MailPrize(part.player, WholeOf(part));
}

const ActivityKind::Steps kByVictories{
    .begin = BeginVictories, .progress = CountVictories, .look = RankVictories, .end = RewardVictories};

// ---- The ranking by group bosses killed

void NameLeadingAlliance(const Participation& part) {
    const auto best = LinesOf(part.player.world, WholeOf(part), 1, 1);
    part.info.allianceName = best.empty() ? "" : best.front()->allianceName;
}

}  // namespace

// The points count once for the rally, and all who were in it share their alliance's prize.
static const OnBattle swarmKilled([](World& world, const MapNode& place, const March& rally, const Fight& fight) {
    if (place.type != MapRules::GroupBoss) return;
    Player leader(world, rally.owner);
    const auto season = SwarmSeason::Now(leader);
    if (!season) return;
    const Contest contest{season->row, season->run.start, season->run.end, kAllStages};
    for (const Party& party : fight.attackers) {
        Player member(world, party.army.owner);
        EntryOf(member, contest) += fight.isWon && member.uid == leader.uid ? SwarmSeason::PointsFor(place.level) : 0;
    }
});

static const ActivityKind swarms(ActivityType::BossGroup,
                                 {.look = NameLeadingAlliance,
                                  .end = [](const Participation& part) { MailPrize(part.player, WholeOf(part)); }});
static const ActivityKind inStages(ActivityType::LoopActivity,
                                   {.progress = AdvanceStage, .look = LookAtStage, .end = EndStages});
static const ActivityKind bestPlayers(ActivityType::PersonRankActivity, kByVictories);
static const ActivityKind bestAlliances(ActivityType::AllianceRankActivity, kByVictories);

static const Handler onGetActCurRank(RouteName::GetActCurRank, [](Player& player, const Msg::GetActCurRank& request) {
    const auto part = Participation::In(player, request.activityId);
    const Contest contest = request.rankType == kOfStage && part.info.loopTasks ? StageOf(part) : WholeOf(part);
    Msg::ActRankInfo answer{.ranks = LinesOf(player.world, contest, request.startRank, request.endRank)};
    answer.total = static_cast<int32_t>(answer.ranks.size());
    for (const auto& prize : PrizesOf(contest))
        answer.reward.push_back(MakeRef<Msg::RankReward>(Msg::RankReward{
            .start = prize->GetStartRank(), .end = prize->GetEndRank(), .reward = AsRewards(prize->GetAwards())}));
    return answer;
});

static const Handler onGetActHistoryRank(RouteName::ActHistoryRank,
                                         [](Player& player, const Msg::GetActHistoryRank& request) {
    const auto& row = Participation::In(player, request.activityId).row;
    const auto next = ActivityRun::Next(player, row);
    Msg::ActHistoryRankInfo history;
    for (int season = next ? next->season - 1 : 0; season >= 1 && history.ranks.size() < kRememberedSeasons; --season) {
        const ActivityRun run = ActivityRun::Of(player, row, season);
        history.ranks.push_back(MakeRef<Msg::ActivityRank>(Msg::ActivityRank{
            .season = season,
            .startTime = run.start,
            .endTime = run.end,
            .ranks = LinesOf(player.world, {row, run.start, run.end, kAllStages}, 1, kRememberedPlaces)}));
    }
    return history;
});

}  // namespace server
