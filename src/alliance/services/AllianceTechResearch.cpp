#include "alliance/services/AllianceTechResearch.h"

#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/Effect.h"
#include "gds/LeagueTech.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/SliderValueAddEffectLogic.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTechResearch, TechImage, NameText, DescText, EffectNameText, EffectText, TechCurrentLevelText, ExpText,
     ExpSlider, fullLevel, notFull, NoBuild, RewardText0, RewardText1, RewardTextExp, CostMoneyText, CostResourceText,
     MoneyTimesTxt, ResourceTimeText, CdText, CostResource, UseMoneybj, DonateUseMoney, DonateUseResource, ShowTips)
TEMPLATES(AllianceTechResearch, "AllianceTechResearch_win")

namespace {

constexpr const char *kGain = "73B464", *kTooLittle = "E0604F";

}  // namespace

void AllianceTechResearch::InitUIData(const Values& parameters) {
    tech = parameters[0].As<AllianceModel::Tech>();
    Model<AllianceModel>()->RegisterDataNotify({this, &AllianceTechResearch::Refresh});
    TechImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(tech->GetIcon(), AssetManager::Atlas_Tech));
    NameText->SetText(Word(tech->GetLeagueTechName()));
    DescText->SetText(Word(tech->GetLeagueTechDes()));
    if (const auto effect = EffectManager::Instance()->GetDataByID(tech->GetEffectId()))
        EffectNameText->SetText(Word(effect->GetName()));
    Refresh();
    CallEvery(1, &AllianceTechResearch::ShowCd);
}

void AllianceTechResearch::OnDestroy() {
    if (const auto model = Model<AllianceModel>()) model->UnRegisterDataNotify({this, &AllianceTechResearch::Refresh});
    BaseUI::OnDestroy();
}

void AllianceTechResearch::Refresh() {
    const Msg::AllianceTech state = Model<AllianceModel>()->GetTechState(tech->GetID());
    const bool isFull = state.level >= tech->GetMaxLevel();
    const int needed = isFull ? 1 : tech->GetNeedResearchPoint()[state.level];
    ExpText->SetText(isFull ? Word("UI.TechMaxed") : fmt::format("{}/{}", state.exp, needed));
    const auto bar = ExpSlider->GetComponent<SliderValueAddEffectLogic>();
    bar->SetSliderCompent(ExpSlider, nullptr);
    bar->AddSliderValue(isFull ? 1 : static_cast<float>(state.exp) / static_cast<float>(needed), needed);
    TechCurrentLevelText->SetText(Word("UI.Level", {state.level}));
    NoBuild->SetActive(Model<AllianceModel>()->IsBuildingMissing(*tech));
    fullLevel->SetActive(isFull);
    notFull->SetActive(!isFull);
    ShowEffect(state.level);
    if (!isFull) ShowDonations(state.level);
}

// What it gives now, and after the next level.
void AllianceTechResearch::ShowEffect(int level) {
    const auto model = Model<AllianceModel>();
    std::string text = level > 0 ? "+" + model->GetTechEffect(tech, level) : "";
    if (level < tech->GetMaxLevel())
        text += (level > 0 ? "  →  " : "") +
                OvrenUtils::GetStringWithSpecialColor("+" + model->GetTechEffect(tech, level + 1), kGain);
    EffectText->SetText(text);
}

AllianceTechResearch::Reward AllianceTechResearch::GetReward() const {
    const int level = Model<AllianceModel>()->GetTechState(tech->GetID()).level;
    const auto& ratio = ServerConfigManager::Instance()->GetAllianceTechnologyResourceRatio();
    const int shares = tech->GetResCost()[level] / ratio[0];
    return {.alliance = ratio[2] * shares, .self = ratio[1] * shares, .exp = ratio[3] * shares};
}

void AllianceTechResearch::ShowDonations(int level) {
    const Reward reward = GetReward();
    for (const auto& [text, amount] :
         {std::pair(RewardText0, reward.alliance), {RewardText1, reward.self}, {RewardTextExp, reward.exp}})
        text->SetText("+" + OvrenUtils::GetStrForNumber(int64_t{amount}));

    const auto resources = Model<ResourceModel>();
    const int cost = tech->GetResCost()[level];
    const std::string price = OvrenUtils::GetSymbolForNumber(int64_t{cost});
    CostResource->SetSprite(ResourceModel::GetResourceSprite(tech->GetResType()));
    CostResourceText->SetText(resources->IsEnoughResource(tech->GetResType(), cost)
                                  ? price
                                  : OvrenUtils::GetStringWithSpecialColor(price, kTooLittle));
    CostMoneyText->SetText(std::to_string(tech->GetDiamondsCost()[level]));

    const Msg::AllianceTecInfo& info = Model<AllianceModel>()->GetAllianceTechInfo();
    const auto& most = ServerConfigManager::Instance()->GetAllianceTechnologyMax();
    MoneyTimesTxt->SetText(Word("UI.NumberOFTime", {info.DonateMoneyCount, most[0]}));
    ResourceTimeText->SetText(Word("UI.NumberOFTime", {info.DonateRssCount, most[1]}));
    ShowCd();
}

void AllianceTechResearch::ShowCd() {
    const auto model = Model<AllianceModel>();
    const int64_t left = model->GetAllianceTechInfo().time - OvrenUtils::GetCurrentSeverTime();
    CdText->SetText(left > 0 ? Word("UI.LeagueTechDonateNumber", {OvrenUtils::GetHoursString(static_cast<int>(left))})
                             : "");
    UIManager::SetButtonInteractable(UseMoneybj, model->GetDonateCd() < 1);
}

// ---- Giving ----

void AllianceTechResearch::Donate(AllianceModel::Donation kind) {
    const Reward reward = GetReward();
    AllianceModel::DonateAllianceTech(kind, tech, [reward] {
        UIManager::ShowNoticeByLangueKey("UI.DonationSuccess", {reward.self, reward.alliance});
    });
}

void AllianceTechResearch::DonateUseMoney() {
    const auto model = Model<AllianceModel>();
    if (const int64_t wait = model->GetDonateCd(); wait > 0)
        return UIManager::ShowNoticeByLangueKey("Tips.DonateLimit", {wait});
    const int level = model->GetTechState(tech->GetID()).level;
    OvrenUtils::OpenPurchaseUi(tech->GetDiamondsCost()[level],
                               {this, [this] { Donate(AllianceModel::Donation::Money); }});
}

void AllianceTechResearch::DonateUseResource() {
    const int cost = tech->GetResCost()[Model<AllianceModel>()->GetTechState(tech->GetID()).level];
    if (Model<ResourceModel>()->IsEnoughResource(tech->GetResType(), cost))
        return Donate(AllianceModel::Donation::Resources);
    OvrenUtils::OpenQuickBuyResourceUi(cost, tech->GetResType(), {.Desc = Word("Tips.ResourseNotFull")});
}

void AllianceTechResearch::ShowTips() { UIManager::OpenPopupByName("TechDetail_win", {tech}); }
