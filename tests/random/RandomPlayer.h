#pragma once
#include "tests/support/Playthrough.h"

// Does whatever a finger can do, in an order that only its seed decides, over a connection that is not the best.
class RandomPlayer {
public:
    RandomPlayer(Playthrough& game, uint32_t seed) : game_(game), chance_(seed) {}

    void Act();
    void FindWayBack();  // to the main screen; throws when there is none
    std::string LastDeeds() const;

private:
    void ComeBack();
    void TapControl();
    void TapControlTwice();
    void TapAnywhere();
    void TapScenery();
    void DragAnywhere();
    void TypeSomething();
    void GoBack();
    void WaitAMoment();
    void WaitLong();
    void LoseConnection();
    void LoseAnswers();
    void LoseServer();
    void StartAgain();
    void ChangeTheLine();

    std::optional<Vector2> ChooseControl();
    Vector2 AnyPoint();
    void KeepTapping();
    int Below(size_t count) { return static_cast<int>(chance_() % count); }
    void Note(std::string deed);

    Playthrough& game_;
    std::mt19937 chance_;
    std::deque<std::string> deeds_;
};
