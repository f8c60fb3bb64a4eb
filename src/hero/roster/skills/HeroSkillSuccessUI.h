#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A level of a battle skill, the next one, and what that asks for.
class HeroSkillSuccessUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [row of FightSkill, slot, Ref<HeroData>]

private:
    BOUND(HeroSkillSuccessUI)
    Handle<Image> CurImage, NextImage;
    Handle<Text> heroName, curSkill, nextSkillDesc, upgradeTips, upLevelCost;
    Handle<SceneObject> topLevelObj, nextObj, upgradeObj;
};
