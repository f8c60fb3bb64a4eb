#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/InfoUiBase.h"

class DropItem;
class HeroSkillItem;

// The page with a hero's stars and skills. A new star costs shards of the hero. Missing ones can be replaced by common
// shards of the same rarity.
class HeroStarUpInfo : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]
    void UpgradeStar();
    void Exchange();

private:
    BOUND(HeroStarUpInfo)
    void FollowBag();
    void ShowShards();
    void ExChangeNow(const Ref<HeroData>& hero, int count);
    void UpNow(const Ref<HeroData>& hero);
    int Missing() const { return std::max(0, need - count0); }

    std::vector<Handle<HeroSkillItem>> SkillItems;
    std::vector<Handle<Image>> StartObjs;
    Handle<DropItem> IconForUpStar;
    Handle<Image> ExchangeIcon;
    Handle<Text> NeedCountText, ExchangeText, DescText, MaxText;
    Handle<Slider> expSlider;
    Handle<SceneObject> GrowObj;  // the part about the next star; hidden when the hero has all stars
    Handle<SceneObject> UpRedTip;
    Handle<Button> UpButton;

    Ref<HeroData> mHeroData;
    int count0 = 0, count1 = 0;  // how many shards of the hero the player has, and how many common shards
    int need = 0;
};
