#pragma once
#include "ui/windows/BaseUI.h"

class HeroAttributeInfo;
class HeroItemBaseInfoShow;

// The popup with the values of a hero who may belong to another player, for example in a battle report.
class HeroDetailInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]

private:
    BOUND(HeroDetailInfo)
    Handle<Text> heroName;
    Handle<HeroItemBaseInfoShow> heroInfoShow;
    Handle<HeroAttributeInfo> attributeInfo;
};
