/*
 * Reads the device's clock, derives the server's time from it and turns times into calendar dates
 * and text. SyncServerTime stores the difference between the two clocks, and GetCurrentSeverTime
 * adds it again, so the server's time runs on between responses. Times are whole seconds since
 * 1970, except in GetCurMillisecond. Dates are in UTC, apart from GetDataTimeLocal, which uses the
 * device's time zone.
 */
#include <ctime>

#include "core/OvrenUtils.h"

namespace {

DateTime FromCalendar(const std::tm& calendar) {
    // std::tm counts years from 1900 and months from 0.
    return {calendar.tm_year + 1900, calendar.tm_mon + 1, calendar.tm_mday,
            calendar.tm_hour,        calendar.tm_min,     calendar.tm_sec};
}

std::string DayText(const DateTime& date) { return fmt::format("{:04}/{:02}/{:02}", date.year, date.month, date.day); }

std::string FullText(const DateTime& date) {
    return DayText(date) + fmt::format(" {:02}:{:02}:{:02}", date.hour, date.minute, date.second);
}

}  // namespace

void OvrenUtils::SyncServerTime(int64_t serverSeconds) {
    // A response without a time must not set the clock back to 1970.
    if (serverSeconds > 0) serverTimeOffset = static_cast<int32_t>(serverSeconds - GetCurrentTimeStamp());
}

int64_t OvrenUtils::GetCurrentSeverTime() { return GetCurrentTimeStamp() + serverTimeOffset; }
// Rounds to the nearest second, whereas GetCurrentTimeUnix cuts the fraction off: 10.6 gives 11
// here and 10 there.
int64_t OvrenUtils::GetCurrentTimeStamp() { return std::llrint(Clock::UnixTime()); }
int64_t OvrenUtils::GetCurMillisecond() { return static_cast<int64_t>(Clock::UnixTime() * 1000); }
int64_t OvrenUtils::GetCurrentTimeUnix() { return static_cast<int64_t>(Clock::UnixTime()); }

int64_t OvrenUtils::GetCurrentTimeUnixZero() {
    const std::time_t now = GetCurrentTimeStamp();
    std::tm calendar{};
    localtime_r(&now, &calendar);
    // Shifts the time by the zone's offset, so that reading the result as UTC shows the local
    // clock. Two hours east of UTC, 1000 becomes 8200.
    return now + calendar.tm_gmtoff;
}

DateTime OvrenUtils::GetCurrentServerTime() { return GetDataTime(GetCurrentSeverTime()); }

DateTime OvrenUtils::GetDataTime(int64_t time) {
    const std::time_t seconds = time;
    std::tm calendar{};
    gmtime_r(&seconds, &calendar);
    return FromCalendar(calendar);
}

// Formats a time. A letter that stands twice or more in `format` gives at least that many digits. Other characters stay
// unchanged.
std::string OvrenUtils::GetFormatTime(int64_t time, std::string_view format) {
    const DateTime date = GetDataTime(time);
    std::string text;
    while (!format.empty()) {
        // Length of the run of equal letters. At the end of the format the search returns npos,
        // which min turns into the remaining length.
        const size_t count = std::min(format.find_first_not_of(format[0]), format.size());
        const auto write = [&](int number) { text += fmt::format("{:0{}}", number, count); };
        switch (format[0]) {
            // One or two letters give the year within its century: 2024 becomes 24 for "yy" and
            // 2024 for "yyyy".
            case 'y': write(count <= 2 ? date.year % 100 : date.year); break;
            case 'M': write(date.month); break;
            case 'd': write(date.day); break;
            case 'H': write(date.hour); break;
            // Hours run from 12 through 1 to 11: 0 gives 11 % 12 + 1 = 12, and 13 gives 24 % 12 +
            // 1 = 1.
            case 'h': write((date.hour + 11) % 12 + 1); break;
            case 'm': write(date.minute); break;
            case 's': write(date.second); break;
            default: text += format.substr(0, count);
        }
        // A run has at least one character, so the loop ends.
        format.remove_prefix(count);
    }
    return text;
}

std::string OvrenUtils::GetDataTimeString(int64_t time) { return FullText(GetDataTime(time)); }

std::string OvrenUtils::GetDataTimeLocal(int64_t time) {
    const std::time_t seconds = time;
    std::tm calendar{};
    localtime_r(&seconds, &calendar);
    return FullText(FromCalendar(calendar));
}

std::string OvrenUtils::GetDataTimeStartFormat(int64_t time) {
    const DateTime date = GetDataTime(time);
    return date.hour == 0 ? DayText(date) : FullText(date);
}

std::string OvrenUtils::GetDataTimeEndFormat(int64_t time) {
    const DateTime date = GetDataTime(time);
    // A period that ends with the last second of a day is shown by its day alone.
    return date.hour == 23 && date.minute == 59 && date.second == 59 ? DayText(date) : FullText(date);
}

std::string OvrenUtils::GetDataTimeEnd(int64_t time) {
    const DateTime date = GetDataTime(time);
    const bool isFirstSeconds = date.hour == 0 && date.minute == 0 && date.second < 10;
    // An end just after midnight is shown as the last second of the day before: at 00:00:05, 5 + 1
    // seconds are taken off, which gives 23:59:59.
    return GetDataTimeString(isFirstSeconds ? time - date.second - 1 : time);
}

std::string OvrenUtils::GetUTCDataTimeString() { return GetDataTimeString(GetCurrentSeverTime()); }
