/*
 * Announces a new skill with its icon and texts, while the hero's model cheers on a stand.
 * InitUIData looks up the hero by id and takes the skill's row as it was passed in. The model is
 * shown through UIManager, so it is not part of this window and has to be removed separately in
 * OnExit.
 */
#include "hero/roster/skills/SkillUnlockFullTips.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/motion/Animator.h"
#include "gds/ModelShowParameter.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/skills/HeroSkillText.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(SkillUnlockFullTips, SkillImage, NameText, DescText)

void SkillUnlockFullTips::CloseUI() { UIManager::CloseAllUi(PrefabsUiInfo.uiType); }

void SkillUnlockFullTips::InitUIData(const Values& parameters) {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(parameters[0].As<int>());
    const auto skill = HeroSkillText::OfRow(parameters[1]);
    SkillImage->SetSprite(skill.icon);
    NameText->SetText(Word("UI.LevelAndName", {Word("UI.Level", {hero->star}), skill.name}));
    DescText->SetText(skill.description);
    ShowHero(hero->GetModel());
    AudioManager::PlaySfx("Karnvelde_HeroReward");
}

void SkillUnlockFullTips::ShowHero(int model) {
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(model);
    // Without a row for the model, the window still shows the skill, only without the hero.
    if (!look) return;
    UIManager::ShowWorldModel(look->GetModel(), AssetManager::Lanceguard_Model_Path, 2);
    UIManager::ResetModelCamera(0, 1.5f, -9.4f, 27);
    const auto shown = UIManager::GetWorldModelObject();
    // The animation and the stand both need the model object, so they are skipped if there is
    // none.
    if (!shown) return;
    shown->GetComponentInChildren<Animator>()->SetBool("win", true);
    AssetManager::Instance()->LoadPrefab("Stand", AssetManager::Platform_Model_Path)->Instantiate(shown);
}

void SkillUnlockFullTips::OnExit() {
    UIManager::DestroyWorldModel();
    BaseUI::OnExit();
}
