#include "server/events/activities/Contest.h"

#include "rules/RewardRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/war/Swarms.h"
#include "server/city/City.h"
#include "server/events/activities/Activities.h"
#include "server/player/Rankings.h"

namespace server {

constexpr int kLongestRanking = 100, kWorkOfASwarm = 1500;
// The id of a scoreboard consists of the contest's first day, the activity and the stage.
constexpr int kActivities = 1000, kStages = 100;

// The points that players have won in a contest, with one line for each player. If alliances compete, a player who has
// changed alliance has a line for each of them.
struct Scoreboard {
    std::vector<int64_t> players, points, alliances;
    BOUND_RECORD(Scoreboard)
};
BIND(Scoreboard, players, points, alliances)

// The final ranking of a contest: the ids of the players or alliances, the best first, and their points. It is stored
// when it is first needed after the contest's end. So players who change alliance later don't alter it, nor do bots,
// whose points are computed by their present level. Verdicts of an earlier version have no points.
struct Verdict {
    std::vector<int64_t> ranked, points;
    BOUND_RECORD(Verdict)
};
BIND(Verdict, ranked, points)

Ref<Ovren::GDS::ActivityTaskData> RowOfStage(int activity, int stage) {
    for (const auto& [id, row] : ActivityTaskDataManager::Instance()->GetAllDataDict())
        if (row->GetGroupId() == activity && row->GetStage() == stage) return row;
    return nullptr;
}

bool Contest::IsOfSwarms() const { return row_.GetType() == ActivityType::BossGroup; }
bool Contest::IsOfAlliances() const { return IsOfSwarms() || row_.GetType() == ActivityType::AllianceRankActivity; }
int64_t Contest::BoardId() const { return (start_ / kDay * kActivities + row_.GetID()) * kStages + stage_; }

std::vector<int64_t> Contest::Starts(World& world, int activity) {
    std::vector<int64_t> starts;
    for (const int64_t board : world.Ids<Scoreboard>())
        if (board % kStages == kAllStages && board / kStages % kActivities == activity)
            starts.push_back(board / kStages / kActivities * kDay);
    return starts;
}

// ---- The scoreboard

// Returns the player, or the player's present alliance if alliances compete.
int64_t Contest::ContestantFor(World& world, int64_t uid) const {
    return IsOfAlliances() ? AllianceIdOf(world, uid) : uid;
}

// Returns the player or the alliance that has won the points of a scoreboard's line. If alliances compete, but the
// scoreboard is from an earlier version, which stored only players, returns the player's present alliance.
int64_t Contest::ContestantIn(World& world, const Scoreboard& board, size_t line) const {
    const bool isKept = IsOfAlliances() && line < board.alliances.size();
    return isKept ? board.alliances[line] : ContestantFor(world, board.players[line]);
}

// Returns the index of the player's line on the scoreboard, or the number of lines if there is none. If alliances
// compete, a player can have several lines: this is the one for the present alliance.
size_t Contest::FindLine(World& world, const Scoreboard& board, int64_t uid) const {
    const int64_t contestant = ContestantFor(world, uid);
    size_t line = 0;
    while (line < board.players.size() &&
           (board.players[line] != uid || ContestantIn(world, board, line) != contestant))
        ++line;
    return line;
}

void Contest::AddPoints(Player& player, int64_t points) const {
    auto& board = player.world.Get<Scoreboard>(BoardId());
    const size_t line = FindLine(player.world, board, player.uid);
    if (line == board.players.size()) {
        while (board.alliances.size() < line)
            board.alliances.push_back(AllianceIdOf(player.world, board.players[board.alliances.size()]));
        board.players.push_back(player.uid);
        board.points.push_back(0);
        board.alliances.push_back(AllianceIdOf(player.world, player.uid));
    }
    board.points[line] += points;
}

// ---- The ranking

// Returns how fast players with a main ship of this level gain points, compared with level 1. Large cities grow more
// slowly: their buildings take days.
static int64_t PaceAt(int64_t level) {
    constexpr int64_t kLarge = 14, kPerLevel = 5;
    const int64_t small = std::min(level, kLarge);
    return small * small + (level - small) * kPerLevel;
}

// Returns the points that a bot has won so far. They grow evenly: the higher the level of the bot's main ship, the
// central building of its city, the faster. A bot's pace also differs from contest to contest.
int64_t Contest::PointsOfNeighbour(World& world, int64_t uid) const {
    const auto* base = world.Peek<Msg::PlayerBaseInfo>(uid);
    const int64_t zeal = (uid * 7919 + BoardId()) % 61, level = base ? base->shipLv : 0;
    int64_t work = zeal * PaceAt(level) * (std::clamp(world.Now(), start_, end_) - start_) / kDay;
    work += work * (uid % 97) / 3000;  // otherwise bots of the same level would often have exactly the same points
    // In each contest, other alliances are eager. Otherwise the largest one would always win.
    if (IsOfAlliances()) work = work * (50 + (AllianceIdOf(world, uid) * 7919 + BoardId() * 31) % 101) / 100;
    if (IsOfSwarms()) return work / kWorkOfASwarm * SwarmSeason::PointsFor(1);
    // In a LoopActivity, hunting brings points for a day at a time, and players can save up stamina for it. The other
    // contests have a single discipline for some days. Saved stamina doesn't last that long, so bots get fewer points.
    return row_.GetType() == ActivityType::LoopActivity ? work : work * 4 / 5;
}

// Returns points and id of the best contestants, the best first.
std::vector<std::pair<int64_t, int64_t>> Contest::Order(World& world) const {
    std::vector<std::pair<int64_t, int64_t>> order;
    if (const auto* verdict = world.Peek<Verdict>(BoardId()); verdict && !verdict->points.empty()) {
        for (size_t i = 0; i < verdict->ranked.size(); ++i)
            order.emplace_back(verdict->points.at(i), verdict->ranked[i]);
        return order;
    }
    SettleNeighbours(world);
    std::map<int64_t, int64_t> sums;
    const auto add = [&](int64_t contestant, int64_t points) {
        const bool isThere = !IsOfAlliances() || world.Has<AllianceRecord>(contestant);
        if (contestant > 0 && points > 0 && isThere) sums[contestant] += points;
    };
    for (const int64_t uid : world.Ids<Msg::PlayerInfo>())
        if (IsNeighbour(world, uid)) add(ContestantFor(world, uid), PointsOfNeighbour(world, uid));
    if (const auto* board = world.Peek<Scoreboard>(BoardId()))
        for (size_t line = 0; line < board->players.size(); ++line)
            add(ContestantIn(world, *board, line), board->points[line]);
    for (const auto& [id, points] : sums) order.emplace_back(points, id);
    std::ranges::stable_sort(order, std::greater(), [](const auto& entry) { return entry.first; });
    order.resize(std::min<size_t>(order.size(), kLongestRanking));
    if (IsOver(world) && !world.Has<Verdict>(BoardId()))
        for (auto& verdict = world.Get<Verdict>(BoardId()); const auto& [points, id] : order) {
            verdict.ranked.push_back(id);
            verdict.points.push_back(points);
        }
    return order;
}

std::vector<int64_t> Contest::Ranked(World& world) const {
    if (const auto* verdict = world.Peek<Verdict>(BoardId())) return verdict->ranked;
    std::vector<int64_t> ranked;
    for (const auto& [points, id] : Order(world)) ranked.push_back(id);
    return ranked;
}

int Contest::PlaceOf(Player& player) const {
    const auto* board = player.world.Peek<Scoreboard>(BoardId());
    if (!board) return 0;
    const size_t line = FindLine(player.world, *board, player.uid);
    if (line == board->players.size()) return 0;
    const auto ranked = Ranked(player.world);
    const auto found = std::ranges::find(ranked, ContestantIn(player.world, *board, line));
    return found == ranked.end() ? 0 : static_cast<int>(found - ranked.begin()) + 1;
}

std::vector<Ref<Msg::RankInfo>> Contest::Ranking(World& world, int first, int last) const {
    std::vector<Ref<Msg::RankInfo>> lines;
    int place = 0;
    for (const auto& [points, id] : Order(world)) {
        if (++place < first || place > last) continue;
        lines.push_back(DescribeRanked(world, IsOfAlliances(), id));
        lines.back()->rank = place;
        lines.back()->rankValue = points;
    }
    return lines;
}

// ---- The prizes

std::vector<Ref<Ovren::GDS::ActivityTaskRank>> Contest::Prizes() const {
    std::vector<Ref<Ovren::GDS::ActivityTaskRank>> prizes;
    for (const auto& [id, row] : ActivityTaskRankManager::Instance()->GetAllDataDict())
        if (row->GetGroupId() == row_.GetID() && row->GetTaskId() == stage_) prizes.push_back(row);
    return prizes;
}

std::vector<std::vector<int32_t>> Contest::ItemsOf(Player& player, const Ovren::GDS::ActivityTaskRank& prize) {
    return RewardRules::ItemsFor(prize.GetAwards(), City(player).ShipLevel());
}

void Contest::MailPrize(Player& player) const {
    const int place = PlaceOf(player);
    const std::string event = std::to_string(row_.GetID()), rank = std::to_string(place);
    for (const auto& prize : Prizes()) {
        if (place < prize->GetStartRank() || place > prize->GetEndRank()) continue;
        if (stage_ == kAllStages)
            MailPairs(player, IsOfAlliances() ? SystemMailId::RewardsOfAlliance : SystemMailId::EventOver,
                      {event, rank}, ItemsOf(player, *prize));
        else
            MailPairs(player, SystemMailId::StageOver,
                      {event, std::to_string(RowOfStage(row_.GetID(), stage_)->GetID()), rank},
                      ItemsOf(player, *prize));
    }
}

}  // namespace server
