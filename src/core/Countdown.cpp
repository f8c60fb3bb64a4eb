#include "core/Countdown.h"

#include "core/OvrenUtils.h"

Countdown Countdown::In(int64_t seconds) { return Until(OvrenUtils::GetCurrentSeverTime() + seconds); }

Countdown Countdown::Until(int64_t serverTime) {
    Countdown countdown;
    countdown.end_ = serverTime;
    return countdown;
}

Countdown Countdown::ToMidnight() {
    static constexpr int64_t kDay = 24 * 3600;
    return Until((OvrenUtils::GetCurrentSeverTime() / kDay + 1) * kDay);
}

int Countdown::Left() const {
    return static_cast<int>(std::clamp<int64_t>(end_ - OvrenUtils::GetCurrentSeverTime(), 0, INT32_MAX));
}

bool Countdown::IsPast() const { return OvrenUtils::GetCurrentSeverTime() > end_; }

double UntilNextSecond() { return 1 - std::fmod(Clock::UnixTime() + 0.5, 1.0); }

double SecondsSince(int64_t serverTime) {
    return std::max(Clock::UnixTime() + OvrenUtils::serverTimeOffset - static_cast<double>(serverTime), 0.0);
}
