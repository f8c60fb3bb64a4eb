#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"

class HeroData;
class HeroSkillIcons;
namespace engine {
class Image;
class Text;
}  // namespace engine

// A hero who has just joined: he jumps down in a beam of light, then he is introduced.
class HeroGottenSuccessInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>, the Ref<GachaResultInfo> that brought him]
    void OnDestroy() override;

private:
    BOUND(HeroGottenSuccessInfo)
    void CheckGuide();
    void ShowRarity();
    void SendModelAnim();
    void PanelAnim();

    Handle<Text> RareName, heroName, heroDesc, GrowthText, TroopTypeText, HadHeroName;
    Handle<Image> BagImage, GrowthImage, TroopTypeImage;
    std::vector<Handle<SceneObject>> RareTipShows, RareTipsEff;
    Handle<HeroSkillIcons> Skills;
    Handle<SceneObject> heroPanel, desPanel;  // who he is; that he had joined before
    Handle<SceneObject> clickMask;            // keeps taps off until he has been introduced

    Ref<HeroData> mHeroData;
    StagedModel staged_;
    bool isNewlyCalled_ = false;  // a call has brought him, for the first time
};
