/*
 * Feeds plain values to the formatting, decoding, id and geometry helpers and compares the
 * results, often from tables of input and expected output. The cases sit on the edges where a rule
 * changes, such as rounding into the next unit or the first id of a range. Only the test of
 * durations needs an engine, because its unit names come from the localized texts.
 */
#include "core/OvrenUtils.h"

#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "ui/text/LocalizationMgr.h"

namespace {

TEST(OvrenUtilsTest, DurationsReadWell) {
    const engine::Engine engine;
    for (const char* unit : {"Day", "Hour", "Min", "Sec"})
        LocalizationMgr::SetText(std::string("Timer.") + unit + "Short", std::string(1, unit[0]));
    EXPECT_EQ(OvrenUtils::GetTime(0, 0), "");
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds. Without kAllUnits two units are shown, and
    // the space before the hours stays when there are no days.
    EXPECT_EQ(OvrenUtils::GetTime(3725, 0), " 1H 2M");
    EXPECT_EQ(OvrenUtils::GetTime(90061, 0), "1D 1H");
    EXPECT_EQ(OvrenUtils::GetTime(90061, OvrenUtils::kAllUnits), "1D 1H 1M 1S");
    EXPECT_EQ(OvrenUtils::GetHoursString(90061), "1D 01:01:01");
    // The first flag turns a negative time into zero, and both flags together give an empty text.
    // Without them the sign stays with the seconds.
    EXPECT_EQ(OvrenUtils::GetHoursString(-5, true, false), "00:00:00");
    EXPECT_EQ(OvrenUtils::GetHoursString(-5, true, true), "");
    EXPECT_EQ(OvrenUtils::GetHoursString(-5), "00:00:-05");
    EXPECT_EQ(OvrenUtils::GetShortTimeString(125), "02:05");
    EXPECT_EQ(OvrenUtils::GetShortTimeString(3725), "01:02:05");
    EXPECT_EQ(OvrenUtils::GetShortTimeString(-5), "00:-05");
}

TEST(OvrenUtilsTest, LargeNumbersAreAbbreviated) {
    // Abbreviated numbers keep three digits, and rounding may carry into the next unit, as 999999
    // does. Exact multiples such as 10000000 lose their decimals. A minus sign takes up a place,
    // so -1234 has one decimal. B is the largest unit, hence 1000B.
    const std::pair<int64_t, const char*> cases[] = {
        {999, "999"},     {1000, "1K"},       {1234, "1.23K"},       {12345, "12.3K"},
        {120000, "120K"}, {123456, "123K"},   {999999, "1.00M"},     {1999, "2.00K"},
        {1236, "1.24K"},  {-123456, "-123K"}, {1500000, "1.50M"},    {10000000, "10M"},
        {-123, "-123"},   {-1234, "-1.2K"},   {1234567890, "1.23B"}, {1000000000000, "1000B"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(OvrenUtils::GetSymbolForNumber(number), text);
    EXPECT_EQ(OvrenUtils::GetSymbolForNumber(100.5), "100.5");
    EXPECT_EQ(OvrenUtils::GetStrForNumber(int64_t{-1200000}), "-1,200,000");
    EXPECT_EQ(OvrenUtils::OutOf(1200, 5000), "1,200/5,000");
    EXPECT_EQ(OvrenUtils::GetStringWithSpecialColor(1200, "#00ff00"), "<color=#00FF00>1200</color>");
    // 2.125 is exact in binary, so this is a true tie, and it rounds away from zero.
    EXPECT_EQ(OvrenUtils::GetDoubleValue(-2.125), -2.13);
    EXPECT_EQ(OvrenUtils::GetEffectDataForType(1250, EffectDataType::PercentNumber), "12.5%");
}

TEST(OvrenUtilsTest, TextsOfOtherPlayersCannotBreakADecoding) {
    // The expected literal is in two parts because b is a hex digit and would otherwise be read as
    // part of \x80.
    EXPECT_EQ(OvrenUtils::DecodeUTF16("a\\U0001F600b"),
              "a\xF0\x9F\x98\x80"
              "b");
    // Wrong digits, a value beyond Unicode, a lone surrogate and too few digits all leave the text
    // as it was.
    for (const char* text : {"\\Uzzzzzzzz", "\\UFFFFFFFF", "\\U0000D800", "\\U0001F60", "\\U"})
        EXPECT_EQ(OvrenUtils::DecodeUTF16(text), text);
    EXPECT_THROW(OvrenUtils::HexToColor("#12"), std::invalid_argument);
    EXPECT_EQ(OvrenUtils::HexColorToNewHex("0x00ff0080"), "<color=#00FF00>");
}

TEST(OvrenUtilsTest, IdsTellTheirKind) {
    const std::pair<int, GameDataType> cases[] = {
        {9999, GameDataType::None},         {10000, GameDataType::Player_Troop},  {6299999, GameDataType::Item},
        {6300000, GameDataType::Equipment}, {12, GameDataType::World_Alliance_3}, {20, GameDataType::None},
        {-5, GameDataType::None},           {17, GameDataType::World_Alliance_1}};
    for (const auto& [id, kind] : cases) EXPECT_EQ(OvrenUtils::GetGameDataTypeById(id), kind) << id;
    // The index is in the middle of the number: 1234567 / 1000 = 1234, whose last two digits are
    // 34.
    EXPECT_EQ(OvrenUtils::GetStarIndex(1234567), 34);
    EXPECT_EQ(OvrenUtils::GetBlockIndexForBlockUid(1234000, 1234307), 7);
}

TEST(OvrenUtilsTest, DirectionsAndCrossings) {
    // -22.5 degrees is the same as 337.5, and 337.5 / 22.5 = 15. Below, 33.75 lies halfway between
    // steps 1 and 2 and goes to 2.
    int direction = OvrenUtils::GetDirByAngle(-22.5f);
    EXPECT_EQ(OvrenUtils::GetSpineNameByDir(direction), "FL1");
    EXPECT_EQ(direction, 15);
    EXPECT_EQ(OvrenUtils::GetDirByAngle(33.75f), 2);
    EXPECT_EQ(OvrenUtils::CaclAngle(190, 0), -170);
    EXPECT_EQ(OvrenUtils::CaclAngle(-180, 0), 180);
    Vector2 at{7, 7};
    EXPECT_EQ(OvrenUtils::GetIntersection({0, 0}, {2, 2}, {0, 2}, {2, 0}, at), OvrenUtils::Crossing::Inside);
    EXPECT_EQ(at, Vector2(1, 1));
    // The lines meet at (2, 2), past the end of the first segment. The next pair is parallel and
    // has no crossing.
    EXPECT_EQ(OvrenUtils::GetIntersection({0, 0}, {1, 1}, {0, 4}, {4, 0}, at), OvrenUtils::Crossing::Outside);
    EXPECT_EQ(OvrenUtils::GetIntersection({0, 0}, {1, 1}, {1, 0}, {2, 1}, at), OvrenUtils::Crossing::None);
}

}  // namespace
