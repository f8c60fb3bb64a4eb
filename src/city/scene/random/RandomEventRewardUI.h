#pragma once
#include "city/scene/random/RandomEventWindow.h"
#include "gds/EventReward.h"

namespace engine {
class Text;
}

// The window about an incident in the city, in which the player chooses what to do.
class RandomEventRewardUI : public RandomEventWindow {
public:
    void InitUIData(const Values& parameters) override;  // [id of a row of EventReward]
    void ClickChoose(int choose);                        // called when the player has chosen; 0 is the first choice

private:
    BOUND(RandomEventRewardUI)
    Handle<Text> nameTxt, descTxt, chooseATxt, chooseBTxt, resultTxt;
    Handle<SceneObject> eventPnl, resultPnl;
    Ref<Ovren::GDS::EventReward> eventReward;
};
