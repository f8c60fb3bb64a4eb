#pragma once
#include "city/scene/random/RandomEventWindow.h"
#include "gds/EventReward.h"

namespace engine {
class Text;
}

// Something has happened in the city, and the player chooses what to do.
class RandomEventRewardUI : public RandomEventWindow {
public:
    void InitUIData(const Values& parameters) override;  // [row of EventReward]
    void ClickChoose(int choose);                        // called when the player has chosen; 0 is the first choice

private:
    BOUND(RandomEventRewardUI)
    Handle<Text> nameTxt, descTxt, chooseATxt, chooseBTxt, resultTxt;
    Handle<SceneObject> eventPnl, resultPnl;
    Ref<Ovren::GDS::EventReward> eventReward;
};
