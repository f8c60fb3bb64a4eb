#pragma once
#include "ui/windows/InfoUiBase.h"

class HeroData;
namespace engine {
class Text;
}

// An attribute before and after a change.
class HeroAttributesShowItem : public Component {
public:
    void InitData(const HeroData& then, const HeroData& now, int type);

private:
    BOUND(HeroAttributesShowItem)
    Handle<Text> OldAttributes, NewAttributes;
};

// A hero's strength, agility, intellect and tenacity, before and after: [the hero then, the hero now].
class HeroAttributesShowCtrl : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(HeroAttributesShowCtrl)
    std::vector<Handle<HeroAttributesShowItem>> rows;
};

// Shows the level and attributes that a hero will reach with the chosen experience: [old HeroData, new HeroData].
class AddExpSuccessUI : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AddExpSuccessUI)
    Handle<Text> heroName, oldLevel, newLevel;
    Handle<HeroAttributesShowCtrl> AttributesShow;
};
