#include "city/tech/TechUpgradeDetailUi.h"

#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/JobModel.h"
#include "city/scene/BlockButtonId.h"
#include "city/scene/BlockButtonModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/TechRecommendInfo.h"
#include "city/tech/TreeCells.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(TechConditionCellInfo)
BIND(TechUpgradeDetailUi, CurrentInfos, TechCurrentLevelText, TechNewLevelText, MaxLevelText, EffectNameText,
     EffectText, PowerText, FullLevelObj, NotFullLevelObj, conditionScrollView, ConditionObj, TechBuildInfoRecommend,
     TechLevelRecommendInfos, TimeText, CanResearchObj, startFinishBtn, UpgrdeButtonTime, FinishNowTxt, UpgradeNowTxt,
     MoneyIcon, freeFaces, ResearchingObj, CdText, SpeedUpText, TimeSlider, Upgrade, UpgradeImmediate, SpeddUp,
     CancleResearch, ShowTips, SelectTechType, GoResearch)

namespace {

std::string AsGain(const std::string& text) { return OvrenUtils::GetStringWithSpecialColor(text, Color(0, 1, 0, 1)); }

// Returns the value at a level and the gain of the next level.
std::string Growth(const std::vector<int32_t>& values, int level, const std::function<std::string(int)>& textOf) {
    const int now = level > 0 ? values.at(level - 1) : 0;
    const std::string gain = AsGain("+" + textOf(values.at(level) - now));
    return level > 0 ? Word("UI.TextAndRest", {textOf(now), gain}) : gain;
}

}  // namespace

void TechConditionCellInfo::ShowJobName() {
    const auto tech = LibiaryTechManager::Instance()->GetDataByID(job->id);
    if (!tech || job->jobType != JobType::Upgrading_Tech) return BuildingUpgradeRssCell::ShowJobName();
    const int level = Model<TechModel>()->GetCurrentTechLevelById(job->id);
    jobBuildingName->SetText(Word("UI.NameAndLevel", {Word(tech->GetLibiaryTechName()), Word("UI.Level", {level})}));
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(tech->GetIcon(), AssetManager::Atlas_Tech));
}

std::string TechConditionCellInfo::TimeLeftText(int seconds) const { return OvrenUtils::GetHoursString(seconds); }

// ---- The technology

void TechUpgradeDetailUi::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::Refresh_TechItem, &TechUpgradeDetailUi::Init);
    PricedOrder::KeepShown(this, &TechUpgradeDetailUi::IsOffering, &TechUpgradeDetailUi::needAllMoney,
                           &TechUpgradeDetailUi::Init);
    // Updates the window when a job that the list shows has ended.
    conditionScrollView->RegisterHandler({this, [this](Handle<BaseItemData>) { Init(); }});
    RefreshNewTech(parameters[0].As<TechModel::Tech>());
}

void TechUpgradeDetailUi::OnResume() {
    BaseUI::OnResume();
    Init();
}

void TechUpgradeDetailUi::RefreshNewTech(TechModel::Tech shown) {
    tech = std::move(shown);
    Init();
}

void TechUpgradeDetailUi::Init() {
    const auto model = Model<TechModel>();
    const TechState state = model->GetState(*tech);
    const bool isComplete = state == TechState::Complete;
    indexLevel = model->GetCurrentTechLevelById(tech->GetID());
    TechCurrentLevelText->SetText(TreeNode::LevelText(indexLevel, tech->GetMaxLevel()));
    CurrentInfos->Init(tech->GetID(), {});
    CurrentInfos->SetNotCurrentLevel(indexLevel);
    ShowResults(isComplete);
    FullLevelObj->SetActive(isComplete);
    NotFullLevelObj->SetActive(!isComplete);
    CanResearchObj->SetActive(state == TechState::Open);
    ConditionObj->SetActive(state == TechState::Locked || state == TechState::Learned);
    ResearchingObj->SetActive(state == TechState::Running);
    CancelCall(&TechUpgradeDetailUi::ShowCd);
    if (isComplete) return;

    needTime = model->GetNextLevelTime(*tech);
    InitConditionScrollViewData(state == TechState::Running);
    if (state != TechState::Running) return RefreshPanel();
    ShowCd();
    CallEvery(1, &TechUpgradeDetailUi::ShowCd, 1);
}

void TechUpgradeDetailUi::ShowResults(bool isComplete) {
    const auto effect = EffectManager::Instance()->GetDataByID(tech->GetEffectId());
    const auto effectText = [this](int value) {
        return Model<EffectModel>()->GetEffectValueForType(tech->GetEffectId(), value);
    };
    const auto powerText = [](int value) { return OvrenUtils::GetStrForNumber(value); };
    EffectNameText->SetText(effect ? Word(effect->GetName()) : "");
    MaxLevelText->SetText(isComplete ? Word("UI.ReachedMaxLevel", {indexLevel}) : "");
    TechNewLevelText->SetText(isComplete ? "" : Word("UI.Level", {indexLevel + 1}));
    if (isComplete) {
        const int last = std::clamp(indexLevel, 1, TechModel::GetMaxLevel(*tech)) - 1;
        EffectText->SetText(AsGain("+" + effectText(tech->GetEffectValue().at(last))));
        PowerText->SetText(AsGain(powerText(tech->GetPower().at(last))));
    } else {
        EffectText->SetText(Growth(tech->GetEffectValue(), indexLevel, effectText));
        PowerText->SetText(Growth(tech->GetPower(), indexLevel, powerText));
    }
}

void TechUpgradeDetailUi::ShowTips() { UIManager::OpenPopupByName(UIName::UI_TechDetail_win, {tech}); }

void TechUpgradeDetailUi::SelectTechType(int group) { UIManager::OpenMenuUI(UIName::UI_TechTree, {group}); }

void TechUpgradeDetailUi::GoResearch() {
    CloseOnlyInCode(/*closeNow=*/true);
    UIManager::CloseWithOutTime(/*closeNow=*/true);  // closes the window of the technology tree
    UIManager::OpenMenuUI(UIName::UI_TechlabResearching);
}

// ---- The next level

void TechUpgradeDetailUi::RefreshPanel() {
    const bool hasLibrary = ShowLibraryCondition(), hasTech = ShowTechCondition(), can = hasLibrary && hasTech;
    CanResearchObj->SetActive(can);
    ConditionObj->SetActive(!can);
    (can ? UpgrdeButtonTime : TimeText)->SetText(OvrenUtils::GetHoursString(needTime));
    isFree = false;
    if (can) ShowPrice();
}

bool TechUpgradeDetailUi::ShowLibraryCondition() {
    const int needed = tech->GetTechLockLevel()[indexLevel];
    const bool isMet = TechModel::GetLibraryLevel() >= needed;
    TechBuildInfoRecommend->Owner().SetActive(!isMet);
    if (isMet) return true;
    const auto library = BuildingInfoModel::GetBuildingTypeForId(BuildType::Library);
    TechBuildInfoRecommend->SetAction([](int, int) { GoToLibrary(); });
    TechBuildInfoRecommend->SetNotCurrentLevel(needed);
    TechBuildInfoRecommend->NameText->SetText(Word(library->GetName()));
    TechBuildInfoRecommend->Icon->SetSprite(BuildingPicture(*library, needed));
    return false;
}

bool TechUpgradeDetailUi::ShowTechCondition() {
    const int before = tech->GetPreTech();
    const bool isMet = before < 1 || Model<TechModel>()->GetCurrentTechLevelById(before) > 0;
    TechLevelRecommendInfos->Owner().SetActive(!isMet);
    if (isMet) return true;
    const auto showIt = [this](int, int id) {
        if (const auto row = LibiaryTechManager::Instance()->GetDataByID(id)) RefreshNewTech(row);
    };
    TechLevelRecommendInfos->Init(before, {this, showIt});
    TechLevelRecommendInfos->SetNotCurrentLevel(1);
    return false;
}

void TechUpgradeDetailUi::GoToLibrary() {
    const int block = TechModel::GetLibraryBlock();
    switch (Model<BuildingInfoModel>()->GetBuildStatuForBlockId(block)) {
        case BuildStatusType::Researching: return UIManager::ShowNoticeByLangueKey("Tips.ScienceResearching");
        case BuildStatusType::Updating:
            return UIManager::ShowNoticeByLangueKey("Tips.ScientificResearchInConstruction");
        default:
            UIManager::CloseAllUi();
            Model<BlockButtonModel>()->GetClickBuildButtonList(BlockButtonId::Upgrade, block)();
    }
}

void TechUpgradeDetailUi::InitConditionScrollViewData(bool isResearching) {
    Values conditions;
    const auto job = isResearching ? nullptr : TechModel::GetLibraryJob();
    const bool isBusy = job && job->TimeLeft() > 0;
    if (isBusy) conditions.emplace_back(job);
    UIManager::SetButtonInteractable(startFinishBtn, !isBusy);
    for (UpgradeCost cost : GetOrder().costs) {
        cost.isPaid = isResearching;
        conditions.emplace_back(cost);
    }
    FillCells(conditionScrollView, conditions);
}

PricedOrder TechUpgradeDetailUi::GetOrder() const {
    const std::vector<int64_t> resources{0, tech->GetCostR1().at(indexLevel), tech->GetCostR2().at(indexLevel),
                                         tech->GetCostR3().at(indexLevel), tech->GetCostR4().at(indexLevel)};
    return {UpgradeCost::Of(resources), needTime};
}

bool TechUpgradeDetailUi::IsOffering() const { return Model<TechModel>()->GetState(*tech) == TechState::Open; }

void TechUpgradeDetailUi::ShowPrice() {
    needAllMoney = GetOrder().GetMoney(/*isInstant=*/true);
    isFree = needAllMoney < 1;
    FinishNowTxt->SetText(GetOrder().GetFinishText());
    UpgradeNowTxt->SetText(isFree ? Word("UI.Free") : OvrenUtils::GetStrForNumber(needAllMoney));
    MoneyIcon->Owner().SetActive(!isFree);
    for (const auto& face : freeFaces) face->SetActive(isFree);
}

void TechUpgradeDetailUi::Upgrade() {
    if (TechModel::GetLibraryJob()) return UIManager::ShowNoticeByLangueKey("Tips.InsufficientQueue");
    Pay(/*isInstant=*/false, {.Desc = Word("Tips.InsufficientResources"), .title = Word("Btn.Supply")});
}

void TechUpgradeDetailUi::UpgradeImmediate() {
    const std::string finish = Word("Btn.FinishNow");
    Pay(/*isInstant=*/true, {.Desc = Word("Tips.UpgradeNow"), .confirmName = finish, .title = finish});
}

// Orders the research, after asking the player to confirm the price if needed. If a push brings the level while the
// confirmation is open, the price becomes -1, which closes the confirmation.
void TechUpgradeDetailUi::Pay(bool isInstant, const OvrenUtils::PurchaseTexts& texts) {
    const auto price = [this, isInstant, asked = tech, level = indexLevel] {
        return tech == asked && indexLevel == level ? GetOrder().GetMoney(isInstant) : -1;
    };
    GetOrder().Offer({.price = {this, price}, .buy = {this, [this, isInstant] { UpNow(isInstant); }}, .texts = texts},
                     isInstant ? needAllMoney : 0);
}

// Starts the research. The window stays open if the research is finished at once, or if the player can then finish it
// for free or ask the alliance for help.
void TechUpgradeDetailUi::UpNow(bool usemoney) {
    const bool keeps = !usemoney && (Model<BuildingInfoModel>()->GetFreeSpeedUpTime() >= needTime ||
                                     Model<AllianceModel>()->IsInAlliance());
    Model<TechModel>()->ResearchTech(tech->GetID(), usemoney, isFree || keeps);
    if (keeps || usemoney) return Init();
    UngisterHandler();
    CloseImmediate(false);
}

// ---- The running research

void TechUpgradeDetailUi::ShowCd() {
    const int left = Model<TechModel>()->GetStudyTimeLeft();
    if (left < 1) return Init();
    CdText->SetText(OvrenUtils::GetHoursString(left));
    TimeSlider->SetValue(1 - static_cast<double>(left) / std::max(1, needTime));
    SpeedUpText->SetText(Model<TechModel>()->GetSpeedUpName());
}

void TechUpgradeDetailUi::SpeddUp() {
    switch (Model<TechModel>()->SpeedUpResearch()) {
        case TechModel::SpeedUp::Nothing: return Init();
        case TechModel::SpeedUp::Free: return ResearchingObj->SetActive(false);
        case TechModel::SpeedUp::Allies: return ShowCd();
        case TechModel::SpeedUp::Items: return;
    }
}

void TechUpgradeDetailUi::CancleResearch() {
    UIManager::OpenConfirmPopupWithTwoButtonUi(
        {Word("Tips.CancelResearch"), Word("Title.CancelResearch"), Word("Btn.CancelResearch"), Word("Btn.Cancel")},
        {this, [this] {
             CloseImmediate(false);
             Model<TechModel>()->CancelResearchTech();
         }});
}
