/*
 * Draws a hero's portrait from a record, or an empty one if the value holds none. ChangeData
 * stores the record and fills the parts that the template has. Both InitHeroData overloads build a
 * record from plain values and take the same path, so derived portraits add their parts there too.
 */
#include "hero/roster/HeroItemBaseInfoShow.h"

#include "content/AssetManager.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(HeroItemBaseInfoShow, heroIcon, qualityIcon, rarityGround, NameText, level, startObjs, QulityImages, QualitysObj,
     StarsObj, RareTipShows, HeroFlow)
BIND(HeroItemInfoShowWithDuty, DutyImage)

static constexpr int kLegendary = 5;  // rarity of the heroes with an effect around them

void HeroItemBaseInfoShow::ChangeData(int, const Value& item) {
    Owner().SetActive(true);
    mHeroData = item.Maybe<Ref<HeroData>>();
    const HeroData* hero = mHeroData.Get();
    // If the name stands on the background of the rarity, it doesn't get the colour of the quality, which would be
    // unreadable there.
    if (NameText) NameText->SetText(!hero ? "" : rarityGround ? hero->GetHeroName() : hero->GetHeroNameWithQuality());
    if (level) level->SetText(hero && hero->level > 0 ? LocalizationMgr::GetTextForKey("UI.Level", {hero->level}) : "");
    ShowPicture();
    ShowFirst(startObjs, hero ? hero->star : 0);
    ShowQualitySteps(QulityImages, hero);
    for (const auto& marks : {QualitysObj, StarsObj})
        if (marks) marks->SetActive(hero && hero->IsHaveHero);
}

void HeroItemBaseInfoShow::ShowPicture() {
    const HeroData* hero = mHeroData.Get();
    heroIcon->SetSprite(hero ? hero->GetIcon() : HeroModel::GetIcon("UI_bg_NoHero"));
    // Heroes who haven't joined yet keep most of their colours, so that the player wants them.
    const bool isWanted = hero && hero->level < 1;
    // Clearing the material matters when a portrait is reused: otherwise a hero who has joined
    // would keep the look of the wanted one shown before.
    heroIcon->SetMaterial(isWanted ? AssetManager::Instance()->LoadMaterial("WantedHero", AssetManager::Material_Path)
                                   : nullptr);
    if (qualityIcon) {
        qualityIcon->Owner().SetActive(hero);
        // Returns to the default frame on each refresh, so a frame chosen with SetQuality has to
        // be set again after ChangeData. SetQuality reads mHeroData and therefore needs a hero.
        if (hero) SetQuality(-1);
    }
    if (!hero) return;
    if (rarityGround) rarityGround->SetSprite(HeroModel::GetRareGround(hero->GetRarity()));
    ShowRarityMarks(RareTipShows, *hero);
    if (HeroFlow) HeroFlow->SetActive(hero->GetRarity() == kLegendary);
}

void HeroItemBaseInfoShow::InitHeroData(const Msg::Hero& hero, Action action) {
    mAction = std::move(action);
    // Copies the message into a record of its own, which stays outside HeroModel and doesn't
    // depend on the caller's object.
    ChangeData(mIndex, MakeRef<HeroData>(MakeRef<Msg::Hero>(hero)));
}

void HeroItemBaseInfoShow::InitHeroData(int heroId, int qualityLevel, int star, int heroLevel, Action action) {
    InitHeroData({.heroId = heroId, .level = heroLevel, .star = star, .qualityLevel = qualityLevel}, std::move(action));
}

void HeroItemBaseInfoShow::SetQuality(int type) { qualityIcon->SetSprite(mHeroData->GetHeroQulityIcon(type)); }

void HeroItemBaseInfoShow::OnClick() {
    BaseItemData::OnClick();
    // An empty portrait passes an empty Ref, so actions have to expect one.
    mAction(mHeroData);
}

// ChangeData draws the stars and the quality steps again, so HideStars and HideQulitys must follow
// it. HideNameObj lasts, because ChangeData sets just the text.
void HeroItemBaseInfoShow::HideStars() { ShowFirst(startObjs, 0); }
void HeroItemBaseInfoShow::HideQulitys() { ShowFirst(QulityImages, 0); }

void HeroItemBaseInfoShow::HideNameObj() {
    if (NameText) NameText->Owner().SetActive(false);
}

void HeroItemInfoShowWithDuty::ChangeData(int index, const Value& item) {
    // Runs first, because it stores the new mHeroData that the icon below depends on.
    HeroItemBaseInfoShow::ChangeData(index, item);
    DutyImage->Owner().SetActive(bool(mHeroData));
    if (mHeroData) DutyImage->SetSprite(mHeroData->GetDutyIcon());
}
