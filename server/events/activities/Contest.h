#pragma once
#include "gds/ActivityCenter.h"
#include "gds/ActivityTaskData.h"
#include "gds/ActivityTaskRank.h"
#include "server/events/activities/Activities.h"
#include "server/host/World.h"

namespace server {

struct Scoreboard;

// Returns the row of an activity's stage, which names the discipline that brings points. Rankings without stages have
// one row.
Ref<Ovren::GDS::ActivityTaskData> RowOfStage(int activity, int stage = 1);

// A competition for points between players or between alliances, with prizes for the best places. It lasts as long as
// its activity, or for one stage of it: a part, such as a day, in which only one kind of work brings points.
class Contest {
public:
    static constexpr int kAllStages = 0;
    Contest(const Ovren::GDS::ActivityCenter& row, int64_t start, int64_t end, int stage = kAllStages)
        : row_(row), start_(start), end_(end), stage_(stage) {}

    // Returns the times at which the activity's contests have begun, the earliest first. Those in which no player has
    // won points are left out.
    static std::vector<int64_t> Starts(World& world, int activity);

    bool IsOver(World& world) const { return world.Now() >= end_; }
    // Adds points for the player. With 0 points the player only takes part, and so shares in the alliance's prize.
    void AddPoints(Player& player, int64_t points) const;
    // Returns the place of the player, or of the player's alliance if alliances compete. Returns 0 if the place is too
    // low for the ranking, or if the player hasn't taken part.
    int PlaceOf(Player& player) const;
    std::vector<Ref<Msg::RankInfo>> Ranking(World& world, int first, int last) const;

    std::vector<Ref<Ovren::GDS::ActivityTaskRank>> Prizes() const;
    // Returns the items of a prize, as pairs of id and count. They grow with the player's main ship.
    static std::vector<std::vector<int32_t>> ItemsOf(Player& player, const Ovren::GDS::ActivityTaskRank& prize);
    void MailPrize(Player& player) const;

private:
    bool IsOfSwarms() const;
    bool IsOfAlliances() const;
    int64_t BoardId() const;
    int64_t ContestantFor(World& world, int64_t uid) const;
    int64_t ContestantIn(World& world, const Scoreboard& board, size_t line) const;
    size_t FindLine(World& world, const Scoreboard& board, int64_t uid) const;
    int64_t PointsOfNeighbour(World& world, int64_t uid) const;
    std::vector<std::pair<int64_t, int64_t>> Order(World& world) const;
    std::vector<int64_t> Ranked(World& world) const;

    const Ovren::GDS::ActivityCenter& row_;
    int64_t start_, end_;
    int stage_;
};

}  // namespace server
