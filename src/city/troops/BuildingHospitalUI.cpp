#include "city/troops/BuildingHospitalUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/buildings/ConfigModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/EffectModel.h"
#include "city/troops/BuildingHospitalResCell.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "msg/troop.h"
#include "net/ModelManager.h"
#include "rules/TroopPrice.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(BuildingHospitalUI, TreatmentList, WoundedTroopsText, NoSoliders, SelectAllBtn, SelectCancelBtn, UnCuringNode,
     NeedResource, NotUseResources, StartCureText, FastCureText, CommonFinishBtn, RightFinishBtn, InCuringNode,
     healingButtons, HealingSoldierNumber, BuildUpgradeDesc, HealingSoldierTime, HealingMoney, HealingSoldierSilder,
     ClickSelectAll, ClickSelectCancel, ClickStartCure, ClickFastCure, ClickHealCancel, ClickSpeedUp, OpenHelpDetail)
TEMPLATES(BuildingHospitalUI, "Treatment")

namespace {

constexpr int kHospitalHelp = 1;

}  // namespace

void BuildingHospitalUI::InitUIData(const Values& parameters) {
    _blockId = parameters[0].As<int>();
    AddEventHandler(EventName::RefreshSoldierInfo, &BuildingHospitalUI::RefreshSoldierInfo);
    RegisterHandler();
    for (int type = 1; const auto& cell : NeedResource) cell->Init(type++, 0);
    TreatmentList->RegisterHandler({this, &BuildingHospitalUI::ItemDataChanged});
    InitTreatmentScroll(Model<TroopModel>()->RecommendedSolution(TroopModel::RecommendedSolutionType::Heal));
    RefreshUI();
}

void BuildingHospitalUI::OnResume() {
    BaseUI::OnResume();
    RefreshUI();
}

void BuildingHospitalUI::OpenHelpDetail() { OpenHelp(kHospitalHelp); }

// ---- The wounded, and who is to be healed

void BuildingHospitalUI::InitTreatmentScroll(const TroopModel::Troops& selection) {
    _selectSoldiers.clear();
    for (const auto& [id, count] : Model<TroopModel>()->GetWoundedSoiders()) {
        if (count == 0) continue;
        const int32_t* selected = selection.Find(id);
        _selectSoldiers.push_back(MakeRef<TreatmentSoldier>(TreatmentSoldier{id, count, selected ? *selected : 0}));
    }
    FillCells(TreatmentList, _selectSoldiers);
    CalNeedInfo();
}

void BuildingHospitalUI::ClickSelectAll() { InitTreatmentScroll(Model<TroopModel>()->GetWoundedSoiders()); }
void BuildingHospitalUI::ClickSelectCancel() { InitTreatmentScroll({}); }

TroopModel::Troops BuildingHospitalUI::GetSelection() const {
    TroopModel::Troops selection;
    for (const auto& soldier : _selectSoldiers)
        if (soldier->select > 0) selection.Set(soldier->id, soldier->select);
    return selection;
}

void BuildingHospitalUI::CalNeedInfo() {
    const TroopPrice price = TroopPrice::OfHealing(GetSelection());
    const auto costs = UpgradeCost::Of(price.resources);
    for (size_t type = 1; const auto& cell : NeedResource)
        cell->Refresh(type < price.resources.size() ? price.resources[type++] : 0);
    NotUseResources->SetActive(costs.empty());
    OverResourceMoney = 0;
    for (const UpgradeCost& cost : costs) OverResourceMoney += cost.GetPriceOfRest();
    _needTime = Model<EffectModel>()->GetTreatmentTime(price.seconds);
    _fastBuyNeedMoney = ConfigModel::TransformMoneyForTime(_needTime, false) + OverResourceMoney;

    StartCureText->SetText(OvrenUtils::GetHoursString(_needTime, true));
    FastCureText->SetText(OvrenUtils::GetStrForNumber(int64_t{_fastBuyNeedMoney}));
    SelectAllBtn->SetActive(!job && _needTime == 0);
    SelectCancelBtn->SetActive(!job && _needTime > 0);
    UIManager::SetButtonInteractable(CommonFinishBtn, _needTime > 0);
    UIManager::SetButtonInteractable(RightFinishBtn, _needTime > 0);
}

void BuildingHospitalUI::RefreshSoldierInfo() {
    if (!Model<TroopModel>()->IsHaveWoundedTroop()) return CloseImmediate(false);
    InitTreatmentScroll({});
    RefreshUI();
}

// ---- Healing

// What is missing can be paid for.
void BuildingHospitalUI::ClickStartCure() {
    if (_needTime < 1) return;
    const auto heal = [this] {
        TroopModel::InjuredSoldiers(GetSelection(), /*fastbuy=*/false);
        CloseImmediate(false);
    };
    if (OverResourceMoney < 1) return heal();
    OvrenUtils::OpenPurchaseUiNotWithPaymentTips(OverResourceMoney, {this, heal},
                                                 {.Desc = Word("Tips.ResourseNotFull")});
}

void BuildingHospitalUI::ClickFastCure() {
    const int money = job ? Model<JobModel>()->GetMoneyForJobSpeedUp(job->blockId) : _fastBuyNeedMoney;
    if (job || _needTime > 0) OvrenUtils::OpenPurchaseUi(std::max(0, money), {this, &BuildingHospitalUI::FinishCure});
}

void BuildingHospitalUI::FinishCure() {
    const TroopModel::Action refresh(this, &BuildingHospitalUI::RefreshUI);
    if (job)
        TroopModel::ImmediatelyFinishCure(refresh);
    else if (const auto selection = GetSelection(); !selection.empty())
        TroopModel::InjuredSoldiers(selection, /*fastbuy=*/true, refresh);
}

void BuildingHospitalUI::ClickHealCancel() {
    UIManager::OpenConfirmPopupUI({Word("Tips.CancelHeal"), 0, Word("Btn.Confirm")},
                                  {this, &BuildingHospitalUI::CancelMedical});
}

void BuildingHospitalUI::CancelMedical() {
    if (!job || !Model<TroopModel>()->IsInjuring()) return;
    TroopModel::CancelInjuredSoldiers([self = Handle(this), block = job->blockId] {
        if (const auto city = CityManager::GetInstance()) city->HealCancel(block);
        if (self) self->RefreshUI();
    });
}

void BuildingHospitalUI::ClickSpeedUp() { UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {job->blockId}); }

// ---- What is seen

void BuildingHospitalUI::RefreshUI() {
    const auto troops = Model<TroopModel>();
    WoundedTroopsText->SetText(
        Word("UI.InjuredTroops", {fmt::format("{}/{}", TroopModel::CountOf(troops->GetWoundedSoiders()),
                                              Model<EffectModel>()->GetInjuredLimit())}));
    job = FindJob();
    NoSoliders->SetActive(_selectSoldiers.empty());
    InCuringNode->SetActive(bool(job));
    UnCuringNode->SetActive(!job);
    CancelCall(&BuildingHospitalUI::RefreshTime);
    job ? ShowWork() : CalNeedInfo();
}

// The healing is a job of one hospital, and concerns all.
JobModel::Job BuildingHospitalUI::FindJob() const {
    const auto jobs = Model<JobModel>();
    const auto own = jobs->GetJobOperationByBlockId(_blockId);
    if (own && own->jobType == JobType::Upgrading_Build) return own;
    const auto healing = jobs->GetJobOperationByType(JobType::Treatment);
    return healing.empty() ? nullptr : healing.front();
}

void BuildingHospitalUI::ShowWork() {
    const bool isHealing = job->jobType == JobType::Treatment;
    healingButtons->SetActive(isHealing);
    SelectAllBtn->SetActive(false);
    SelectCancelBtn->SetActive(false);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(BuildType::Hospital);
    HealingSoldierNumber->SetText(isHealing ? Word("UI.HealingSoldierNumber", {job->count})
                                            : Word(type->GetName()) + " " + Word("UI.RemainingUpgradeTime"));
    BuildUpgradeDesc->SetText(Word(isHealing ? "Tips.ResidualTreatmentTime" : "UI.BarracksRemainUpgrade"));
    RefreshTime();
    CallEvery(1, &BuildingHospitalUI::RefreshTime, 1);
}

void BuildingHospitalUI::RefreshTime() {
    if (const auto newest = FindJob()) job = newest;  // allies and items shorten it
    const auto left = static_cast<int>(job->EndTime() - OvrenUtils::GetCurrentSeverTime());
    if (left < 0) {
        CancelCall(&BuildingHospitalUI::RefreshTime);
        return CloseImmediate(false);
    }
    HealingSoldierTime->SetText(OvrenUtils::GetHoursString(left, true));
    HealingSoldierSilder->SetValue(1 - left / static_cast<double>(std::max({1, job->preNeedTime, job->needTime})));
    HealingMoney->SetText(
        OvrenUtils::GetStrForNumber(int64_t{std::max(0, Model<JobModel>()->GetMoneyForJobSpeedUp(job->blockId))}));
}
