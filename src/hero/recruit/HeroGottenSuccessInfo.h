#pragma once
#include "ui/windows/BaseUI.h"

class HeroData;
namespace engine {
class Image;
class Text;
}  // namespace engine

// A hero who has just joined: he jumps down in a beam of light, then he is introduced.
class HeroGottenSuccessInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>, the Ref<GachaResultInfo> that brought him]
    void OnDestroy() override;
    void ClickSkillInfo(int index);

private:
    BOUND(HeroGottenSuccessInfo)
    void ShowHero();
    void PanelAnim();

    Handle<Text> RareName, heroName, heroDesc, GrowthText, TroopTypeText, HadHeroName;
    Handle<Image> GrowthImage, TroopTypeImage;
    std::vector<Handle<Image>> Skills, stars;
    Handle<SceneObject> heroPanel;
    Handle<SceneObject> clickMask;  // keeps taps off until he has been introduced

    Ref<HeroData> mHeroData;
    std::vector<int32_t> skillIds;
};
