#pragma once
#include <cstdint>

// Until a moment of the server's clock. What arrives as "seconds left" becomes one at once; ticks only show Left(). So
// neither sleep, nor a pause, nor a tick that is missed can make it wrong.
class Countdown {
public:
    Countdown() = default;  // over
    static Countdown In(int64_t seconds);
    static Countdown Until(int64_t serverTime);
    static Countdown ToMidnight();  // when the server counts anew what there is so much of in a day

    int Left() const;  // seconds, never below 0
    bool IsOver() const { return Left() == 0; }
    bool IsPast() const;  // also for the server, to whose clock ours may be up to a second ahead: now it can be asked
    int64_t End() const { return end_; }

private:
    int64_t end_ = 0;
};

// Seconds since a moment of the server's clock, with their fractions: for what grows from frame to frame.
double SecondsSince(int64_t serverTime);
