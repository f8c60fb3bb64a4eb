#pragma once
#include <string>

#include "engine/input/AutoPlayer.h"

// Plays through the whole game and leaves a picture of every screen. Each part of the game adds its stops, in
// a file of its own beside this one:
//
//     TOUR_STOP(300, Shop) {
//         tour.Tap("button_shop");
//         tour.WaitFor("Daily offers");
//         tour.TakePicture("shop");
//     }
//
// The stops follow each other by their numbers, and each begins where the one before has left the game.
class Tour : public AutoPlayer {
public:
    explicit Tour(std::string folder) : folder_(std::move(folder)) {}

    void TakePicture(const std::string& name);
    int Play(int first, int last);  // the stops with these numbers; returns how many of them went wrong

    using Stop = void (*)(Tour& tour);
    static bool Add(int number, const char* name, Stop stop);

private:
    std::string folder_;
    int pictures_ = 0;
};

#define TOUR_STOP(number, name)                                                \
    static void Visit##name(Tour& tour);                                       \
    static const bool isOnTour##name = Tour::Add(number, #name, &Visit##name); \
    static void Visit##name(Tour& tour)
