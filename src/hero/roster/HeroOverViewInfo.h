#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/InfoUiBase.h"

class HeroEquipSlotItem;
struct UpLevelEffectData;

// The first page of a hero's window: power, level and equipment. Growth from another window is animated here: numbers
// count up, and the bar fills once for each level.
class HeroOverViewInfo : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]
    void OnDisable() override;

    void OpenAddExpUI();
    void UpGragdeQuality();
    void EquipInOneKey();  // puts on everything that the hero can wear now
    void ShowTips(Handle<SceneObject> element);
    // Returns whether the level is counting up. Meanwhile, no equipment can be put on.
    bool GetInTween() const { return inTween; }

private:
    BOUND(HeroOverViewInfo)
    void RefreshData();
    void ShowLevel(int level, double exp);
    void ShowAttribute(int type, int value);
    void ShowSlots();
    void EquipNext(int heroId);
    bool HasGrown() const;

    void ShowUpLevelEffect(const UpLevelEffectData& growth);
    void FlyIcons(const UpLevelEffectData& growth);
    Routine ShowEffect(Ref<HeroData> before);
    void FillBar(int level, double from, double to, float seconds, int times = 1);
    void StopEffects();

    Handle<Text> CombateValue, heroLevel, heroExp;
    Handle<Slider> expSlider;
    std::vector<Handle<Text>> Attributes;  // texts for strength, agility, intelligence and tenacity
    std::vector<Handle<Slider>> AttributeSliders;
    std::vector<Handle<HeroEquipSlotItem>> EquipSlots;
    Handle<Button> LevelUpButton, UpQualityButton;
    Handle<SceneObject> OneKeyEquipment, RedTips;
    Handle<Text> QualityHint;  // hint about the next quality

    Ref<HeroData> mHeroData;
    Ref<HeroData> oldHeroData;  // the hero's data as the page has last shown it
    bool inTween = false;
    std::vector<Tweener> effects;
    int levels_ = 0;  // id of the routine that fills the bar
};
