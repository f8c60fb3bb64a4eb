#pragma once
#include "ui/windows/BaseUI.h"

class HeroSkillIcons;
class ItemInfoDataCell;

// The window of the gift that a new player can collect once, from the second day on. It shows a hero, the items of the
// gift, and the remaining time.
class SecDaySendHeroUiInfo : public BaseUI {
public:
    // Returns who joins the player tomorrow, and what will be ready then. Empty after the first day.
    static std::string DescribeTomorrow();

    void InitUIData(const Values& parameters) override;
    void GetSecDayReward();
    void ShowGrowType(Handle<SceneObject> anchor);  // explains the hero's duty

private:
    BOUND(SecDaySendHeroUiInfo)
    void ShowSecondTime();

    Handle<Text> heroName, LeftTime;
    Handle<Text> tonight;  // what will be ready on the next morning
    Handle<Image> heroIcon, JobImage;
    Handle<Button> BtnObj;
    Handle<HeroSkillIcons> Skills;
    int dutyTip_ = 0;
    std::vector<Handle<ItemInfoDataCell>> items;
};
