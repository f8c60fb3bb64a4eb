#pragma once
#include "ui/windows/InfoUiBase.h"

class HeroData;

// A widget that shows an attribute before and after a change.
class HeroAttributesShowItem : public Component {
public:
    void InitData(const HeroData& then, const HeroData& now, int type);

private:
    BOUND(HeroAttributesShowItem)
    Handle<Text> OldAttributes, NewAttributes;
};

// A panel that compares a hero's strength, agility, intelligence and tenacity before and after a change. Parameters:
// [Ref<HeroData> after the change, Ref<HeroData> before it].
class HeroAttributesShowCtrl : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(HeroAttributesShowCtrl)
    std::vector<Handle<HeroAttributesShowItem>> rows;
};

// A panel that shows the level and attributes that a hero will reach with the chosen experience. Parameters: [new
// HeroData, old HeroData].
class AddExpSuccessUI : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AddExpSuccessUI)
    Handle<Text> heroName, oldLevel, newLevel;
    Handle<HeroAttributesShowCtrl> AttributesShow;
};
