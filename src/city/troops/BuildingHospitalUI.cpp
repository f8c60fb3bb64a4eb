#include "city/troops/BuildingHospitalUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/scene/CityManager.h"
#include "city/screen/EffectModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "city/troops/BuildingHospitalResCell.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/input/TouchRouter.h"
#include "net/ModelManager.h"
#include "rules/TroopPrice.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(BuildingHospitalUI, TreatmentList, WoundedTroopsText, NoSoliders, SelectAllBtn, SelectCancelBtn, UnCuringNode,
     NeedResource, NotUseResources, StartCureText, FastCureText, CommonFinishBtn, RightFinishBtn, InCuringNode,
     healingButtons, HealingSoldierNumber, BuildUpgradeDesc, HealingSoldierTime, HealingMoney, HealingSoldierSilder,
     ClickSelectAll, ClickSelectCancel, ClickStartCure, ClickFastCure, ClickHealCancel, ClickSpeedUp)

namespace {

PricedOrder Healing(const TroopModel::Troops& wounded) {
    const TroopPrice price = TroopPrice::OfHealing(wounded);
    return {.costs = UpgradeCost::Of(price.resources),
            .seconds = Model<EffectModel>()->GetTreatmentTime(price.seconds),
            .hasFreeTime = false};
}

}  // namespace

void BuildingHospitalUI::InitUIData(const Values& parameters) {
    _blockId = parameters[0].As<int>();
    AddEventHandler(EventName::RefreshSoldierInfo, &BuildingHospitalUI::RefreshSoldierInfo);
    PricedOrder::KeepShown(this, &BuildingHospitalUI::IsOffering, &BuildingHospitalUI::_fastBuyNeedMoney,
                           &BuildingHospitalUI::CalNeedInfo);
    for (int type = 1; const auto& cell : NeedResource) cell->Init(type++, 0);
    TreatmentList->RegisterHandler({this, &BuildingHospitalUI::ItemDataChanged});
    TakeInHealed();
    InitTreatmentScroll(Model<TroopModel>()->RecommendedSolution(TroopModel::RecommendedSolutionType::Heal));
    RefreshUI();
}

void BuildingHospitalUI::OnResume() {
    BaseUI::OnResume();
    RefreshUI();
}

// ---- The wounded, and the selection to heal

// Collects soldiers whose healing is over, even in another hospital. Until they are collected, no others can be healed.
void BuildingHospitalUI::TakeInHealed() {
    const auto healing = FindJob();
    if (healing && healing->jobType == JobType::Treatment && healing->TimeLeft() < 0)
        Model<TroopModel>()->GainWoundedSoldiers(healing->blockId);
}

void BuildingHospitalUI::InitTreatmentScroll(const TroopModel::Troops& selection) {
    _selectSoldiers.clear();
    listed_ = Model<TroopModel>()->GetWoundedSoiders();
    for (const auto& [id, count] : listed_) {
        if (count == 0) continue;
        const int32_t* selected = selection.Find(id);
        _selectSoldiers.push_back(MakeRef(TreatmentSoldier{id, count, selected ? std::min(*selected, count) : 0}));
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
    const TroopModel::Troops selection = GetSelection();
    const TroopPrice price = TroopPrice::OfHealing(selection);
    for (size_t type = 1; const auto& cell : NeedResource)
        cell->Refresh(type < price.resources.size() ? price.resources[type++] : 0);
    const PricedOrder order = Healing(selection);
    NotUseResources->SetActive(order.costs.empty());
    _needTime = order.seconds;
    _fastBuyNeedMoney = order.GetMoney(/*isInstant=*/true);

    StartCureText->SetText(OvrenUtils::GetHoursString(_needTime, true));
    FastCureText->SetText(OvrenUtils::GetStrForNumber(_fastBuyNeedMoney));
    SelectAllBtn->SetActive(!job && _needTime == 0);
    SelectCancelBtn->SetActive(!job && _needTime > 0);
    UIManager::SetButtonInteractable(CommonFinishBtn, _needTime > 0);
    UIManager::SetButtonInteractable(RightFinishBtn, _needTime > 0);
}

// Updates the list after a push about soldiers. The player's choice is only reset if one of the listed kinds has fewer
// wounded than before.
void BuildingHospitalUI::RefreshSoldierInfo() {
    const auto troops = Model<TroopModel>();
    if (!troops->IsHaveWoundedTroop()) return CloseImmediate(false);
    const auto& wounded = troops->GetWoundedSoiders();
    const auto hasFewer = [&](const auto& listed) {
        const int32_t* left = wounded.Find(listed.first);
        return (left ? *left : 0) < listed.second;
    };
    // If the number of rows changes, ends the player's typing. Otherwise the number would get into another row.
    if (wounded.size() != listed_.size()) TouchRouter::Current().Select(nullptr);
    if (!std::ranges::equal(listed_, wounded))
        InitTreatmentScroll(std::ranges::any_of(listed_, hasFewer) ? TroopModel::Troops() : GetSelection());
    RefreshUI();
}

// ---- Healing

void BuildingHospitalUI::ClickStartCure() { Pay(/*isInstant=*/false); }

void BuildingHospitalUI::ClickFastCure() {
    if (job) {
        const auto price = [block = job->blockId] { return Model<JobModel>()->GetMoneyForJobSpeedUp(block); };
        const auto finish = [this] { TroopModel::ImmediatelyFinishCure({this, &BuildingHospitalUI::RefreshUI}); };
        return Purchase{.price = price, .buy = {this, finish}}.Offer(jobMoney_);
    }
    Pay(/*isInstant=*/true);
}

// Heals the selected soldiers, after asking the player if needed. The callbacks keep their own copy of `selection`,
// because a push may change the window's selection before the player answers.
void BuildingHospitalUI::Pay(bool isInstant) {
    const auto selection = GetSelection();
    if (selection.empty()) return;
    const auto heal = [this, selection, isInstant] {
        if (isInstant)
            return TroopModel::InjuredSoldiers(selection, /*fastbuy=*/true, {this, &BuildingHospitalUI::RefreshUI});
        TroopModel::InjuredSoldiers(selection, /*fastbuy=*/false,
                                    [] { AudioManager::PlayFrequent("building_Hospital"); });
        CloseImmediate(false);
    };
    Healing(selection).Offer({.price = [=] { return Healing(selection).GetMoney(isInstant); },
                              .buy = {this, heal},
                              .texts = {.Desc = isInstant ? "" : Word("Tips.ResourseNotFull")}},
                             isInstant ? _fastBuyNeedMoney : 0);
}

void BuildingHospitalUI::ClickHealCancel() {
    UIManager::OpenConfirmPopupUI({Word("Tips.CancelHeal"), 0, Word("Btn.StopTraining")},
                                  {this, &BuildingHospitalUI::CancelMedical});
}

void BuildingHospitalUI::CancelMedical() {
    if (!job || !Model<TroopModel>()->IsInjuring()) return;
    TroopModel::CancelInjuredSoldiers([self = Handle(this), block = job->blockId] {
        Model<JobModel>()->RemoveJobOperationByBlockId(block);  // on the map there is no city that would do it
        if (const auto city = CityManager::GetInstance()) city->HealCancel(block);
        if (self) self->RefreshUI();
    });
}

void BuildingHospitalUI::ClickSpeedUp() { UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {job->blockId}); }

// ---- Showing the hospital's state

void BuildingHospitalUI::RefreshUI() {
    const auto troops = Model<TroopModel>();
    WoundedTroopsText->SetText(
        Word("UI.InjuredTroops", {OvrenUtils::OutOf(TroopModel::CountOf(troops->GetWoundedSoiders()),
                                                    Model<EffectModel>()->GetInjuredLimit())}));
    job = FindJob();
    NoSoliders->SetActive(_selectSoldiers.empty());
    InCuringNode->SetActive(bool(job));
    UnCuringNode->SetActive(!job);
    CancelCall(&BuildingHospitalUI::RefreshTime);
    job ? ShowWork() : CalNeedInfo();
}

// Returns the job that this window has to wait for. The highest hospital heals for all, so its upgrade blocks all of
// them.
JobModel::Job BuildingHospitalUI::FindJob() const {
    const auto jobs = Model<JobModel>();
    for (const int block : {_blockId, Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Hospital)})
        if (const auto work = jobs->GetJobOperationByBlockId(block); work && work->jobType == JobType::Upgrading_Build)
            return work;
    const auto healing = jobs->GetJobOperationByType(JobType::Treatment);
    return healing.empty() ? nullptr : healing.front();
}

void BuildingHospitalUI::ShowWork() {
    const bool isHealing = job->jobType == JobType::Treatment;
    healingButtons->SetActive(isHealing);
    SelectAllBtn->SetActive(false);
    SelectCancelBtn->SetActive(false);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(BuildType::Hospital);
    HealingSoldierNumber->SetText(
        isHealing ? Word("UI.HealingSoldierNumber", {job->count})
                  : Word("UI.TextAndMore", {Word(type->GetName()), Word("UI.RemainingUpgradeTime")}));
    BuildUpgradeDesc->SetText(Word(isHealing ? "Tips.ResidualTreatmentTime" : "UI.BarracksRemainUpgrade"));
    RefreshTime();
    CallEvery(1, &BuildingHospitalUI::RefreshTime, 1);
}

void BuildingHospitalUI::RefreshTime() {
    if (const auto newest = FindJob()) job = newest;  // allies and items may have shortened the job
    const auto left = static_cast<int>(job->TimeLeft());
    if (left < 0) {
        CancelCall(&BuildingHospitalUI::RefreshTime);
        return CloseImmediate(false);
    }
    HealingSoldierTime->SetText(OvrenUtils::GetHoursString(left, true));
    HealingSoldierSilder->SetValue(1 - static_cast<double>(left) / job->WholeTime());
    jobMoney_ = std::max(0, Model<JobModel>()->GetMoneyForJobSpeedUp(job->blockId));
    HealingMoney->SetText(OvrenUtils::GetStrForNumber(jobMoney_));
}
