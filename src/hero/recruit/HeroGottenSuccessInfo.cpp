/*
 * Fills the window that presents a hero and times the appearance of its parts. InitUIData()
 * resolves the hero from its parameters, writes the texts and pictures, hides the panels behind
 * the click mask, and stages the model. PanelAnim() later swaps the mask for the panels, either on
 * the event HeroGotAnim or at once if there is no model. Whether the player already had the hero
 * changes the description, the headline and the extra panel, and it also decides how CheckGuide()
 * goes on.
 */
#include "hero/recruit/HeroGottenSuccessInfo.h"

#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "events/tutorial/GuideManager.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/skills/HeroSkillIcons.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(HeroGottenSuccessInfo, RareName, heroName, heroDesc, GrowthText, TroopTypeText, HadHeroName, BagImage, GrowthImage,
     TroopTypeImage, RareTipShows, RareTipsEff, Skills, headline, heroPanel, desPanel, clickMask)

static constexpr double kPoseInterval = 10, kGuideDelay = 2;

void HeroGottenSuccessInfo::InitUIData(const Values& parameters) {
    // Registered before the model is staged further down, so that even an early HeroGotAnim finds
    // its handler.
    AddEventHandler(EventName::HeroGotAnim, &HeroGottenSuccessInfo::PanelAnim);
    // For a plain id, the data is built from a message in which only heroId is set.
    mHeroData = parameters[0].Is<int>() ? MakeRef<HeroData>(MakeRef(Msg::Hero{.heroId = parameters[0].As<int>()}))
                                        : parameters[0].As<Ref<HeroData>>();
    Model<HeroModel>()->InitSelectHeroData(mHeroData);
    const auto called = parameters.size() > 1 ? parameters[1].As<Ref<GachaResultInfo>>() : nullptr;
    const bool hadJoined = called && called->isHadHero;
    const bool isTitan = mHeroData->heroId == TitanModel::TITANID;
    // The titan's model comes with a fanfare of its own.
    if (!isTitan) AudioManager::PlaySfx(called ? called->Fanfare() : "hero_appears");
    // This also runs for a hero who comes without a result, because hadJoined is false when
    // `called` is null.
    if (!hadJoined) ChapterChooseHero::Invite(mHeroData->heroId, /*isNew=*/true);

    ShowRarity();
    heroName->SetText(mHeroData->GetHeroNameWithQuality());
    // The greeting's key is the hero's name key plus ".Hello".
    heroDesc->SetText(Word(hadJoined ? mHeroData->gdsHero->GetDesc() : mHeroData->gdsHero->GetHeroName() + ".Hello"));
    GrowthImage->SetSprite(mHeroData->GetDutyIcon());
    GrowthText->SetText(mHeroData->GetDutyName());
    TroopTypeImage->SetSprite(mHeroData->GetTroopTypeIcon());
    TroopTypeText->SetText(mHeroData->GetTroopTypeName());
    TroopTypeImage->Owner().SetActive(!TroopTypeText->GetText().empty());  // the titan leads no troops
    // PanelAnim() reads this text as a flag: desPanel appears only if it isn't empty.
    HadHeroName->SetText(hadJoined ? Word("UI.HeroToFragment", {ServerConfigManager::Instance()->GetHeroToFragment()})
                                   : "");
    // Has to follow ShowRarity(), which may write the headline too.
    if (hadJoined) headline->SetText(Word("UI.MoreShards"));
    Skills->Show(*mHeroData);

    heroPanel->SetActive(false);
    desPanel->SetActive(false);
    clickMask->SetActive(true);
    isNewlyCalled_ = called && !hadJoined;
    CallAfter(kGuideDelay, &HeroGottenSuccessInfo::CheckGuide);
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    staged_.Show(mHeroData->gdsHero);
    CallEvery(kPoseInterval, &HeroGottenSuccessInfo::SendModelAnim, kPoseInterval);
    OvrenEventManager::SendMessage(EventName::ModelPosRefresh);
    // Usually the texts appear after the hero's model has jumped down. Without a model, they appear at once.
    if (!UIManager::GetModelObject()) PanelAnim();
}

void HeroGottenSuccessInfo::CheckGuide() {
    // The order of the conditions matters: CheckFirstNormalFreeGacha() starts a guide of its own
    // when it returns true, so it is asked only about a newly recruited hero. In that case the
    // running guide isn't continued as well.
    if (!isNewlyCalled_ || !HeroModel::CheckFirstNormalFreeGacha(mHeroData->heroId))
        UIManager::GetGuideManager()->ContinueGuide();
}

void HeroGottenSuccessInfo::ShowRarity() {
    const bool isTitan = mHeroData->heroId == TitanModel::TITANID;
    RareName->SetText(isTitan ? Word("Titan.Kind") : mHeroData->GetNewHeroRareTips());
    if (isTitan) headline->SetText(Word("Titan.Awake"));
    BagImage->SetSprite(HeroModel::GetRareGround(mHeroData->GetRarity()));
    ShowRarityMarks(RareTipShows, *mHeroData);
    ShowRarityMarks(RareTipsEff, *mHeroData);
    const auto mask = GetComponent<UIMaskManager>();
    // Starts at 1, so the first object of RareTipShows gets no click area.
    for (size_t i = 1; i < RareTipShows.size(); ++i) mask->AddClickArea(RareTipShows[i]->Rect());
}

void HeroGottenSuccessInfo::SendModelAnim() { OvrenEventManager::SendMessage(EventName::ModelAnim); }

void HeroGottenSuccessInfo::PanelAnim() {
    heroPanel->SetActive(true);
    desPanel->SetActive(!HadHeroName->GetText().empty());
    clickMask->SetActive(false);
}

void HeroGottenSuccessInfo::OnDestroy() {
    BaseUI::OnDestroy();
    // If the window for recruiting is open, it removes the model itself.
    if (UIManager::Instance() && !UIManager::IsHasBaseUi(UIName::UI_Gacha)) staged_.Remove();
    // Both events are sent even if the model stays for the recruiting window.
    OvrenEventManager::SendMessage(EventName::ModelPosReset);
    OvrenEventManager::SendMessage(EventName::RefreshOtherHeroForGacha);
}
