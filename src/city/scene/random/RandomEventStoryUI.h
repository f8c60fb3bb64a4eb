#pragma once
#include "ui/windows/BaseUI.h"

// The window in which a hero tells the player a part of their story.
class RandomEventStoryUI : public BaseUI {
public:
    // `parameters`: [id of a row of EventStory, number of the part from 1]
    void InitUIData(const Values& parameters) override;

private:
    BOUND(RandomEventStoryUI)
    Handle<Text> detailTxt, okTxt, heroNameTxt;
    Handle<Image> heroIco;
};
