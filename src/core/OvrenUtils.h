#pragma once
#include <cstdint>
#include <string>

// A moment as a calendar shows it, in UTC or in the device's own time zone.
struct DateTime {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    bool operator==(const DateTime&) const = default;
};

// Small shared operations of the whole game. Times are whole seconds since 1970 on the server's clock;
// the device's own clock may be wrong.
class OvrenUtils {
public:
    // ---- The clock (OvrenUtilsTime.cpp) ----

    static inline int32_t serverTimeOffset = 0;  // server's clock minus the device's, in seconds
    static void SyncServerTime(int64_t serverSeconds);

    static int64_t GetCurrentSeverTime();  // now, on the server's clock
    static int64_t GetCurrentTimeStamp();  // now, on the device's clock
    static int64_t GetCurMillisecond();
    static DateTime GetCurrentServerTime();  // the server's calendar

    static DateTime GetDataTime(int64_t time);
    static std::string GetDataTimeString(int64_t time);
    static std::string GetDataTimeLocal(int64_t time);
    static std::string GetDataTimeStartFormat(int64_t time);  // without the hour when that is 0
    static std::string GetDataTimeEndFormat(int64_t time);    // without 23:59:59
    static std::string GetDataTimeEnd(int64_t time);          // the first seconds of a day count as the day before
    static std::string GetUTCDataTimeString();
};
