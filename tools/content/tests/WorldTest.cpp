/*
 * Simulates a player who builds everything the building tables permit, then checks that the result
 * matches each type's maximum level. A second test walks the task chain from its first id. Both
 * construct an Engine before reading a manager.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "gds/MainTask.h"

namespace {

constexpr int kShip = 1;

// The levels that buildings reach if the player builds everything that is allowed.
class GrowingCity {
public:
    GrowingCity() {
        // Passes repeat because a level gained late can unlock a row skipped earlier; a pass
        // without growth ends the loop.
        while (Grow()) {
        }
    }
    int LevelOf(int type) const {
        const auto found = levels_.find(type);
        return found == levels_.end() ? 0 : found->second;
    }

private:
    bool Grow() {
        bool hasGrown = false;
        // Only the row one above the current level counts, so levels climb without gaps.
        for (const auto& [id, next] : BuildingLevelManager::Instance()->GetAllDataDict())
            if (next->GetLevel() == LevelOf(next->GetType()) + 1 && IsOpen(next->GetType()) && IsAllowed(*next))
                hasGrown = ++levels_[next->GetType()];
        return hasGrown;
    }
    bool IsOpen(int type) const {
        if (type == kShip) return true;
        const auto row = BuildingTypeManager::Instance()->GetDataByID(type);
        const int ship = LevelOf(kShip);
        // Ship level 3 reads entry 2; the check for zero keeps the index from wrapping.
        return ship > 0 && ship >= row->GetUnlockLV() && row->GetNumLimit().at(ship - 1) > 0;
    }
    bool IsAllowed(const Ovren::GDS::BuildingLevel& next) const {
        // Ids and levels pair up by index; an id of 0 or less demands nothing.
        for (size_t need = 0; need < next.GetPreBuildingId().size(); ++need)
            if (const int type = next.GetPreBuildingId()[need];
                type > 0 && LevelOf(type) < next.GetPreBuildingLevel()[need])
                return false;
        return true;
    }

    std::map<int, int> levels_;  // by type
};

}  // namespace

TEST(World, EveryBuildingCanGrowToItsTop) {
    Engine engine;
    const GrowingCity city;
    for (const auto& [type, row] : BuildingTypeManager::Instance()->GetAllDataDict())
        EXPECT_EQ(city.LevelOf(type), row->GetMaxLevel()) << row->GetName();
}

TEST(World, TheFirstTasksLeadFromOneToTheNext) {
    Engine engine;
    std::set<int> done;
    // A repeated id ends the test, which would otherwise loop forever.
    for (int id = 1001; id != 0; id = MainTaskManager::Instance()->GetDataByID(id)->GetNextTaskID().at(0))
        ASSERT_TRUE(done.insert(id).second) << id << " comes again";
    EXPECT_GT(done.size(), 50u);
}
