/*
 * Tests the cell readers, the loading of tables through their managers, and the prices, all on
 * texts written here instead of the game's files. A TableText puts its text in place as the table
 * source and catches the log; when it goes, it restores both and makes the tables stale, so the
 * next test reads afresh. The last test passes garbled rows straight to TableRows.
 */
#include <gmock/gmock.h>

#include <chrono>
#include <limits>

#include "gds/BuildingLevel.h"
#include "gds/ResourcesRatio.h"
#include "gds/ServerConfig.h"
#include "gds/ServerPushNotification.h"
#include "gds/TimeRatio.h"
#include "gds/Tips.h"
#include "rules/Prices.h"
#include "tables/tests/SampleTable.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Provides `text` as the content of one table, and collects the lines that are logged.
class TableText {
public:
    // The source keeps copies of both texts, and has nothing for other tables, so reading those
    // throws. The log sink holds this object's address, so the object must stay where it is. The
    // edition isn't raised here: an unused manager starts at 0 and reads anyway, and used ones are
    // made stale by the destructor.
    TableText(std::string table, std::string text) {
        SetTableSource([=](const std::string& name) { return name == table ? std::optional(text) : std::nullopt; });
        before_ = SetLogSink([this](LogLevel, std::string_view line) { log.emplace_back(line); });
    }
    ~TableText() {
        SetLogSink(before_);
        ForgetTables();
    }

    std::vector<std::string> log;

private:
    LogSink before_;
};

}  // namespace

TEST(TableUtil, ReadsNumbers) {
    EXPECT_EQ(TableUtil::LoadInt(" +7 "), 7);
    EXPECT_EQ(TableUtil::LoadInt("-2147483648"), INT32_MIN);
    EXPECT_EQ(TableUtil::LoadLong("9223372036854775807"), INT64_MAX);
    EXPECT_EQ(TableUtil::LoadFloat("-1.5e2"), -150);
    // "2147483648" is one more than an int32_t holds, and "0x10" stops being a number at the x.
    for (auto cell : {"", " ", "+", "+-5", "1,5", "2147483648", "0x10", "true", "1 2"})
        EXPECT_THROW(TableUtil::LoadInt(cell), BadCell) << cell;
    for (auto cell : {"", "inf", "nan", "1,5", "1e99"}) EXPECT_THROW(TableUtil::LoadFloat(cell), BadCell) << cell;
}

TEST(TableUtil, ReadsLists) {
    EXPECT_THAT(TableUtil::LoadInts("3, 5,8"), ElementsAre(3, 5, 8));
    EXPECT_THAT(TableUtil::LoadInts("[4,,6]"), ElementsAre(4, 0, 6));
    // An empty cell is a list with one 0, not an empty list.
    EXPECT_THAT(TableUtil::LoadInts(""), ElementsAre(0));
    EXPECT_THROW(TableUtil::LoadInts("1@2"), BadCell);
    EXPECT_THAT(TableUtil::LoadStrings("x@y, z"), ElementsAre("x", "y", " z"));
    EXPECT_THAT(TableUtil::LoadStrings(""), ElementsAre(""));
    EXPECT_THAT(TableUtil::LoadIntsArray("[1@2],,3@@4"),
                ElementsAre(ElementsAre(1, 2), IsEmpty(), ElementsAre(3, 0, 4)));
    EXPECT_THAT(TableUtil::LoadIntsArray("[]"), ElementsAre(ElementsAre(0)));
    EXPECT_THAT(TableUtil::LoadIntsArray(""), ElementsAre(IsEmpty()));
    EXPECT_THAT(TableUtil::LoadDictString2Int(R"({"metal": 3, "energy": -1})"),
                ElementsAre(testing::Pair("energy", -1), testing::Pair("metal", 3)));
    EXPECT_THROW(TableUtil::LoadDictString2Int(R"({"metal": "much"})"), BadCell);
}

TEST(Table, IsReadOnceInTheOrderOfItsLines) {
    // A byte order mark, line ends with \r, blank lines and a surplus cell do no harm. Blanks
    // within a cell stay.
    const TableText tips("Tips", "\uFEFF 20\t1\ta  b\tna\r\n\r\n \t \n3\t1\tc\tna\textra");
    std::vector<int32_t> ids;
    for (const auto& [id, row] : TipsManager::Instance()->GetAllDataDict()) ids.push_back(id);
    // The order is that of the lines, not of the keys.
    EXPECT_THAT(ids, ElementsAre(20, 3));
    const auto row = TipsManager::Instance()->GetDataByID(20);
    EXPECT_EQ(row->GetContent(), "a  b");
    // A new source alone reloads nothing, as the edition stays the same; the manager gives the
    // very same row.
    SetTableSource(nullptr);
    EXPECT_EQ(TipsManager::Instance()->GetDataByID(20), row);
    EXPECT_FALSE(TipsManager::Instance()->GetDataByID(4));
    EXPECT_THAT(tips.log, IsEmpty());
}

TEST(Table, LosesOnlyItsBadRows) {
    const std::string good = "\t1\t1\t0,5\t0\t0\t0\t60\t3101@5\t10\t0\t0\n";
    const TableText levels("BuildingLevel", "101" + good + "102\t1\t2\n103\tx" + good + "101" + good + "104" + good);
    EXPECT_EQ(BuildingLevelManager::Instance()->GetAllDataDict().size(), 2u);
    EXPECT_THAT(BuildingLevelManager::Instance()->GetDataByID(104)->GetCostRSS(), ElementsAre(0, 5));
    EXPECT_THAT(levels.log, ElementsAre(HasSubstr("table BuildingLevel, line 2, column CostRSS"),
                                        HasSubstr("line 3, column Type: \"x\""), HasSubstr("line 4, column ID")));
}

TEST(Table, ThatIsMissingFailsOnceAndStaysEmpty) {
    // No table has the name asked for below, so the first access throws. The manager has noted the
    // edition before reading, so the second finds an empty table.
    const TableText none("", "");
    EXPECT_THROW(ServerPushNotificationManager::Instance()->GetDataByID("a"), std::runtime_error);
    EXPECT_FALSE(ServerPushNotificationManager::Instance()->GetDataByID("a"));
}

TEST(ServerConfig, GivesEachValueAsWhatItIs) {
    const TableText config(
        "ServerConfig",
        "1\tInitSpeedUp\tInt\t300\n2\tWarshipGrowthSwitch\tBool\ttrue\n3\tShareOpenUrl\tString\thttps://a b\n"
        "4\tMonthlyCardReward\tInt[][]\t5@1,6@2\n5\tOutfire\tInt\tx\n6\tRepair\tint\t1\n");
    auto* values = ServerConfigManager::Instance();
    EXPECT_EQ(values->GetInitSpeedUp(), 300);
    EXPECT_FALSE(values->GetWarshipGrowthSwitch());
    EXPECT_EQ(values->GetShareOpenUrl(), "https://a b");
    EXPECT_THAT(values->GetMonthlyCardReward(), ElementsAre(ElementsAre(5, 1), ElementsAre(6, 2)));
    EXPECT_THAT(values->GetPveBattleConfig(), IsEmpty());
    // Outfire's number is unreadable and is logged. Repair, whose type is written "int", is
    // missing without a line in the log.
    for (const auto missing : {&ServerConfigManager::GetOutfire, &ServerConfigManager::GetRepair})
        EXPECT_THROW((values->*missing)(), std::out_of_range);
    EXPECT_THAT(config.log, ElementsAre(HasSubstr("line 5, column ScValue")));
}

TEST(TimePrice, CutsTheTimeIntoBlocks) {
    // The cells are the tier's id, its least and greatest time, and its diamonds. 1000 seconds are
    // three blocks of 300 for 120, one of 60 for 10 and a rest of 40 for 10, which makes 140. 3500
    // seconds would come to 480, but a block of the tier above costs 360. 90000 seconds are one
    // block of 86400 and one of 3600; no tier above limits them.
    const TableText tiers("TimeRatio",
                          "1\t60\t300\t10\n2\t300\t3600\t40\n3\t3600\t28800\t360\n4\t28800\t86400\t2400\n"
                          "5\t86400\t-1\t5000");
    for (const auto& [seconds, price] : std::map<int32_t, int32_t>{
             {-5, 0}, {30, 0}, {60, 10}, {61, 20}, {1000, 140}, {3500, 360}, {3600, 360}, {90000, 5360}})
        EXPECT_EQ(PriceOfTime(seconds), price) << seconds;
}

TEST(ResourcePrice, NeverFallsAsMoreIsMissing) {
    const TableText tiers("ResourcesRatio", "1\t1\t1000\t10\n2\t1000\t-1\t100");
    int32_t last = 0;
    // The amount doubles up to 2^49, so the price must stop at the greatest int32_t and not wrap
    // round to a negative number.
    for (int64_t missing = 1; missing < int64_t{1} << 50; missing *= 2) {
        EXPECT_GE(PriceOfResource(missing), last) << missing;
        last = PriceOfResource(missing);
    }
    EXPECT_EQ(last, std::numeric_limits<int32_t>::max());
}

// Reads tables with random changes.
TEST(Table, SurvivesGarbledText) {
    // The seed fixes the sequence of tables and changes, but the speed of the machine decides how
    // far it gets in a second.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(1);
    std::mt19937 random(5);
    // Bad rows are expected here, and each would write a line to the log.
    const LogSink before = SetLogSink([](LogLevel, std::string_view) {});
    SampleTable sample(random());
    size_t rowsRead = 0;
    while (std::chrono::steady_clock::now() < end) {
        const TableInfo& table = *AllTables()[random() % AllTables().size()];
        std::string text = sample.Text(table, 5);
        for (int count = random() % 8; count > 0; --count) {
            static constexpr std::string_view parts[] = {"\t", "\n", ",", "@",          "[",       "]",
                                                         "-",  "+",  "e", "9999999999", "\xE2\x80"};
            // Takes out at most three characters and puts in at least one, so the text never
            // becomes empty and the remainder by its size stays defined.
            text.replace(random() % text.size(), random() % 4, parts[random() % std::size(parts)]);
        }
        TableRows rows(table, text);
        for (auto record = table.make(); rows.Next(record.Get()); record = table.make()) ++rowsRead;
    }
    SetLogSink(before);
    // Makes sure that good rows were read too, and the test didn't pass by refusing everything.
    EXPECT_GT(rowsRead, 1000u);
}
