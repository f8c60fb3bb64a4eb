#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/InfoUiBase.h"

// The page of a hero who hasn't joined yet. It shows the fully developed hero and the number of missing shards.
class HeroNotHadInfoShow : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]
    void CallHero();
    void ClickSkillInfo(int index);
    void ShowOrigion();  // opens the sources of the hero's shards

private:
    BOUND(HeroNotHadInfoShow)
    Handle<Text> HeroDesc, CombateValue, heroExp;
    Handle<Text> WayToJoin;  // where the hero will come from; once calls can bring the hero, the title of the bar
    std::vector<Handle<Text>> Attributes;
    std::vector<Handle<Slider>> AttributeSliders;
    std::vector<Handle<Image>> Skills;
    Handle<Slider> expSlider;
    // Button that lets the hero join; button for the sources of shards; only one is visible.
    Handle<SceneObject> CallObj, originObj;
    Ref<HeroData> mHeroData;  // the shown hero, fully developed
};
