#include "hero/roster/growth/HeroUpQualityUi.h"

#include "content/AssetManager.h"
#include "gds/HeroColour.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroAttributesShowCtrl.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/gear/HeroEquipSlotItem.h"
#include "hero/roster/growth/UpLevelEffectData.h"
#include "hero/roster/skills/HeroSkillText.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(HeroUpQualityUi, EquipSlots, HeroImage, NameText, DescText, LimitLevelText, SkillName, EquipImage, SkillObj,
     AttributesShow, UpButton, Upobj, UpQuality)

void HeroUpQualityUi::InitUIData(const Values& parameters) {
    mHeroData = parameters[0].As<Ref<HeroData>>();
    Model<HeroModel>()->RegisterDataNotify({this, &HeroUpQualityUi::OnHeroesChanged});
    ShowHero();
}

// Refreshes the window if its hero has changed: a piece may be put on after the window of that piece has closed. After
// a promotion, the window keeps the pieces that were used up, because OnDone needs their pictures.
void HeroUpQualityUi::OnHeroesChanged() {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(mHeroData->heroId);
    if (!hero || hero == mHeroData || hero->qulityLevel != mHeroData->qulityLevel) return;
    mHeroData = hero;
    ShowHero();
}

// Refreshes the window, because the hero may have put on a piece in a window above it.
void HeroUpQualityUi::OnResume() {
    BaseUI::OnResume();
    mHeroData = Model<HeroModel>()->GetOwnHeroDataForId(mHeroData->heroId);
    ShowHero();
}

bool HeroUpQualityUi::CanGrow(const HeroData& hero) const {
    return hero.qulityLevel < ServerConfigManager::Instance()->GetHeroColourMax();
}

void HeroUpQualityUi::ShowHero() {
    HeroImage->SetSprite(
        AssetManager::Instance()->LoadSprite(mHeroData->gdsHero->GetIcon(), AssetManager::UISprite_Path_BustPath));
    NameText->SetText(mHeroData->GetHeroNameWithQuality());
    const bool canGrow = CanGrow(*mHeroData);
    UpButton->Owner().SetActive(canGrow);
    Upobj->SetActive(canGrow);
    if (!canGrow) return;
    const auto next = mHeroData->With([this](Msg::Hero& hero) {
        hero.qualityLevel = mHeroData->qulityLevel + 1;
        hero.equipments.clear();
    });
    DescText->SetText(
        Word("UI.AdvancedHint", {HeroModel::GetHeroQualityNameWithLevel(next->heroId, next->qulityLevel)}));
    LimitLevelText->SetText(LocalizationMgr::GetTextForKey("UI.UpperLimitUpgrade", {next->GetMaxLevel()}));
    for (int slot = 0; const auto& item : EquipSlots) {
        item->Init(mHeroData, slot++);
        item->SetSureCanUpStae();
    }
    AttributesShow->InitUIData({next, mHeroData});

    const auto unlocked = HeroModel::GetUnlockSkillId(mHeroData->heroId, next->qulityLevel);
    SkillObj->SetActive(unlocked.id > 0);
    skillObj = HeroSkillText::FindRow(unlocked.slot, unlocked.id);
    if (unlocked.id > 0) {
        AttributesShow->Hide();
        const auto skill = HeroSkillText::OfRow(skillObj);
        EquipImage->SetSprite(skill.icon);
        SkillName->SetText(skill.name);
    }
    UIManager::SetButtonInteractable(UpButton, Model<HeroModel>()->CanUpHeroQualityById(mHeroData->heroId));
}

void HeroUpQualityUi::UpQuality() {
    const auto heroes = Model<HeroModel>();
    if (!heroes->CanUpHeroQualityById(mHeroData->heroId))
        return UIManager::ShowNoticeByLangueKey("UI.InsufficientMaterial");
    heroes->UpgradeHeroQuality(mHeroData->heroId,
                               {this, [this, hero = mHeroData->heroId, skill = skillObj] { OnDone(hero, skill); }});
}

// Closes the window. The hero's page then shows the growth of the hero `heroId`, because the player may have switched
// this window to another hero meanwhile.
void HeroUpQualityUi::OnDone(int heroId, const Value& unlockedSkill) {
    const auto growth = MakeRef(UpLevelEffectData{.EffectType = ShowEffectType::UpQuality, .HeroId = heroId});
    for (const auto& slot : EquipSlots)
        if (slot->GetSureState()) growth->Icons.push_back(LiftPicture(slot->GetIcon()));
    Model<HeroModel>()->UpLevelEffectDatas = growth;
    CloseImmediate(false);
    if (!unlockedSkill.IsNothing())
        UIManager::OpenPopupByName(UIName::UI_SkillUnlock_fulltips, {growth->HeroId, unlockedSkill});
}
