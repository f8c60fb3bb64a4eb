#include "city/tech/TechUpgradeDetailUi.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/buildings/UpgradeResults.h"
#include "city/screen/EffectModel.h"
#include "city/tech/TechRecommendInfo.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/Effect.h"
#include "net/ModelManager.h"
#include "rules/Prices.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(TechUpgradeDetailUi, CurrentInfos, li_result, FullLevelObj, ConditionObj, li_preBuilding, TechLevelRecommendInfos,
     CanResearchObj, li_cost, li_job, TimeText, UpgradeNowTxt, MoneyIcon, startFinishBtn, ResearchingObj, CdText,
     SpeedUpText, TimeSlider, Upgrade, UpgradeImmediate, SpeddUp, CancleResearch, ShowTips)
TEMPLATES(TechUpgradeDetailUi, "TechResearch_win")

namespace {

JobModel::Job LibraryJob() {
    return Model<JobModel>()->GetJobOperationByBlockId(
        Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library));
}

// A value at a level, and what the next one adds.
UpgradeResultEntity Growth(const std::string& name, const std::vector<int32_t>& values, int level,
                           const std::function<std::string(int)>& textOf) {
    const int now = level > 0 ? values.at(level - 1) : 0;
    const bool isLast = level >= static_cast<int>(values.size());
    return {name, level > 0 ? textOf(now) : "", isLast ? "" : "+" + textOf(values[level] - now)};
}

}  // namespace

void TechUpgradeDetailUi::InitUIData(const Values& parameters) {
    tech = parameters[0].As<TechModel::Tech>();
    AddEventHandler(EventName::Refresh_TechItem, &TechUpgradeDetailUi::Init);
    RegisterHandler();
    TechLevelRecommendInfos->handlerItemData = {this, &TechUpgradeDetailUi::RefreshNewTech};
    Init();
}

void TechUpgradeDetailUi::OnResume() {
    BaseUI::OnResume();
    Init();
}

// What has to be learned before is shown here, too.
void TechUpgradeDetailUi::RefreshNewTech(Handle<BaseItemData> cell) {
    tech = Cast<TechRecommendInfo>(cell)->GetTech();
    Init();
}

void TechUpgradeDetailUi::Init() {
    const auto model = Model<TechModel>();
    const TechState state = model->GetState(*tech);
    indexLevel = model->GetCurrentTechLevelById(tech->GetID());
    CurrentInfos->ChangeData(0, tech);
    ShowResults();
    FullLevelObj->SetActive(state == TechState::Complete);
    CanResearchObj->SetActive(state == TechState::Open);
    ConditionObj->SetActive(state == TechState::Locked || state == TechState::Learned);
    ResearchingObj->SetActive(state == TechState::Running);
    CancelCall(&TechUpgradeDetailUi::ShowCd);
    if (state == TechState::Running) return ShowResearching();
    if (state != TechState::Complete) RefreshPanel();
}

void TechUpgradeDetailUi::ShowResults() {
    const int effect = tech->GetEffectId();
    const auto row = EffectManager::Instance()->GetDataByID(effect);
    const auto effects = Model<EffectModel>();
    FillCells(li_result, std::vector{Growth(row ? row->GetName() : "", tech->GetEffectValue(), indexLevel,
                                            [&](int value) { return effects->GetEffectValueForType(effect, value); }),
                                     Growth("UI.Power", tech->GetPower(), indexLevel,
                                            [](int value) { return std::to_string(value); })});
}

void TechUpgradeDetailUi::ShowTips() { UIManager::OpenPopupByName(UIName::UI_TechDetail_win, {tech}); }

// ---- The next level

void TechUpgradeDetailUi::RefreshPanel() {
    const int needed = tech->GetTechLockLevel()[indexLevel];
    std::vector<int> buildings;
    if (TechModel::GetLibraryLevel() < needed)
        buildings.push_back(OvrenUtils::GetBuldingLevelIdForBuildType(BuildType::Library, needed));
    FillCells(li_preBuilding, buildings);
    const bool isFirstStudied = Model<TechModel>()->IsStudied(tech->GetPreTech());
    TechLevelRecommendInfos->Owner().SetActive(!isFirstStudied);
    if (!isFirstStudied)
        TechLevelRecommendInfos->ChangeData(0, LibiaryTechManager::Instance()->GetDataByID(tech->GetPreTech()));
    if (CanResearchObj->IsActive()) ShowPrice();
}

void TechUpgradeDetailUi::ShowPrice() {
    const auto costs =
        UpgradeCost::Of(std::vector<int64_t>{0, tech->GetCostR1()[indexLevel], tech->GetCostR2()[indexLevel],
                                             tech->GetCostR3()[indexLevel], tech->GetCostR4()[indexLevel]});
    FillCells(li_cost, costs);
    needMoney = 0;
    for (const UpgradeCost& cost : costs) needMoney += cost.GetPriceOfRest();
    needTime = Model<EffectModel>()->GetResearchTime(tech->GetResearchTime()[indexLevel]);
    needAllMoney = PriceOfTime(needTime - Model<BuildingInfoModel>()->GetFreeSpeedUpTime()) + needMoney;
    TimeText->SetText(OvrenUtils::GetHoursString(needTime, true));
    MoneyIcon->Owner().SetActive(needAllMoney > 0);
    UpgradeNowTxt->SetText(needAllMoney > 0 ? OvrenUtils::GetStrForNumber(int64_t{needAllMoney}) : Word("UI.Free"));

    const auto job = LibraryJob();
    FillCells(li_job, job ? std::vector{job} : std::vector<JobModel::Job>());
    UIManager::SetButtonInteractable(&startFinishBtn->Owner(), !job);
}

void TechUpgradeDetailUi::Upgrade() {
    if (LibraryJob()) return UIManager::ShowNoticeByLangueKey("Tips.InsufficientQueue");
    if (needMoney < 1) return UpNow(/*usemoney=*/false);
    OvrenUtils::OpenPurchaseUiNotWithPaymentTips(
        needMoney, {this, [this] { UpNow(/*usemoney=*/false); }},
        {.Desc = Word("Tips.InsufficientResources"), .title = Word("Btn.Supply")});
}

void TechUpgradeDetailUi::UpgradeImmediate() {
    if (needAllMoney < 1) return UpNow(/*usemoney=*/true);
    const std::string finish = Word("Btn.FinishNow");
    OvrenUtils::OpenPurchaseUi(needAllMoney, {this, [this] { UpNow(/*usemoney=*/true); }},
                               {.Desc = Word("Tips.UpgradeNow"), .confirmName = finish, .title = finish});
}

// The tree below shows research that takes its time.
void TechUpgradeDetailUi::UpNow(bool usemoney) {
    TechModel::ResearchTech(tech->GetID(), usemoney, {this, [this, usemoney] {
                                                          if (!usemoney) CloseImmediate(false);
                                                      }});
}

// ---- The running research

void TechUpgradeDetailUi::ShowResearching() {
    ShowCd();
    CallEvery(1, &TechUpgradeDetailUi::ShowCd, 1);
}

void TechUpgradeDetailUi::ShowCd() {
    const auto job = LibraryJob();
    const int64_t left = job ? job->EndTime() - OvrenUtils::GetCurrentSeverTime() : 0;
    if (left <= 0) return CancelCall(&TechUpgradeDetailUi::ShowCd);  // the result is on its way
    CdText->SetText(OvrenUtils::GetHoursString(static_cast<int>(left)));
    TimeSlider->SetValue(1 - static_cast<double>(left) / std::max({1, job->preNeedTime, job->needTime}));
    SpeedUpText->SetText(TechModel::GetSpeedUpName());
}

void TechUpgradeDetailUi::SpeddUp() {
    if (LibraryJob()) TechModel::SpeedUpResearch();
}

void TechUpgradeDetailUi::CancleResearch() {
    UIManager::OpenConfirmPopupWithTwoButtonUi(
        {Word("Tips.CancelResearch"), Word("Title.CancelResearch"), Word("Btn.CancelResearch"), Word("Btn.Cancel")},
        {this, [this] {
             TechModel::CancelResearchTech();
             CloseImmediate(true);
         }});
}
