#pragma once
#include "ui/windows/InfoUiBase.h"

// The page with a hero's description and attributes.
class HeroAttributeInfo : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]

private:
    BOUND(HeroAttributeInfo)
    Handle<Text> HeroDesc, CombateValue;
    std::vector<Handle<Text>> Attributes;  // texts for strength, agility, intelligence and tenacity
    // Texts for attack, its interval, defence, range, health, critical damage and critical chance.
    std::vector<Handle<Text>> AttributeOther;
};
