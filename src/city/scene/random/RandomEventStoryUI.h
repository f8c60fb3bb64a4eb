#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A hero tells the player a part of his story.
class RandomEventStoryUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [row of EventStory, the part from 1]

private:
    BOUND(RandomEventStoryUI)
    Handle<Text> detailTxt, okTxt, heroNameTxt;
    Handle<Image> heroIco;
};
