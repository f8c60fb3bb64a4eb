#pragma once
#include "ui/windows/BaseUI.h"

class EventScene;

namespace Ovren::GDS {
class PlotTask;
}

// A great moment that comes rarely: given to PlayerInfoModel::AddGuideToStack, and to the window that celebrates it.
struct Feast {
    std::string headline, meaning;
    std::string stage;        // model on which the crew cheers, in the folder of the platforms
    std::string place;        // picture behind the stage; empty shows the land of the event `season`
    int season = 0;           // id of the event that is celebrated, or 0
    std::string model;        // stands in the middle of the stage; may be empty
    std::string_view folder;  // where the model's file lies
    std::string pose;         // animation of the model; empty lets a titan raise his sword
    float scale = 1;          // size of the model, as a multiple of its own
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
    // Returns the feast at the end of a chapter of the story. The first chapters show what the player has won in them.
    static Feast OfChapter(const Ovren::GDS::PlotTask& chapter);

    // Shows the headline and the place in this window, and the stage with its model until UIManager::DestroyWorldModel.
    void Show(const SceneObject& window) const;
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
    Handle<EventScene> lands;
};
