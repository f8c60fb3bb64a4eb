#pragma once
#include "ui/windows/BaseUI.h"

class HeroAttributeInfo;
class HeroItemBaseInfoShow;
namespace engine {
class Text;
}

// What a hero is worth who need not be the player's own, such as one in the report of a battle.
class HeroDetailInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>]

private:
    BOUND(HeroDetailInfo)
    Handle<Text> heroName;
    Handle<HeroItemBaseInfoShow> heroInfoShow;
    Handle<HeroAttributeInfo> attributeInfo;
};
