#pragma once
#include "hero/roster/growth/HeroGrowthWindow.h"

class HeroAttributesShowCtrl;
class HeroEquipSlotItem;

// The window that raises a hero's quality. The hero must wear all six pieces for it.
class HeroUpQualityUi : public HeroGrowthWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]
    void OnResume() override;
    void UpQuality();

protected:
    bool CanGrow(const HeroData& hero) const override;
    void ShowHero() override;

private:
    BOUND(HeroUpQualityUi)
    void OnHeroesChanged();
    void OnDone(int heroId, const Value& unlockedSkill);

    std::vector<Handle<HeroEquipSlotItem>> EquipSlots;
    Handle<Text> NameText, DescText, LimitLevelText, SkillName;
    Handle<Image> HeroImage, EquipImage;
    Handle<SceneObject> SkillObj;  // part of the window that shows the skill unlocked by the new quality
    Value skillObj;                // table row of the skill that the new quality unlocks
    Handle<HeroAttributesShowCtrl> AttributesShow;
    Handle<Button> UpButton;
    Handle<SceneObject> Upobj;  // the part with the requirements for the next quality
};
