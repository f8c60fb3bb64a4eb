#pragma once
#include "hero/roster/HeroData.h"
#include "ui/widgets/BaseItemData.h"

// A hero's portrait with quality, level and stars. It is used wherever heroes are shown. Templates may leave out parts,
// and some lists add their own.
class HeroItemBaseInfoShow : public BaseItemData {
public:
    using Action = Delegate<void(Ref<HeroData> hero)>;

    // `item`: a Ref<HeroData>; any other value shows an empty portrait.
    void ChangeData(int index, const Value& item) override;
    void OnClick() override;
    // Shows a hero who may belong to another player, such as one in a report.
    void InitHeroData(const Msg::Hero& hero, Action action = {});
    void InitHeroData(int heroId, int qualityLevel, int star, int heroLevel, Action action = {});
    void SetQuality(int type);  // chooses the frame around the portrait; type 1 is the frame for battles
    const Ref<HeroData>& GetHeroData() const { return mHeroData; }

    void Hide() { Owner().SetActive(false); }
    void HideStars();
    void HideQulitys();
    void HideNameObj();

protected:
    Ref<HeroData> mHeroData;
    Handle<Image> heroIcon;
    Handle<Text> level;
    std::vector<Handle<Image>> startObjs;     // the hero's stars
    std::vector<Handle<Image>> QulityImages;  // marks for the steps within the quality

private:
    BOUND(HeroItemBaseInfoShow)
    void ShowPicture();

    Handle<Image> qualityIcon, rarityGround;
    // Parents of the marks for quality steps and for stars; only visible if IsHaveHero is set for the hero.
    Handle<SceneObject> QualitysObj, StarsObj;
    std::vector<Handle<SceneObject>> RareTipShows;  // marks for the rarity; see ShowRarityMarks
    Handle<SceneObject> HeroFlow;                   // effect around a legendary hero
    Handle<Text> NameText;
    Action mAction;
};

// A hero's portrait with the icon of the duty.
class HeroItemInfoShowWithDuty : public HeroItemBaseInfoShow {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroItemInfoShowWithDuty)
    Handle<Image> DutyImage;
};
