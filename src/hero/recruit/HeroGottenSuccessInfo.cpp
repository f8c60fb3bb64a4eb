#include "hero/recruit/HeroGottenSuccessInfo.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Template.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroSkillText.h"
#include "hero/roster/HeroWidgets.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

BIND(HeroGottenSuccessInfo, RareName, heroName, heroDesc, GrowthText, TroopTypeText, HadHeroName, GrowthImage,
     TroopTypeImage, Skills, stars, heroPanel, clickMask, ClickSkillInfo)
TEMPLATES(HeroGottenSuccessInfo, "GetHeroShow")

namespace {
constexpr double kEntrance = 1.3, kSkyLightTime = 3;
constexpr const char* kSkyLights[] = {"White", "Green", "Blue", "Purple", "Oringe"};  // by rarity, from 1
}  // namespace

void HeroGottenSuccessInfo::InitUIData(const Values& parameters) {
    UIManager::GetModelObject();  // makes the viewer when the scene has none
    mHeroData = parameters[0].As<Ref<HeroData>>();
    const bool hadJoined = parameters.size() > 1 && parameters[1].As<Ref<GachaResultInfo>>()->isHadHero;

    RareName->SetText(mHeroData->GetNewHeroRareTips());
    heroName->SetText(mHeroData->GetHeroName());
    heroDesc->SetText(LocalizationMgr::GetTextForKey(mHeroData->gdsHero->GetDesc()));
    GrowthImage->SetSprite(mHeroData->GetDutyIcon());
    GrowthText->SetText(mHeroData->GetDutyName());
    TroopTypeImage->SetSprite(mHeroData->GetTroopTypeIcon());
    TroopTypeText->SetText(mHeroData->GetTroopTypeName());
    HadHeroName->SetText(hadJoined ? LocalizationMgr::GetTextForKey(
                                         "UI.HeroToFragment", {ServerConfigManager::Instance()->GetHeroToFragment()})
                                   : "");
    ShowFirst(stars, mHeroData->GetRarity());
    skillIds = HeroModel::SetUnownHeroShow(mHeroData->heroId)->skills;
    ShowFirst(Skills, static_cast<int>(skillIds.size()));
    for (size_t i = 0; i < std::min(Skills.size(), skillIds.size()); ++i)
        Skills[i]->SetSprite(HeroSkillText::Of(skillIds[i]).icon);

    heroPanel->SetActive(false);
    clickMask->SetActive(true);
    ShowHero();
    CallAfter(kEntrance, &HeroGottenSuccessInfo::PanelAnim);
}

void HeroGottenSuccessInfo::ShowHero() {
    OvrenEventManager::SendMessage(EventName::Display_Model, mHeroData->gdsHero);
    AudioManager::PlaySfx("Karnvelde_HeroReward");
    const auto viewer = UIManager::GetDisplayModel();
    const auto model = viewer ? viewer->GetModelObject() : nullptr;
    const int rarity = std::clamp<int>(mHeroData->GetRarity(), 1, std::size(kSkyLights));
    const auto light = AssetManager::Instance()->LoadPrefab(
        std::string("ef_Scene_waka_SkyLight_") + kSkyLights[rarity - 1], AssetManager::Art_NormalEffect_Path);
    if (model && light) light->Instantiate(model->Parent())->DestroyAfter(kSkyLightTime);
}

void HeroGottenSuccessInfo::PanelAnim() {
    heroPanel->SetActive(true);
    clickMask->SetActive(false);
}

void HeroGottenSuccessInfo::ClickSkillInfo(int index) {
    const Handle<UIRect> element = Skills.at(index)->Owner().Rect();
    UIManager::OpenMenuUI(UIName::UI_HeroSkill_tips, {skillIds.at(index), element});
}

void HeroGottenSuccessInfo::OnDestroy() {
    BaseUI::OnDestroy();
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    OvrenEventManager::SendMessage(EventName::RefreshOtherHeroForGacha);
}
