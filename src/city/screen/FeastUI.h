#pragma once
#include "ui/windows/BaseUI.h"

// A great moment that comes rarely: given to PlayerInfoModel::AddGuideToStack, and to the window that celebrates it.
struct Feast {
    std::string headline, meaning;
    std::string model;        // stands between the cheering crew
    std::string_view folder;  // where the model's file lies
    float scale = 1;          // size of the model, as a multiple of its own
    float lift = 0;           // height at which the model floats above the ground
    int level = 0;            // the model's level if it is a building of the city
    std::string_view onceAs;  // name of the setting that holds the last `number` seen; empty if each feast is shown
    int number = 1;

    // Returns whether the player has seen this feast, which isn't shown again then.
    bool IsSeen() const;
    // Returns the season that has begun in the last days, or nothing if there is none or the player has seen its feast.
    static std::optional<Feast> OfNewSeason();
    static Feast OfMonument(int level);
    // Returns the feast for a castle that the player's march has taken, or for the player's first raid on a city. Other
    // fights have none.
    static std::optional<Feast> OfVictory(const Msg::PushWorldMarchBattle& fight);
};

// The window that celebrates a Feast.
class FeastUI : public BaseUI {
public:
    static constexpr std::string_view kName = "Feast_fulltips";

    void InitUIData(const Values& parameters) override;  // `parameters`: [the feast]
    void OnExit() override;

private:
    BOUND(FeastUI)
    Handle<Text> meaning;
};
