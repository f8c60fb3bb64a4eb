#pragma once
#include "city/screen/QuickUseWindow.h"
#include "player/ResourceType.h"

// The window that raises one of the player's values with items: experience, or the stamina for marches or for missions.
// Stamina also regenerates by itself.
class AddExpeditionEnergyInfoUI : public QuickUseWindow {
public:
    static void OpenForMissions();

    void InitUIData(const Values& parameters) override;  // `parameters`: [ResourceType]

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
    int curLevel = 0;  // the level that the bar currently shows
    int shownExp_ = -1;
};

// The window that raises the player's stamina for missions with items. It doesn't show the time until stamina
// regenerates.
class QuickUseExpeditionItem : public QuickUseWindow {
public:
    void InitUIData(const Values&) override;

private:
    BOUND(QuickUseExpeditionItem)
    void Refresh() override;

    Handle<Text> tip, progress;
};
