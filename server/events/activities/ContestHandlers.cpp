// Activities with points and rankings.
#include "gds/ActivityTaskData.h"
#include "gds/ActivityTaskDetail.h"
#include "rules/NoticeId.h"
#include "rules/RewardRules.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/war/Swarms.h"
#include "server/city/City.h"
#include "server/city/Troops.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/events/activities/Contest.h"
#include "server/player/Power.h"
#include "server/world/fights/Battle.h"
#include "server/world/map/Wilds.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

enum Discipline { kGathering = 1, kBuilding = 2, kResearch = 3, kTraining = 4, kHunting = 5 };
// The disciplines in which each battle of the campaign counts that the player wins by a rule: the kind of tasks that
// have the rule.
const std::map<int, int> kRules{
    {6, TaskKindId::WinAllStars}, {7, TaskKindId::WinWithoutTitan}, {8, TaskKindId::WinInPairs}};
constexpr int kResourceKinds = 4;
constexpr int kRememberedPlaces = 3, kRememberedSeasons = 5, kRankOfStage = 1;

// The levels of all monsters that the player has beaten, added up. Monsters count, because hunting them takes stamina.
// Other players' soldiers don't: an accomplice could let the same soldiers fall again and again.
struct BeatenLevels {
    int64_t sum = 0;
    BOUND_RECORD(BeatenLevels)
};
BIND(BeatenLevels, sum)

Contest WholeOf(const Participation& part) { return {part.row, part.info.startTime, part.info.endTime}; }

Contest StageOf(const Participation& part) {
    const auto stage = ActivityTaskDataManager::Instance()->GetDataByID(part.info.loopTasks->taskId);
    const int64_t start = part.info.loopTasks->StartTime;
    return {part.row, start, start + stage->GetDurationTime() * kDay, stage->GetStage()};
}

// Players get points for disciplines such as research or training: `points` each time the value that MeasureOf returns
// for the discipline has grown by `measure`. The numbers are chosen so that a day of work is worth nearly equal points
// in all disciplines.
struct Worth {
    int measure = 1, points = 1;
};
Worth WorthOf(int discipline) {
    if (discipline == kGathering) return {.measure = 40};
    if (discipline == kResearch) return {.points = 10};
    if (discipline == kTraining) return {.measure = RewardRules::kPowerOfAPoint};
    if (discipline == kHunting) return {.points = 10};
    if (kRules.contains(discipline)) return {.points = 1000};
    return {};
}

// Returns the value that a discipline measures. It never falls: losses take no points away, and tearing a building down
// and putting it up again brings none.
int64_t MeasureOf(Player& player, int discipline) {
    if (discipline == kBuilding) return player.Get<HighestPower>().ofBuildings;
    if (discipline == kResearch) return player.Get<Msg::PlayerTgS2C>().TechPower;
    if (discipline == kTraining) return PowerOfRecruits(player);
    if (discipline == kHunting) return player.Get<BeatenLevels>().sum;
    if (const auto rule = kRules.find(discipline); rule != kRules.end())
        return TaskKind::Reached(player, {rule->second, {1}});
    int64_t load = 0;
    for (int resource = 1; resource <= kResourceKinds; ++resource)
        load += TaskKind::Reached(player, {TaskKindId::Gather, {resource, 1}});
    // Counts the gathered resources in tens, because running contests have stored `measured`, the earlier value, in
    // tens.
    return load / 10;
}

// Returns the points that the player has won in this discipline since the last call. A remainder that isn't worth a
// point yet counts next time.
int GainOf(const Participation& part, int discipline) {
    const Worth worth = WorthOf(discipline);
    const int64_t measure = MeasureOf(part.player, discipline);
    // `measured` can come from an earlier version, which stored another statistic in it. If it is larger than the
    // present value, the player would get no points for a long time. So points are then counted from the present value
    // on.
    part.standing.measured = std::min(part.standing.measured, measure);
    const int64_t steps = (measure - part.standing.measured) / worth.measure;
    part.standing.measured += steps * worth.measure;
    return static_cast<int>(std::min<int64_t>(steps * worth.points, 1'000'000));
}

// ---- The contest in stages

void TurnStage(const Participation& part) {
    auto& loop = part.info.loopTasks;
    if (loop && !StageOf(part).IsOver(part.player.world)) return;
    int64_t start = part.info.startTime;
    for (const auto& [id, stage] : ActivityTaskDataManager::Instance()->GetAllDataDict()) {
        if (stage->GetGroupId() != part.info.id) continue;
        const int64_t end = start + stage->GetDurationTime() * kDay;
        if (part.player.Now() < end) {
            if (loop) StageOf(part).MailPrize(part.player);
            loop = MakeRef(Msg::LoopTask{.taskId = id, .StartTime = start, .totalScore = loop ? loop->totalScore : 0});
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
    StageOf(part).AddPoints(part.player, gain);
    WholeOf(part).AddPoints(part.player, gain);
    const int level = City(part.player).ShipLevel();
    for (const auto& [id, mark] : ActivityTaskDetailManager::Instance()->GetAllDataDict())
        if (mark->GetTaskId() == loop.taskId && mark->GetUserLevel() == level &&
            mark->GetStage() > part.standing.count && mark->GetCondition() <= loop.Score) {
            part.standing.count = mark->GetStage();
            MailPairs(part.player, SystemMailId::Mark, {std::to_string(mark->GetCondition())}, mark->GetAwards());
        }
}

void LookAtStage(const Participation& part) {
    if (!part.info.loopTasks) return;
    part.info.loopTasks->rank = StageOf(part).PlaceOf(part.player);
    part.info.loopTasks->totalRank = WholeOf(part).PlaceOf(part.player);
}

void EndStages(const Participation& part) {
    if (part.info.loopTasks) StageOf(part).MailPrize(part.player);
    WholeOf(part).MailPrize(part.player);
}

// ---- Rankings of players and of alliances in a single discipline. These activities also have tasks.

int DisciplineOf(const Participation& part) { return RowOfStage(part.info.id)->GetTaskType(); }

void BeginRanking(const Participation& part) {
    BeginTasks(part);
    part.standing.measured = MeasureOf(part.player, DisciplineOf(part));
}

void AdvanceRanking(const Participation& part) {
    AdvanceTasks(part);
    // The event's page shows one icon for each prize: its first item. An update of the game can change the prizes while
    // the event is running, so the icons are chosen again here.
    ItemPairs icons;
    for (const auto& prize : WholeOf(part).Prizes()) icons.push_back(prize->GetAwards().at(0));
    part.info.rankReward = AsRewards(icons);
    if (const int gain = GainOf(part, DisciplineOf(part))) WholeOf(part).AddPoints(part.player, gain);
    // Announces the last day of the event once, when the player is online.
    if (part.player.IsOnline() && part.info.endTime - part.player.Now() <= kDay &&
        std::exchange(part.standing.count, 1) == 0)
        part.player.Push(Msg::PaoMaDengS2C{.id = NoticeId::ActivityEnds,
                                           .args = {std::to_string(part.info.id), std::to_string(part.info.endTime)}});
}

void ShowPlace(const Participation& part) { part.info.rank = WholeOf(part).PlaceOf(part.player); }

void EndRanking(const Participation& part) {
    MailWhatWaits(part);
    WholeOf(part).MailPrize(part.player);
}

const ActivityKind::Steps kRanking{
    .begin = BeginRanking, .progress = AdvanceRanking, .look = ShowPlace, .end = EndRanking};

// ---- The ranking by group bosses killed

void NameLeadingAlliance(const Participation& part) {
    const auto best = WholeOf(part).Ranking(part.player.world, 1, 1);
    part.info.allianceName = best.empty() ? "" : best.front()->allianceName;
}

}  // namespace

static const OnBattle huskBeaten([](World& world, const MapNode& place, const March& march, const Fight& fight) {
    if (place.type != MapRules::Monster || !fight.isWon || IsNeighbour(world, march.owner)) return;
    world.Get<BeatenLevels>(march.owner).sum += place.level * HusksOn(place);
});

// Only the leader gets the points for a killed group boss, so that they count once for the rally. All members take part
// in the contest, so that they share their alliance's prize.
static const OnBattle swarmKilled([](World& world, const MapNode& place, const March& rally, const Fight& fight) {
    if (place.type != MapRules::GroupBoss) return;
    Player leader(world, rally.owner);
    const auto season = SwarmSeason::Now(leader);
    if (!season) return;
    const Contest contest(season->row, season->run.start, season->run.end);
    for (const Party& party : fight.attackers) {
        Player member(world, party.army.owner);
        contest.AddPoints(member, fight.isWon && member.uid == leader.uid ? SwarmSeason::PointsFor(place.level) : 0);
    }
});

static const ActivityKind swarms(ActivityType::BossGroup,
                                 {.look = NameLeadingAlliance,
                                  .end = [](const Participation& part) { WholeOf(part).MailPrize(part.player); }});
static const ActivityKind inStages(ActivityType::LoopActivity,
                                   {.progress = AdvanceStage, .look = LookAtStage, .end = EndStages});
static const ActivityKind bestPlayers(ActivityType::PersonRankActivity, kRanking);
static const ActivityKind bestAlliances(ActivityType::AllianceRankActivity, kRanking);

static const Handler onGetActCurRank([](Player& player, const Msg::GetActCurRank& request) {
    const auto part = Participation::In(player, request.activityId);
    const Contest contest = request.rankType == kRankOfStage && part.info.loopTasks ? StageOf(part) : WholeOf(part);
    Msg::ActRankInfo answer{.ranks = contest.Ranking(player.world, request.startRank, request.endRank)};
    answer.total = static_cast<int32_t>(answer.ranks.size());
    for (const auto& prize : contest.Prizes())
        answer.reward.push_back(MakeRef(Msg::RankReward{.start = prize->GetStartRank(),
                                                        .end = prize->GetEndRank(),
                                                        .reward = AsRewards(Contest::ItemsOf(player, *prize))}));
    return answer;
});

static const Handler onGetActHistoryRank([](Player& player, const Msg::GetActHistoryRank& request) {
    const auto& row = Participation::In(player, request.activityId).row;
    // The scoreboards say when the contests took place. An update of the game can change the dates in the table.
    const auto starts = Contest::Starts(player.world, row.GetID());
    Msg::ActHistoryRankInfo history;
    for (size_t season = starts.size(); season >= 1 && history.ranks.size() < kRememberedSeasons; --season) {
        const int64_t start = starts[season - 1], end = start + row.GetLastDay() * kDay;
        const Contest contest(row, start, end);
        if (!contest.IsOver(player.world)) continue;
        history.ranks.push_back(
            MakeRef(Msg::ActivityRank{.season = static_cast<int32_t>(season),
                                      .startTime = start,
                                      .endTime = end,
                                      .ranks = contest.Ranking(player.world, 1, kRememberedPlaces)}));
    }
    return history;
});

}  // namespace server
