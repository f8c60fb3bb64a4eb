#include "alliance/services/AllianceTechResearch.h"

#include "alliance/services/AllianceTechUi.h"
#include "city/bag/BagModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "engine/input/TapJudge.h"
#include "gds/Effect.h"
#include "gds/LeagueTech.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OnButtonPressed.h"
#include "ui/widgets/SliderValueAddEffectLogic.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTechResearch, TechImage, NameText, DescText, EffectNameText, EffectText, TechCurrentLevelText, ExpText,
     ExpSlider, TechNewLevelText, MaxLevelText, NoBuildDesc, RewardImageExp, RewardImageExpPos, notFull, NoBuild,
     RewardText0, RewardText1, RewardTextExp, CostMoneyText, CostResourceText, MoneyTimesTxt, ResourceTimeText, CdText,
     CostResource, UseMoneybj, UseResource, DonateUseMoney, DonateUseResource, ShowTips)

namespace {

constexpr const char* kGain = "73B464";

int MostResourceDonations() { return ServerConfigManager::Instance()->GetAllianceTechnologyMax().at(1); }

}  // namespace

void AllianceTechResearch::InitUIData(const Values& parameters) {
    tech = parameters[0].As<AllianceModel::Tech>();
    Model<AllianceModel>()->RegisterDataNotify({this, &AllianceTechResearch::Refresh});
    Model<ResourceModel>()->RegisterDataNotify({this, &AllianceTechResearch::ShowResourceCost});
    TechImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(tech->GetIcon(), AssetManager::Atlas_Tech));
    NameText->SetText(Word(tech->GetLeagueTechName()));
    DescText->SetText(Word(tech->GetLeagueTechDes()));
    if (const auto effect = EffectManager::Instance()->GetDataByID(tech->GetEffectId()))
        EffectNameText->SetText(Word(effect->GetName()));
    else
        LogError("Effect has no row {}", tech->GetEffectId());
    Refresh();
    readPrice_ = GetPrice();
}

// Refreshes the window, because the player may have bought the missing resources.
void AllianceTechResearch::OnResume() {
    BaseUI::OnResume();
    Refresh();
    readPrice_ = GetPrice();
}

void AllianceTechResearch::Refresh() {
    const auto model = Model<AllianceModel>();
    const Msg::AllianceTech state = model->GetTechState(tech->GetID());
    const bool isFull = state.level >= tech->GetMaxLevel();
    CdText->SetText("");
    CancelCall(&AllianceTechResearch::ShowCd);
    CancelCall(&AllianceTechResearch::ShowDonateCd);
    ShowProgress(state);
    // If the technology has reached the next level, the price may have changed. So a held button is released, and quick
    // taps are ignored for a moment.
    if (std::exchange(shownLevel_, state.level) != state.level) {
        UseResource->Release();
        TapJudge::Current().NoteUsedUp();
    }
    TechCurrentLevelText->SetText(Word("UI.Level", {state.level}));
    NoBuild->SetActive(model->IsBuildingMissing(*tech));
    NoBuildDesc->SetText(
        Word(AllianceTechUi::GetNoKeyBytype(tech->GetTable() - 1), {AllianceTechUi::NameOfPreBuilding(*tech)}));
    MaxLevelText->SetText(isFull ? Word("UI.ReachedMaxLevel", {tech->GetMaxLevel()}) : "");
    notFull->SetActive(!isFull);
    ShowEffect(state.level);
    if (!isFull) ShowDonations(state.level);
}

void AllianceTechResearch::ShowProgress(const Msg::AllianceTech& state) {
    const bool isFull = state.level >= tech->GetMaxLevel();
    const int needed = tech->GetNeedResearchPoint().at(std::min(state.level, tech->GetMaxLevel() - 1));
    const float part = isFull ? 1 : static_cast<float>(state.exp) / static_cast<float>(std::max(needed, 1));
    const auto bar = ExpSlider->GetComponentInChildren<SliderValueAddEffectLogic>(/*inactiveToo=*/true);
    bar->SetSliderCompent(ExpSlider, isFull ? nullptr : ExpText);
    if (isFull) ExpText->SetText(Word("UI.TechMaxed"));
    const std::pair progress(part, needed);
    const auto before = std::exchange(shownProgress_, progress);
    if (!before) return bar->ShowValue(part, needed);
    if (before == progress) return;
    if (ExpSlider->GetValue() != part) bar->FlyToEffect(RewardImageExp, RewardImageExpPos);
    bar->AddSliderValue(part, needed);
}

// Shows the effect of this level, and of the next one.
void AllianceTechResearch::ShowEffect(int level) {
    const auto model = Model<AllianceModel>();
    const int best = std::min(level + 1, tech->GetMaxLevel());
    const std::string now = level > 0 && level < best ? model->GetTechEffect(tech, level) + "  →  " : "";
    EffectText->SetText(now + OvrenUtils::GetStringWithSpecialColor("+" + model->GetTechEffect(tech, best), kGain));
}

// Returns the gain of one donation. The highest level has no price, but other members may reach it while the player
// confirms the payment. So the level is limited to the one below.
AllianceTechResearch::Reward AllianceTechResearch::GetReward() const {
    const int level = std::min(Model<AllianceModel>()->GetTechState(tech->GetID()).level, tech->GetMaxLevel() - 1);
    const auto& ratio = ServerConfigManager::Instance()->GetAllianceTechnologyResourceRatio();
    const int shares = tech->GetResCost().at(level) / std::max(ratio.at(0), 1);
    return {.alliance = ratio[2] * shares, .self = ratio[1] * shares, .exp = ratio[3] * shares};
}

void AllianceTechResearch::ShowDonations(int level) {
    const Reward reward = GetReward();
    for (const auto& [text, amount] :
         {std::pair(RewardText0, reward.alliance), {RewardText1, reward.self}, {RewardTextExp, reward.exp}})
        text->SetText(OvrenUtils::GetStrForNumber(int64_t{amount}));

    CostResource->SetSprite(ResourceModel::GetResourceSprite(tech->GetResType()));
    ShowResourceCost();
    TechNewLevelText->SetText(Word("UI.Level", {level + 1}));
    CostMoneyText->SetText(std::to_string(tech->GetDiamondsCost()[level]));

    const Msg::AllianceTecInfo& info = Model<AllianceModel>()->GetAllianceTechInfo();
    const auto& most = ServerConfigManager::Instance()->GetAllianceTechnologyMax();
    MoneyTimesTxt->SetText(Word("UI.NumberOFTime", {info.DonateMoneyCount, most[0]}));
    ResourceTimeText->SetText(Word("UI.NumberOFTime", {info.DonateRssCount, most[1]}));
    UIManager::SetButtonInteractable(&UseResource->Owner(), info.DonateRssCount > 0);
    UIManager::SetButtonInteractable(UseMoneybj, IsCanUseMoney());
    if (!IsCanUseMoney()) CallEvery(1, &AllianceTechResearch::ShowDonateCd);
    if (info.time > OvrenUtils::GetCurrentSeverTime()) CallEvery(1, &AllianceTechResearch::ShowCd);
}

// Shows the cost of a donation of resources, in red if the player has less.
void AllianceTechResearch::ShowResourceCost() {
    const int level = Model<AllianceModel>()->GetTechState(tech->GetID()).level;
    if (level >= tech->GetMaxLevel()) return;
    const int64_t held = Model<ResourceModel>()->GetResourceForType(tech->GetResType());
    CostResourceText->SetText(BagModel::GetNeddItemTxt(tech->GetResCost()[level], held));
}

// Shows the time until another donation of resources is possible. When the time is over, only the number on the screen
// rises; the server sends the real one with its next push.
void AllianceTechResearch::ShowCd() {
    Msg::AllianceTecInfo& info = Model<AllianceModel>()->GetAllianceTechInfo();
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    CdText->SetText(
        Word("UI.LeagueTechDonateNumber", {OvrenUtils::GetHoursString(static_cast<int>(info.time - now), true)}));
    if (info.time > now) return;
    const int shown = std::min(info.DonateRssCount + 1, MostResourceDonations());
    if (shown < MostResourceDonations()) {
        info.time = now + ServerConfigManager::Instance()->GetAllianceTechnologyRecoveryTime();
    } else {
        CancelCall(&AllianceTechResearch::ShowCd);
        CdText->SetText("");
    }
    ResourceTimeText->SetText(OvrenUtils::OutOf(shown, MostResourceDonations()));
    UIManager::SetButtonInteractable(&UseResource->Owner(), true);
}

bool AllianceTechResearch::IsCanUseMoney() { return Model<AllianceModel>()->GetDonateCd() < 1; }

void AllianceTechResearch::ShowDonateCd() {
    if (!IsCanUseMoney()) return;
    UIManager::SetButtonInteractable(UseMoneybj, true);
    CancelCall(&AllianceTechResearch::ShowDonateCd);
}

// ---- Donating ----

void AllianceTechResearch::Donate(AllianceModel::Donation kind) {
    const auto levelOf = [](const AllianceModel::Tech& given) {
        return Model<AllianceModel>()->GetTechState(given->GetID()).level;
    };
    const auto thank = [levelOf, given = tech, reward = GetReward(), before = levelOf(tech)] {
        const auto effect = EffectManager::Instance()->GetDataByID(given->GetEffectId());
        if (levelOf(given) == before || !effect)
            return UIManager::ShowNoticeByLangueKey("UI.DonationSuccess", {reward.self, reward.alliance});
        const std::string gain = Model<AllianceModel>()->GetTechEffect(given, levelOf(given));
        UIManager::ShowNoticeByLangueKey("UI.DonationRaisesLevel", {levelOf(given), Word(effect->GetName()), gain});
    };
    // If the server refuses a donation, it would refuse the next ones, too, so a held button is released.
    AllianceModel::DonateAllianceTech(kind, tech, thank, {this, [this] { UseResource->Release(); }});
}

void AllianceTechResearch::DonateUseMoney() {
    const auto model = Model<AllianceModel>();
    if (const int64_t wait = model->GetDonateCd(); wait > 0)
        return UIManager::ShowNoticeByLangueKey("Tips.DonateLimit", {wait});
    Purchase{.price = {this, &AllianceTechResearch::GetPrice},
             .buy = {this, [this] { Donate(AllianceModel::Donation::Money); }}}
        .Offer(readPrice_);
}

int AllianceTechResearch::GetPrice() const {
    const int level = Model<AllianceModel>()->GetTechState(tech->GetID()).level;
    return level < tech->GetMaxLevel() ? tech->GetDiamondsCost()[level] : -1;
}

// Donates resources once. While the player holds the button, this is called again and again, until the player can't
// donate any more.
void AllianceTechResearch::DonateUseResource() {
    const auto model = Model<AllianceModel>();
    const int cost = tech->GetResCost()[model->GetTechState(tech->GetID()).level];
    const bool isEnough = Model<ResourceModel>()->IsEnoughResource(tech->GetResType(), cost);
    if (!isEnough || model->GetAllianceTechInfo().DonateRssCount <= 1) UseResource->Release();
    if (!isEnough)
        return OvrenUtils::OpenQuickBuyResourceUi(cost, tech->GetResType(), {.Desc = Word("Tips.ResourseNotFull")});
    Donate(AllianceModel::Donation::Resources);
    TapJudge::Current().AllowRepeat();
}

void AllianceTechResearch::ShowTips() { UIManager::OpenPopupByName(UIName::UI_TechDetail_win, {tech}); }
