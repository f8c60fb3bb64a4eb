#include "hero/roster/HeroInfoController.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "engine/content/Template.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "ui/widgets/AttributeTipsMask.h"
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

BIND(HeroInfoController, InfoUis, TabObj, TabBar, RedTipShows, heroName, HeroRare, GrowthText, TroopTypeText,
     GrowthImage, TroopTypeImage, GrowthTips, TroopTypeTips, StartObjs, QulityImages, ClickLeftBtn, ClickRightBtn,
     ShowPage)
TEMPLATES(HeroInfoController, "HeroInfo")

void HeroInfoController::Welcome(int heroId) {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    if (!Cast<HeroInfoController>(UIManager::GetCurrentUI())) UIManager::OpenMenuUI(UIName::UI_HeroInfo, {hero});
    UIManager::ShowNotice(hero->GetNewHeroRareTips());
    AudioManager::PlaySfx("Karnvelde_HeroReward");
    if (const auto viewer = UIManager::GetDisplayModel())
        viewer->PlayEffectOnModel(
            AssetManager::Instance()->LoadPrefab("ef_Mod_Advanced", AssetManager::Art_ModelEffect_Path));
}

void HeroInfoController::InitUIData(const Values& parameters) {
    UIManager::GetModelObject();  // makes the viewer when the scene has none
    Model<HeroModel>()->RegisterDataNotify({this, &HeroInfoController::OnHeroesChanged});
    mHeroData = parameters[0].As<Ref<HeroData>>();
    RefreshUI();
}

// He may have grown in a window that has been over this one; the page shows how.
void HeroInfoController::OnResume() {
    BaseUI::OnResume();
    ShowCurrentPage();
}

void HeroInfoController::OnHeroesChanged() {
    const bool hadJoined = mHeroData->IsHaveHero;
    mHeroData = Model<HeroModel>()->GetHeroDataForId(mHeroData->heroId);
    hadJoined == mHeroData->IsHaveHero ? ShowHeader() : RefreshUI();
}

void HeroInfoController::OnDestroy() {
    if (const auto heroes = Model<HeroModel>())
        heroes->UnRegisterDataNotify({this, &HeroInfoController::OnHeroesChanged});
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    BaseUI::OnDestroy();
}

void HeroInfoController::ShowBeside(int offset) {
    mHeroData = Model<HeroModel>()->GetHeroBeside(mHeroData->heroId, offset);
    RefreshUI();
}

void HeroInfoController::RefreshUI() {
    OvrenEventManager::SendMessage(EventName::Display_Model, mHeroData->gdsHero);
    ShowTabs();
    ShowHeader();
    ShowCurrentPage();
}

void HeroInfoController::ShowTabs() {
    TabBar->SetActive(mHeroData->IsHaveHero);
    const auto& combos = mHeroData->gdsHero->GetHeroCombo();
    const bool hasCombo = !combos.empty() && combos.front() != 0;
    TabObj.back()->Owner().SetActive(hasCombo);
    if (!hasCombo && TabObj.back()->IsOn()) TabObj.front()->SetOn(true);
}

void HeroInfoController::ShowHeader() {
    heroName->SetText(mHeroData->GetHeroNameWithQuality());
    HeroRare->SetText(mHeroData->GetHeroRareName());
    GrowthImage->SetSprite(mHeroData->GetDutyIcon());
    GrowthText->SetText(mHeroData->GetDutyName());
    GrowthTips->TipId = mHeroData->gdsHero->GetGrowthTypeTips();
    TroopTypeImage->SetSprite(mHeroData->GetTroopTypeIcon());
    TroopTypeText->SetText(mHeroData->GetTroopTypeName());
    TroopTypeTips->TipId = mHeroData->gdsHero->GetSoldiertypeTips();
    ShowFirst(StartObjs, mHeroData->star);
    ShowQualitySteps(QulityImages, mHeroData.Get());

    const auto heroes = Model<HeroModel>();
    const bool isTrainable = heroes->IsCanEquipment(*mHeroData) || heroes->CanUpHeroQualityById(mHeroData->heroId);
    const bool news[] = {isTrainable, heroes->IsCanUpStar(*mHeroData)};
    for (size_t tab = 0; tab < RedTipShows.size(); ++tab) RedTipShows[tab]->SetActive(news[tab]);
}

void HeroInfoController::ShowPage(bool isOn) {
    if (isOn && mHeroData) ShowCurrentPage();
}

void HeroInfoController::ShowCurrentPage() {
    size_t current = kNotHad;
    if (mHeroData->IsHaveHero)
        for (current = 0; current + 1 < TabObj.size() && !TabObj[current]->IsOn();) ++current;
    for (size_t page = 0; page < InfoUis.size(); ++page)
        if (page != current) InfoUis[page]->Hide();
    InfoUis[current]->InitUIData({mHeroData});
}
