#pragma once
#include "hero/roster/HeroData.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A hero's picture with his quality, level and stars, wherever heroes are shown. Its template may leave parts out, and
// the cells of some lists add their own.
class HeroItemBaseInfoShow : public BaseItemData {
public:
    using Action = Delegate<void(Ref<HeroData> hero)>;

    void ChangeData(int index, const Value& item) override;  // a Ref<HeroData>; anything else leaves it empty
    void OnClick() override;
    // For heroes who are not the player's own, such as those in a report.
    void InitHeroData(const Msg::Hero& hero, Action action = {});
    void InitHeroData(int heroId, int qualityLevel, int star, int heroLevel, Action action = {});
    void SetQuality(int type);  // the frame; 1: as battles show it
    const Ref<HeroData>& GetHeroData() const { return mHeroData; }

    void Hide() { Owner().SetActive(false); }
    void HideStars();
    void HideQulitys();
    void HideNameObj();

protected:
    Ref<HeroData> mHeroData;
    Handle<Image> heroIcon;
    Handle<Text> level;
    std::vector<Handle<Image>> startObjs;     // stars
    std::vector<Handle<Image>> QulityImages;  // steps within his quality

private:
    BOUND(HeroItemBaseInfoShow)
    void ShowPicture();

    Handle<Image> qualityIcon, rarityGround;
    Handle<SceneObject> QualitysObj, StarsObj;      // hold those marks; only for one who has joined
    std::vector<Handle<SceneObject>> RareTipShows;  // see ShowRarityMarks
    Handle<SceneObject> HeroFlow;                   // around a legendary one
    Handle<Text> NameText;
    Action mAction;
};

// The same with the sign of his duty.
class HeroItemInfoShowWithDuty : public HeroItemBaseInfoShow {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroItemInfoShowWithDuty)
    Handle<Image> DutyImage;
};
