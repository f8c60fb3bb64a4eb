#pragma once
#include <source_location>

#include "tests/support/Playthrough.h"

// Plays through the whole game by taps, and leaves a picture of every screen. Each group of the game has a folder of
// stops beside this file. A stop has a new game to itself, so it can be played alone, and many at once:
//
//     TOUR_STOP(Shop) {
//         tour.GiveRiches();
//         tour.Start();
//         tour.Tap("Shop");
//         tour.WaitFor("Packs");
//         tour.TakePicture("the shop");
//     }
class Tour : public Playthrough {
public:
    struct Stop {
        std::string group, name;
        void (*visit)(Tour& tour);
    };
    static bool Add(const char* name, void (*visit)(Tour& tour),
                    std::source_location place = std::source_location::current());
    static std::vector<Stop>& Stops();
    inline static bool isOld = false;  // the player has played for months, and has the numbers of it

    Tour(const Stop& stop, std::string folder);
    bool Play();  // false, and says why, when something went wrong

    void Start() override;
    void TakePicture(const std::string& name);
    const std::set<std::string>& Seen() const { return seen_; }  // the names of all objects in the pictures

private:
    void NoteSeen(const SceneObject& object);
    void ListTexts(const std::string& picture) const;  // in texts.txt beside the pictures

    const Stop& stop_;
    std::string folder_;  // folder for the pictures; if empty, nothing is drawn
    int pictures_ = 0;
    bool hasMonths_ = false;
    bool hasFaults_ = false;  // something in a picture does not look right
    std::set<std::string> seen_, drawnMarkup_;
};

#define TOUR_STOP(name)                                                \
    static void Visit##name(Tour& tour);                               \
    static const bool isOnTour##name = Tour::Add(#name, &Visit##name); \
    static void Visit##name(Tour& tour)
