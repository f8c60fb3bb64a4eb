#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Button;
class Image;
class Slider;
class Text;
}  // namespace engine

// The page of a hero who has not joined yet: what he could become, and how many of his shards are still missing.
class HeroNotHadInfoShow : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>]
    void CallHero();
    void ClickSkillInfo(int index);
    void ShowOrigion();  // where his shards come from

private:
    BOUND(HeroNotHadInfoShow)
    Handle<Text> HeroDesc, CombateValue, heroExp;
    std::vector<Handle<Text>> Attributes;
    std::vector<Handle<Slider>> AttributeSliders;
    std::vector<Handle<Image>> Skills;
    Handle<Slider> expSlider;
    Handle<SceneObject> CallObj, originObj;  // the one, or the other
    Ref<HeroData> mHeroData;                 // when nothing more can grow
};
