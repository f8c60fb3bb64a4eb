// Milestones: goals that all players of the world reach together. They follow each other. Each lasts for a fixed time,
// or until its goal is reached if the table allows that. The result of a milestone is stored after its end.
#include "gds/Boss.h"
#include "gds/Milepost.h"
#include "rules/MilestoneUnlock.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/world/map/Wilds.h"

namespace server {

namespace {

struct TakenMilestones {
    std::vector<int> ids;
    BOUND_RECORD(TakenMilestones)
};
BIND(TakenMilestones, ids)

// The members of the ranked alliances at the end of a milestone, with the places of their alliances. Stored by the
// milestone's id.
struct PlacedPlayers {
    std::vector<int64_t> players;
    std::vector<int> places;
    BOUND_RECORD(PlacedPlayers)
};
BIND(PlacedPlayers, players, places)

// The milestone whose time runs. Its end is stored, because an update may change the time that the table gives it.
struct RunningMilestone {
    int id = 0;
    int64_t end = 0;
    BOUND_RECORD(RunningMilestone)
};
BIND(RunningMilestone, id, end)

using Milepost = Ovren::GDS::Milepost;

int SecondGoalOf(const Milepost& row) { return row.GetGoalValue().size() > 1 ? row.GetGoalValue()[1] : 1; }

int64_t BeatenBy(World& world, const std::vector<int64_t>& players, int task, int level) {
    int64_t sum = 0;
    AttemptForEach(world, players, [&](Player& player) {
        if (!IsNeighbour(world, player.uid)) sum += TaskKind::Reached(player, {task, {level, 1}});
    });
    return sum;
}

// Returns the ranking of alliances for a milestone, with as many places as there are prizes. It is empty for a
// milestone without a ranking.
Msg::MilestoneRankList RankAlliances(World& world, const Milepost& row) {
    Msg::MilestoneRankList ranking;
    if (row.GetGoalType() != MilestoneGoal::AlliancePower && row.GetGoalType() != MilestoneGoal::AllianceColossi)
        return ranking;
    auto& lines = ranking.rankData;
    for (const Alliance& alliance : Alliance::All(world)) {
        const AllianceRecord& record = alliance.Read();
        const int64_t value = row.GetGoalType() == MilestoneGoal::AlliancePower
                                  ? alliance.Power()
                                  : BeatenBy(world, record.members, TaskKindId::BeatBosses, SecondGoalOf(row));
        if (value > 0)
            lines.push_back(MakeRef(Msg::MilestoneRankData{.logo = record.flag,
                                                           .allianceName = record.name,
                                                           .allianceId = alliance.Id(),
                                                           .allianceShortName = record.tag,
                                                           .value = value}));
    }
    std::ranges::stable_sort(lines, std::greater(), [](const auto& line) { return line->value; });
    lines.resize(std::min(lines.size(), row.GetDoneRewardCount().size()));
    for (int place = 0; const auto& line : lines) line->rank = ++place;
    return ranking;
}

int64_t ProgressOf(World& world, const Milepost& row, const Msg::MilestoneRankList& ranking) {
    const int level = SecondGoalOf(row);
    switch (row.GetGoalType()) {
        case MilestoneGoal::Ships:
            return std::ranges::count_if(world.Ids<Msg::PlayerInfo>(), [&](int64_t uid) {
                const auto* player = world.Peek<Msg::PlayerBaseInfo>(uid);
                return player && player->shipLv >= level;
            });
        case MilestoneGoal::Hunt: return BeatenBy(world, world.Ids<Msg::PlayerInfo>(), TaskKindId::BeatMonsters, level);
        case MilestoneGoal::StrongAlliances:
            return std::ranges::count_if(Alliance::All(world),
                                         [&](const Alliance& one) { return one.Power() >= level; });
        default: return ranking.rankData.empty() ? 0 : ranking.rankData[0]->value;
    }
}

// Returns whether the result of a milestone has been stored. That happens when the milestones are next sent to any
// player after its time is over or its goal is reached.
bool IsJudged(World& world, int id) { return world.Has<Msg::MilestoneData>(id); }

Msg::MilestoneRankList RankingOf(World& world, const Milepost& row) {
    return IsJudged(world, row.GetId()) ? world.Get<Msg::MilestoneRankList>(row.GetId()) : RankAlliances(world, row);
}

// Returns when the running milestone ends. Older versions haven't stored that. So a world from then gives its running
// milestone some days more: otherwise a shorter time in the table could end it before anybody has won its prize. A
// world on its first day is new, and has stored nothing yet either.
int64_t EndOf(World& world, int id, int64_t planned) {
    constexpr int64_t kLeastTime = 3 * kDay;
    auto& running = world.Get<RunningMilestone>(0);
    const bool isNew = world.Now() < WorldBirth(world) + kDay;
    if (running.id == 0 && !isNew) planned = std::max(planned, world.Now() + kLeastTime);
    if (running.id != id) running = {id, planned};
    return running.end;
}

Msg::MilestoneData StateOf(World& world, const Milepost& row, int64_t end) {
    if (IsJudged(world, row.GetId())) return world.Get<Msg::MilestoneData>(row.GetId());
    end = EndOf(world, row.GetId(), end);
    const Msg::MilestoneRankList ranking = RankAlliances(world, row);
    Msg::MilestoneData state{.id = row.GetId(), .value = ProgressOf(world, row, ranking)};
    if (!ranking.rankData.empty()) state.firstName = ranking.rankData[0]->allianceName;
    if (row.GetIsFinishNow() && state.value >= FirstOf(row.GetGoalValue())) end = std::min(end, world.Now());
    (world.Now() < end ? state.countDown : state.finishTime) = static_cast<int32_t>(end);
    if (world.Now() < end) return state;
    world.Get<Msg::MilestoneRankList>(row.GetId()) = ranking;
    auto& placed = world.Get<PlacedPlayers>(row.GetId());
    for (const auto& line : ranking.rankData)
        for (const int64_t uid : Alliance(world, line->allianceId).Get().members) {
            placed.players.push_back(uid);
            placed.places.push_back(line->rank);
        }
    return world.Get<Msg::MilestoneData>(row.GetId()) = state;
}

int PlaceOfAlliance(Player& player, const Milepost& row) {
    if (const auto* placed = player.world.Peek<PlacedPlayers>(row.GetId())) {
        const size_t found = std::ranges::find(placed->players, player.uid) - placed->players.begin();
        return found < placed->places.size() ? placed->places[found] : 0;
    }
    for (const auto& line : RankingOf(player.world, row).rankData)
        if (line->allianceId == AllianceIdOf(player.world, player.uid)) return line->rank;
    return 0;
}

bool IsRanked(const Milepost& row) { return row.GetDoneRewardCount().size() > 1; }

// Returns whether the player can still take the reward of a milestone. If the milestone has a ranking, only players
// whose alliance has a place in it get the reward.
bool HasClaim(Player& player, const Milepost& row) {
    return std::ranges::count(player.Get<TakenMilestones>().ids, row.GetId()) == 0 &&
           (!IsRanked(row) || PlaceOfAlliance(player, row) > 0);
}

// Returns the highest levels of monsters and bosses that players can search for. The strongest stay locked until
// certain milestones have ended.
Msg::MonsterLvInfo SearchableLevels(World& world) {
    const Wilds& wilds = world.Unsaved<Wilds>();
    Msg::MonsterLvInfo levels{.monsterMaxLv = wilds.HighestLevel(Wilds::Monster),
                              .bossMaxLv = wilds.HighestLevel(Wilds::Boss)};
    for (const auto& [id, row] : MilepostManager::Instance()->GetAllDataDict()) {
        if (IsJudged(world, id)) continue;
        const int opened = FirstOf(row->GetFunctionValue());
        if (row->GetUnlockFunction() == MilestoneUnlock::Number)
            levels.monsterMaxLv = std::min(levels.monsterMaxLv, opened - 1);
        if (row->GetUnlockFunction() == MilestoneUnlock::Boss)
            levels.bossMaxLv = std::min(levels.bossMaxLv, BossManager::Instance()->GetDataByID(opened)->GetRank() - 1);
    }
    return levels;
}

void TellMilestones(Player& player) {
    World& world = player.world;
    Msg::MilestoneList list;
    int64_t start = WorldBirth(world);
    for (const auto& [id, row] : MilepostManager::Instance()->GetAllDataDict()) {
        if (player.Now() < start) break;
        start += row->GetCountDown();
        const auto state = list.milestoneList.emplace_back(MakeRef<Msg::MilestoneData>(StateOf(world, *row, start)));
        // The next milestone starts when this one has ended, which may be before or after its time in the table.
        start = IsJudged(world, id) ? state->finishTime : state->countDown;
        state->rank = PlaceOfAlliance(player, *row);
        state->rewardType = IsJudged(world, id) && !HasClaim(player, *row);
        // A player without a place gets the value 0, because the client then shows a ranked milestone as missed.
        if (IsJudged(world, id) && IsRanked(*row) && state->rank == 0) state->value = 0;
    }
    player.Get<Msg::ShipLvLimitInfo>() = ShipLimitByMilestones([&](int id) { return IsJudged(world, id); });
    player.Push(list);
    player.Push(player.Get<Msg::MonsterLvInfo>() = SearchableLevels(world));
}

}  // namespace

static const OnEnter showMilestones(TellMilestones);
static const OnNewDay judgeMilestones([](Player& player) {
    if (!IsNeighbour(player.world, player.uid)) TellMilestones(player);
});

static const Handler onGetMilestoneList([](Player& player, const Msg::GetMilestoneList&) {
    SettleNeighbours(player.world);
    TellMilestones(player);
});

static const Handler onMilestoneGetRankData([](Player& player, const Msg::MilestoneGetRankData& request) {
    return RankingOf(player.world, *Known(MilepostManager::Instance()->GetDataByID(request.id)));
});

static const Handler onMilestoneGetReward([](Player& player, const Msg::MilestoneGetReward& request) {
    const auto row = MilepostManager::Instance()->GetDataByID(request.id);
    Require(row && IsJudged(player.world, request.id), "ErrorCode_TooEarly");
    Require(row->GetIsGetRewardAll() ||
                player.world.Get<Msg::MilestoneData>(request.id).value >= FirstOf(row->GetGoalValue()),
            "ErrorCode_NotOpen");
    Require(HasClaim(player, *row), "ErrorCode_AlreadyDone");
    player.Get<TakenMilestones>().ids.push_back(request.id);
    Bag(player).Give(row->GetDoneRewardID(),
                     row->GetDoneRewardCount().at(std::max(PlaceOfAlliance(player, *row), 1) - 1));
});

}  // namespace server
