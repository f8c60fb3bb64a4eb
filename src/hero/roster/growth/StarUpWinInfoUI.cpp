/*
 * Fills the window for a new star with the hero's attributes, his star level before and after, his
 * skill icons and his row of stars. InitUIData and OnExit both set what the stage shows behind the
 * hero, and both skip this if there is no stage.
 */
#include "hero/roster/growth/StarUpWinInfoUI.h"

#include "core/AudioManager.h"
#include "hero/roster/HeroAttributesShowCtrl.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/skills/HeroSkillText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

BIND(StarUpWinInfoUI, heroName, StartObjs, Skills, AttributesShow, oldLevel, newLevel, Share)

void StarUpWinInfoUI::Share() { UIManager::ShowNoticeByLangueKey("UI.NoOpen"); }

void StarUpWinInfoUI::InitUIData(const Values& parameters) {
    const auto hero = parameters[0].As<Ref<HeroData>>();
    heroName->SetText(hero->GetHeroNameWithQuality());
    AttributesShow->InitUIData(parameters);
    oldLevel->SetText(Word("UI.Level", {parameters[1].As<Ref<HeroData>>()->star}));
    newLevel->SetText(Word("UI.Level", {hero->star}));
    const auto& skills = hero->gdsHero->GetHeroSkillGroup();
    ShowFirst(Skills, static_cast<int>(skills.size()));
    // Stops at the shorter of the two lists, since the hero may have more skills than the window
    // has icons.
    for (int slot = 0; slot < std::ssize(skills) && slot < std::ssize(Skills); ++slot)
        Skills[slot]->SetSprite(HeroSkillText::InSlot(slot, skills[slot]).icon);
    AudioManager::PlaySfx("Karnvelde_HeroReward");
    if (const auto stage = UIManager::GetDisplayModel()) {
        stage->ShowBehind("Stars");
        stage->PlayAnimation();  // the hero on the stage cheers
    }
    ShowFirst(StartObjs, hero->star);
    // Without a star there is nothing to animate, and the index below would be -1. With 3 stars,
    // the new one is at index 2.
    if (hero->star < 1) return;
    // The new star appears at three times its size and shrinks into its place in the row.
    SceneObject& star = StartObjs.at(hero->star - 1)->Owner();
    // The size is set here because the tween waits 0.3 seconds before it starts to shrink the
    // star.
    star.SetLocalScale(Vector3(3));
    Tweener::Scale(&star, 1, 0.5f).SetDelay(0.3f).SetEase(Ease::OutBounce);
}

void StarUpWinInfoUI::OnExit() {
    if (const auto stage = UIManager::GetDisplayModel()) stage->ShowBehind("");
    BaseUI::OnExit();
}
