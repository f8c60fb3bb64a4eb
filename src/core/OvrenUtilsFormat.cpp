/*
 * Turns durations in seconds, counts and effect values into the text shown to players. The time
 * methods split their seconds with Duration and differ in which parts they keep; unit names come
 * from LocalizationMgr. Full numbers go through Grouped, short ones through Abbreviated.
 * GetEffectDataForType picks among these by the type of the effect and can colour the result by
 * its sign.
 */
#include "core/OvrenUtils.h"
#include "engine/data/WholeNumber.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// 90061 seconds split into 1 day, 1 hour, 1 minute and 1 second. Division truncates towards zero,
// so for a negative time no part is above zero.
struct Duration {
    explicit Duration(int time)
        : days(time / 86400), hours(time / 3600 % 24), minutes(time / 60 % 60), seconds(time % 60) {}
    int days, hours, minutes, seconds;
};

// Returns the number with at least two digits.
std::string Two(int part) { return fmt::format("{:0{}}", part, part < 0 ? 3 : 2); }

std::string Unit(int count, const char* key) { return std::to_string(count) + LocalizationMgr::GetTextForKey(key); }

// Puts a comma before every three digits.
std::string Grouped(const std::string& digits) {
    std::string result;
    for (size_t i = 0; i < digits.size(); ++i) {
        const size_t left = digits.size() - i;
        // `left` counts the characters from this one to the end. In 1234567 it is 6 at the 2 and 3
        // at the 5, which gives 1,234,567. The test for the minus keeps -123456 from becoming
        // -,123,456.
        if (left % 3 == 0 && i > 0 && digits[i - 1] != '-') result += ',';
        result += digits[i];
    }
    return result;
}

// Rounds to two decimals, then cuts to four characters, as in 1.23K, 12.3K, 123K and -1.2K; a whole number of units has
// no decimals. If the rounded number reaches a thousand units, the next unit is used: 999,999 becomes 1.00M.
std::string Abbreviated(double number) {
    static constexpr const char* units[] = {"", "K", "M", "B"};
    if (std::abs(number) < 1000) return fmt::format("{}", number);
    double divisor = 1;
    size_t unit = 0;
    const auto rounded = [&] { return std::round(number * 100 / divisor) / 100; };
    // Tests the rounded value, since 999,999 is still below a thousand K before rounding. The last
    // unit has no upper limit: 5e12 becomes 5000B.
    for (; unit + 1 < std::size(units) && std::abs(rounded()) >= 1000; ++unit) divisor *= 1000;
    // Looks at the exact number, not the rounded one: 2,000 becomes 2K, but 1,001 becomes 1.00K.
    if (std::fmod(number, divisor) == 0) return fmt::format("{:.0f}{}", number / divisor, units[unit]);
    const std::string digits = fmt::format("{:.2f}", rounded());
    const size_t point = digits.find('.');
    // With the point at index 3 or later, four characters would end in a bare point or cut off
    // whole digits, so everything from the point on is dropped instead.
    return digits.substr(0, point <= 2 ? 4 : point) + units[unit];
}

}  // namespace

// `count` is the number of units taken as already shown, and each added unit raises it. Minutes
// and seconds appear only while it is at most 1: from 0, 3661 gives hours and minutes, and 61
// gives minutes and seconds. A time of zero or less gives an empty text.
std::string OvrenUtils::GetTime(int time, int count) {
    const Duration left(time);
    std::string text;
    // Adds an amount with its unit to the text. A blank separates it from the unit before; at the beginning of a text,
    // Text doesn't draw the blank.
    const auto add = [&](int amount, const char* key, const char* blank = " ") {
        if (amount <= 0) return;
        text += blank + Unit(amount, key);
        ++count;
    };
    add(left.days, "Timer.DayShort", "");
    add(left.hours, "Timer.HourShort");
    if (count <= 1) add(left.minutes, "Timer.MinShort");
    if (count <= 1) add(left.seconds, "Timer.SecShort");
    return text;
}

std::string OvrenUtils::GetHoursString(int time, bool showZero, bool IsShowEmpty) {
    // Must come before the test for zero, so that a negative time also counts as empty.
    if (showZero) time = std::max(time, 0);
    if (time == 0 && IsShowEmpty) return "";
    const Duration left(time);
    const std::string days = left.days > 0 ? Unit(left.days, "Timer.DayShort") + " " : "";
    return days + Two(left.hours) + ":" + Two(left.minutes) + ":" + Two(left.seconds);
}

std::string OvrenUtils::GetShortTimeString(int time) {
    const Duration left(time);
    std::string text;
    if (left.days > 0) text += fmt::format("{:02}{} ", left.days, LocalizationMgr::GetTextForKey("Timer.Day"));
    if (left.hours > 0) text += fmt::format("{:02}:", left.hours);
    return text + Two(left.minutes) + ":" + Two(left.seconds);
}

std::string OvrenUtils::GetNotOnLineTimeString(int time) {
    if (time >= 86400) return LocalizationMgr::GetTextForKey("League.OfflineTimeDay", {time / 86400});
    if (time >= 3600) return LocalizationMgr::GetTextForKey("League.OfflineTimeHour", {time / 3600});
    // Negative times end up here too, which leaves 60 to 3599 for the minutes below.
    if (time < 60) return LocalizationMgr::GetTextForKey("League.OfflineTimeSecs", {time});
    return LocalizationMgr::GetTextForKey("League.OfflineTimeMins", {time / 60});
}

std::string OvrenUtils::GetStrForNumber(int64_t number) { return Grouped(std::to_string(number)); }
// Halves round away from zero: 1234.5 becomes 1,235.
std::string OvrenUtils::GetStrForNumber(double number) { return Grouped(fmt::format("{:.0f}", std::round(number))); }
std::string OvrenUtils::GetStrForNumber(const std::string& digits) {
    const auto number = ParseWhole<int64_t>(digits);
    // Text that can't be read as a whole number comes back unchanged.
    return number ? GetStrForNumber(*number) : digits;
}
std::string OvrenUtils::OutOf(int64_t part, int64_t whole) {
    return fmt::format("{}/{}", GetStrForNumber(part), GetStrForNumber(whole));
}
std::string OvrenUtils::GetSymbolForNumber(int64_t number) { return Abbreviated(static_cast<double>(number)); }
std::string OvrenUtils::GetSymbolForNumber(double number) { return Abbreviated(number); }
double OvrenUtils::GetDoubleValue(double value) { return std::round(value * 100) / 100; }
std::string OvrenUtils::GetFuzzyString(const std::string& text) { return text.empty() ? "???" : text; }

std::string OvrenUtils::ZeroTextValue(int64_t fight, Color color) {
    return fight < 1 ? "--" : GetStringWithSpecialColor(fight, color);
}

std::string OvrenUtils::GetEffectDataForType(int data, EffectDataType type, bool showColor) {
    std::string text;
    switch (type) {
        case EffectDataType::Normal: text = std::to_string(data); break;
        // An int converts equally well to int64_t and to double, so the call would be ambiguous
        // without the cast.
        case EffectDataType::SymbolNumber: text = GetSymbolForNumber(static_cast<double>(data)); break;
        // The data holds hundredths of a percent: 1250 becomes 12.5%.
        case EffectDataType::PercentNumber: text = fmt::format("{}%", data / 100.0); break;
        case EffectDataType::Localiztion: text = LocalizationMgr::GetTextForKey(std::to_string(data)); break;
        case EffectDataType::Times: text = GetTime(data, kAllUnits); break;
    }
    if (!showColor) return text;
    return GetStringWithSpecialColor(text, data < 0 ? Color{1, 0, 0} : Color{0, 1, 0});
}
