#pragma once
#include "ui/windows/BaseUI.h"

// The window with the current and the next level of a combat skill, and the requirements.
class HeroSkillSuccessUI : public BaseUI {
public:
    // `parameters`: [the skill's Ref<FightSkill>, its slot, Ref<HeroData>]
    void InitUIData(const Values& parameters) override;

private:
    BOUND(HeroSkillSuccessUI)
    Handle<Image> CurImage, NextImage;
    Handle<Text> heroName, curSkill, nextSkillDesc, upgradeTips, upLevelCost;
    Handle<SceneObject> topLevelObj, nextObj, upgradeObj;
};
