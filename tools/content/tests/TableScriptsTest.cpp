#include "../TableScripts.h"

#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/device/Files.h"

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

// Runs a script beside one that others require.
class TableScripts : public testing::Test {
protected:
    std::vector<DescribedTable> Run(const std::string& script) {
        Files::Write(folder_ + "/shared.lua", "return {first = 3}");
        Files::Write(folder_ + "/world.lua", script);
        return RunTableScripts(folder_);
    }
    std::vector<DescribedRow> Rows(const std::string& table, const std::string& script) {
        for (DescribedTable& described : Run(script))
            if (described.name == table) return std::move(described.rows);
        return {};
    }

private:
    Engine engine_;
    const std::string folder_ = Files::PrivateFolder() + "/tables";
};

TEST_F(TableScripts, FillColumnsThatARowSaysNothingAbout) {
    const auto rows = Rows("Drop", R"(Drop {7, DropGroup = 4, DropIds = {5, 6}})");
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_THAT(rows[0].cells, ElementsAre("7", "4", "0", "5,6", "0", "0"));
}

TEST_F(TableScripts, KnowTheLineOfEachRecord) {
    const auto rows = Rows("HeroQuality", R"(
local shared = require "shared"
for quality in records [[
    id  name
    1   Common

    -- nothing between them
    2   -
]] do
    HeroQuality {quality.id + shared.first, HeroQualityName = quality.name}
end
HeroQuality {9}
)");
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_THAT(rows[0].cells, ElementsAre("4", "Common"));
    EXPECT_THAT(rows[1].cells, ElementsAre("5", "na"));
    EXPECT_EQ(rows[0].place, "world.lua:5");
    EXPECT_EQ(rows[1].place, "world.lua:8");
    EXPECT_EQ(rows[2].place, "world.lua:12");
}

TEST_F(TableScripts, SayWhatIsWrongAndWhere) {
    const std::pair<const char*, const char*> faults[] = {
        {"HeroQuality {1, Colour = 3}", "world.lua:1: HeroQuality has no column Colour"},
        {"HeroQuality {1.5}", "ID: a whole number is expected"},
        {"HeroQuality {3000000000}", "ID: 3000000000 is too large"},
        {"HeroQuality {1, HeroQualityName = 7}", "HeroQualityName: a text is expected"},
        {"HeroQuality {1, HeroQualityName = ''}", "a text is never empty"},
        {"Drop {1, DropIds = 5}", "DropIds: a list is expected"},
        {"Drop {1, DropIds = {}}", "a list is never empty"},
        {"\nfor row in records [[\n  id name\n  1\n]] do end", "world.lua:4: 1 values for 2 names"},
        {"Heroes {1}", "world.lua:1: attempt to call a nil value (global 'Heroes')"},
    };
    for (const auto& [script, expected] : faults) {
        try {
            Run(script);
            ADD_FAILURE() << script;
        } catch (const std::runtime_error& fault) {
            EXPECT_THAT(fault.what(), HasSubstr(expected)) << script;
        }
    }
}
