#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"

class HeroData;
class HeroSkillIcons;

// The window that introduces a new hero or the titan, who first jumps down in a beam of light.
class HeroGottenSuccessInfo : public BaseUI {
public:
    // `parameters`: [Ref<HeroData> or the titan's id, the Ref<GachaResultInfo> if the hero was recruited].
    void InitUIData(const Values& parameters) override;
    void OnDestroy() override;

private:
    BOUND(HeroGottenSuccessInfo)
    void CheckGuide();
    void ShowRarity();
    void SendModelAnim();
    void PanelAnim();

    Handle<Text> headline;  // above legendary heroes
    Handle<Text> RareName, heroName, heroDesc, GrowthText, TroopTypeText, HadHeroName;
    Handle<Image> BagImage, GrowthImage, TroopTypeImage;
    std::vector<Handle<SceneObject>> RareTipShows, RareTipsEff;
    Handle<HeroSkillIcons> Skills;
    Handle<SceneObject> heroPanel, desPanel;  // the hero's data; the note that the player already had the hero
    Handle<SceneObject> clickMask;            // blocks taps until the hero has been introduced

    Ref<HeroData> mHeroData;
    StagedModel staged_;
    bool isNewlyCalled_ = false;  // whether the hero has just been recruited for the first time
};
