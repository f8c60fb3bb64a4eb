#pragma once
#include "city/screen/QuickUseWindow.h"
#include "player/ResourceType.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Something of the player's that items raise: his experience, or the strength that he needs for marches and for
// missions. Strength also comes back by itself.
class AddExpeditionEnergyInfoUI : public QuickUseWindow {
public:
    static void OpenForMissions();

    void InitUIData(const Values& parameters) override;  // [ResourceType]

private:
    BOUND(AddExpeditionEnergyInfoUI)
    void Refresh() override;
    void ShowStrength();
    void ShowExperience();
    void ShowEffect(float seconds);
    void ShowLevel(int level);
    void ShowValue(int current, int most);

    Handle<Text> Tatle, Desc, Level, SliderValue;
    Handle<Image> Icon;
    ResourceType type = ResourceType::AddPlayerAction;
    bool isFirst = true;
    int curLevel = 0;  // that is shown, while the bar catches up
    int shownExp_ = -1;
};

// The same for missions alone, and without a countdown.
class QuickUseExpeditionItem : public QuickUseWindow {
public:
    void InitUIData(const Values&) override;

private:
    BOUND(QuickUseExpeditionItem)
    void Refresh() override;

    Handle<Text> tip, progress;
};
