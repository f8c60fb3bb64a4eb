/*
 * Shows a hero with its icon, attributes, skills and stars, and lets the last star drop into its
 * place. The hero record in the parameters must already contain the new number of stars, because
 * the star to animate is derived from it.
 */
#include "hero/roster/StarUpWinInfoUI.h"

#include "core/AudioManager.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "hero/roster/HeroAttributesShowCtrl.h"
#include "hero/roster/HeroSkillText.h"
#include "hero/roster/HeroWidgets.h"

BIND(StarUpWinInfoUI, heroIcon, heroName, StartObjs, Skills, AttributesShow)
TEMPLATES(StarUpWinInfoUI, "HeroStarUp")

void StarUpWinInfoUI::InitUIData(const Values& parameters) {
    const auto hero = parameters[0].As<Ref<HeroData>>();
    heroIcon->SetSprite(hero->GetIcon());
    heroName->SetText(hero->GetHeroNameWithQuality());
    AttributesShow->InitUIData(parameters);
    for (size_t slot = 0; slot < Skills.size(); ++slot) {
        Skills[slot]->Owner().SetActive(slot < hero->skills.size());
        if (slot < hero->skills.size()) Skills[slot]->SetSprite(HeroSkillText::Of(hero->skills[slot]).icon);
    }
    AudioManager::PlaySfx("Karnvelde_HeroReward");
    ShowFirst(StartObjs, hero->star);
    // Without a star, the index below would be -1. With three stars, it is 2, the last one that
    // ShowFirst has just shown.
    if (hero->star < 1) return;
    // The new one drops into its place.
    SceneObject& star = StartObjs.at(hero->star - 1)->Owner();
    star.SetLocalScale(Vector3(3));
    Tweener::Scale(&star, 1, 0.5f).SetDelay(0.3f).SetEase(Ease::OutBounce);
}
