#pragma once
#include "tests/support/Playthrough.h"

// A player who only touches where the hand points. He reads on when somebody talks, and where no hand shows him
// anything in a battle he lands what he can.
class Pupil {
public:
    explicit Pupil(Playthrough& game) : game_(game) {}

    static bool IsLed();  // by the opening or a forced guide
    static int Step();    // the row of their step that runs; 0: none

    bool Act();  // one touch; false when there is nothing to do just now
    // Throws when it has not come true after a quarter of an hour of the game's time.
    void FollowUntil(const std::function<bool()>& isSo, std::string_view what);
    void FollowUntilStep(int id);
    void FinishTutorial();  // until the server knows that it is over

    std::function<void()> beforeTouch;  // he has had a moment to look at it

private:
    bool Agree();
    bool ReadOn();
    bool FollowHand();
    bool Fight();
    void Look();

    Playthrough& game_;
};
