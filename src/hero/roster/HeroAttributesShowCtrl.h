#pragma once
#include "ui/windows/InfoUiBase.h"

class HeroData;
namespace engine {
class Text;
}

// One attribute, before and after.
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

// What a hero will be when he has learnt: [the hero then, the hero now].
class AddExpSuccessUI : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AddExpSuccessUI)
    Handle<Text> heroName, oldLevel, newLevel;
    Handle<HeroAttributesShowCtrl> AttributesShow;
};
