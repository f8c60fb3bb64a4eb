#pragma once
#include <cstdint>

// Returns the key of the text that names the weekday (in UTC) of a time in Unix seconds. The days are counted from
// 1 January 1970, which was a Thursday.
constexpr const char* WeekdayOf(int64_t time) {
    constexpr const char* kWeekdays[] = {"UI.Week.Thursday", "UI.Week.Friday", "UI.Week.Saturday", "UI.Week.Sunday",
                                         "UI.Week.Monday",   "UI.Week.Tuesday", "UI.Week.Wednesday"};
    return kWeekdays[time / (24 * 3600) % 7];
}
