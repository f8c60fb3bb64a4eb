#pragma once
#include "tests/support/Playthrough.h"

// A player who only touches where the tutorial's hand points. Conversations are read on; in a battle without a hand,
// this player lands and casts whatever is possible.
class Pupil {
public:
    explicit Pupil(Playthrough& game) : game_(game) {}

    static bool IsLed();  // whether the opening or a forced guide leads the player
    static int Step();    // the row of their step that runs; 0: none

    bool Act();  // makes one touch; returns false if there is nothing to touch now
    // Throws when it has not come true after a quarter of an hour of the game's time.
    void FollowUntil(const std::function<bool()>& isSo, std::string_view what);
    void FollowUntilStep(int id);
    void FinishTutorial();  // until the server knows that it is over

    std::function<void()> beforeTouch;  // called before each touch, after a moment to look at the screen

private:
    bool Agree();
    bool ReadOn();
    bool FollowHand();
    bool GoIntoBattle();  // from the window of a mission that the tutorial has opened
    bool Fight();
    void Look();

    Playthrough& game_;
};
