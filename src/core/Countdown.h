#pragma once

// A countdown to a moment of the server's clock. It stores that moment, not the seconds that are left. So it stays
// right after a pause of the game or a missed tick.
class Countdown {
public:
    Countdown() = default;  // a countdown that is already over
    static Countdown In(int64_t seconds);
    static Countdown Until(int64_t serverTime);
    static Countdown ToMidnight();  // counts down to the server's next midnight, when daily limits start again

    int Left() const;  // returns the seconds that are left, at least 0
    bool IsOver() const { return Left() == 0; }
    // Returns true one second later than IsOver. The client's clock may be a second ahead of the server's, so only then
    // the time is over for the server, too.
    bool IsPast() const;
    int64_t End() const { return end_; }

private:
    int64_t end_ = 0;
};

// Returns the seconds since a moment of the server's clock, with fractions, for values that grow from frame to frame.
double SecondsSince(int64_t serverTime);

// Returns the seconds until GetCurrentSeverTime changes. Displays of the same time change together if this is the delay
// of their first tick.
double UntilNextSecond();
