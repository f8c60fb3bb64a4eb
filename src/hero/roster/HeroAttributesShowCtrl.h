#pragma once
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Text;
}

// A hero's strength, agility, intellect and tenacity, before and after: [the hero then, the hero now].
class HeroAttributesShowCtrl : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(HeroAttributesShowCtrl)
    std::vector<Handle<Text>> OldAttributes, NewAttributes;
};
