#pragma once
#include <cstdint>

// Runs until a moment of the server's clock. What arrives as "seconds left" becomes such a moment at once, and ticks
// only show Left(). So neither sleep, nor a pause, nor a missed tick can make it wrong.
class Countdown {
public:
    Countdown() = default;  // a countdown that is already over
    static Countdown In(int64_t seconds);
    static Countdown Until(int64_t serverTime);
    static Countdown ToMidnight();  // until the server's daily limits start again

    int Left() const;  // seconds, never below 0
    bool IsOver() const { return Left() == 0; }
    bool IsPast() const;  // a second after IsOver: our clock may be that much ahead, and from then on the server agrees
    int64_t End() const { return end_; }

private:
    int64_t end_ = 0;
};

// Returns the seconds since a moment of the server's clock, with fractions, for values that grow from frame to frame.
double SecondsSince(int64_t serverTime);
