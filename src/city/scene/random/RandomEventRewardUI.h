#pragma once
#include "city/scene/random/RandomEventWindow.h"
#include "gds/EventReward.h"

// The window about an incident in the city, in which the player chooses what to do.
class RandomEventRewardUI : public RandomEventWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of a row of EventReward]
    // Shows the result of the player's choice and sends it to the server; 0 is the first choice.
    void ClickChoose(int choose);

private:
    BOUND(RandomEventRewardUI)
    Handle<Image> picture;  // what the event is about
    Handle<Text> nameTxt, descTxt, chooseATxt, chooseBTxt, resultTxt;
    Handle<SceneObject> eventPnl, resultPnl;
    Ref<Ovren::GDS::EventReward> eventReward;
};
