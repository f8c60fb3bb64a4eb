/*
 * Runs the barracks window from a single selection. A tapped or refreshed cell leads to
 * SelectItem, which stores its kind and rewrites the details; this ends in InitBuildingStatus,
 * which picks the lower panel: a blocking job comes first, then the lock, then the order. Events
 * and a return to the window only refresh the list, and the selected cell carries the refresh on.
 * While a job is shown, a repeated call updates its time and price from job_.
 */
#include "city/troops/TrainTroopUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/Purchase.h"
#include "city/troops/TrainOrder.h"
#include "city/troops/TrainTroopItem.h"
#include "city/troops/TroopTraits.h"
#include "content/AssetManager.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(TrainTroopUI, loop, unitName, ownCount, power, desc, levelImg, traits, CanUpgrade, order, workGo, trainingButtons,
     workName, workTips, workTime, workMoney, workSlider, lockGo, lockTxt, InstantTraining, CancelTraining,
     ClickUseItem, Upgrade, OpenDetailUI, OpenBuildUpgradeUI)

namespace {

constexpr float kAtOnce = 200000;  // a scroll speed so high that the list arrives at once

}  // namespace

void TrainTroopUI::InitUIData(const Values& parameters) {
    buildType = parameters[0].As<int>();
    blockId = parameters[1].As<int>();
    AddEventHandler(EventName::RefreshBuildTips, &TrainTroopUI::InitBuildTipsForBlockId);
    UIManager::GetModelObject();  // creates the model viewer if the scene has none
    troopList = Model<TroopModel>()->GetArmyForBuildType(buildType);
    loop->RegisterHandler({this, &TrainTroopUI::SelectItem});
    const int first = FindFirstIndex();
    loop->SetCurrentSelectIndex(first);
    FillCells(loop, troopList);
    constexpr int kBefore = 2;  // lower kinds that stay in view, because the player may want to promote them
    // With first = 5, the list starts at cell 3; with first = 1, the difference of -1 is raised to
    // 0.
    loop->SrollToCell(std::max(0, first - kBefore), kAtOnce, /*isUseTime=*/false);
}

void TrainTroopUI::OnResume() {
    BaseUI::OnResume();
    RefreshNow();
}

void TrainTroopUI::OnDestroy() {
    staged_.Remove();
    BaseUI::OnDestroy();
}

// Returns the index of the kind that is being trained, or else of the best unlocked kind.
int TrainTroopUI::FindFirstIndex() const {
    // This may be a job of another barracks of the same type, so the window can open on a kind
    // that is being trained elsewhere.
    const auto job = GetBuildingStatus();
    int best = 0;
    for (int index = 0; const TroopModel::Unit& unit : troopList) {
        if (job && job->jobType == JobType::Training_Troop && job->id == unit->GetID()) return index;
        // The last unlocked kind wins, so the list has to run from the lowest kind to the best. If
        // none is unlocked, index 0 stays.
        if (TroopModel::IsUnlocked(*unit)) best = index;
        ++index;
    }
    return best;
}

// Refreshing the cells is enough for the whole window: ChangeData works out the marks again before
// the selected cell runs SelectItem.
void TrainTroopUI::RefreshNow() { loop->RefreshCellsInPlaying(); }

void TrainTroopUI::InitBuildTipsForBlockId(const Value& changedBlock) {
    const int block = changedBlock.As<int>();
    if (block == blockId || block == Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Hospital)) RefreshNow();
}

// ---- The kind that is selected

// Shows the kind of soldiers of the selected cell. Also called after this cell has been refreshed.
void TrainTroopUI::SelectItem(Handle<BaseItemData> cell) {
    // After a refresh, the same cell arrives again and has to stay selected, so only a different
    // earlier cell is deselected.
    if (troopItem && troopItem != cell) troopItem->CancleSelectItem();
    troopItem = Cast<TrainTroopItem>(cell);
    // The earlier kind is kept for the comparison: a refresh with the same kind rewrites the texts
    // but doesn't stage the model anew.
    const TroopModel::Unit before = std::exchange(currentSelect, troopItem->GetItemData());
    if (currentSelect != before) ShowModelAnimation();
    ShowArmyDetailInfo();
}

void TrainTroopUI::ShowModelAnimation() { staged_.Show(currentSelect); }

void TrainTroopUI::ShowArmyDetailInfo() {
    const int count = Model<TroopModel>()->GetTotalTroopById(currentSelect->GetID());
    unitName->SetText(Word(currentSelect->GetUnitName()));
    ownCount->SetText(OvrenUtils::GetStrForNumber(int64_t{count}));
    levelImg->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(fmt::format("LV{}", currentSelect->GetUnitRank()),
                                                                      AssetManager::Atlas_Common));
    // Power is kept in hundredths: 1250 is passed on as 12.5.
    power->SetText(Word("UI.PowerValue", {currentSelect->GetPower() / 100.0}));
    desc->SetText(Word(currentSelect->GetUnitDesShort()));
    traits->Show(*currentSelect, TroopTraits::Skills::All, /*hasSeparators=*/true);
    InitBuildingStatus();
}

void TrainTroopUI::OpenDetailUI() { UIManager::OpenMenuUI(UIName::UI_TroopDetail, {currentSelect->GetID()}); }

// ---- Whether the chosen kind can be trained

// Returns the job that prevents new orders: training of soldiers of this type in any barracks, or an upgrade of this
// one. Soldiers who only wait to be collected from another barracks block nothing.
JobModel::Job TrainTroopUI::GetBuildingStatus() const {
    const auto jobs = Model<JobModel>();
    // With TimeLeft() at -1, a job in this block is still returned, but one in another block is
    // skipped. Training is checked before the upgrade, so it wins if both exist.
    for (const auto& job : jobs->GetJobOperationByType(JobType::Training_Troop))
        if (TroopModel::TroopInBuildingById(job->id, buildType) && (job->blockId == blockId || job->TimeLeft() >= 0))
            return job;
    const auto own = jobs->GetJobOperationByBlockId(blockId);
    return own && own->jobType == JobType::Upgrading_Build ? own : nullptr;
}

void TrainTroopUI::InitBuildingStatus() {
    job_ = GetBuildingStatus();
    // A job takes precedence over the lock, so exactly one of the three panels is active, even if
    // the selected kind is locked.
    const bool isLocked = !job_ && troopItem->IsLockStatus();
    // An upgrade of the barracks leaves the promotion button visible; only a running training or
    // promotion hides it.
    CanUpgrade->SetActive(!(job_ && job_->jobType == JobType::Training_Troop) && troopItem->IsCanUpgrade());
    workGo->SetActive(bool(job_));
    lockGo->SetActive(isLocked);
    order->Owner().SetActive(!job_ && !isLocked);
    // CalTime reads job_, which may now be null, so the timer has to stop here. ShowWork starts it
    // again, and repeated refreshes don't pile up timers.
    CancelCall(&TrainTroopUI::CalTime);
    if (job_) return ShowWork();
    isLocked ? ShowLockData() : ShowOrder();
}

void TrainTroopUI::ShowLockData() {
    const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
    lockTxt->SetText(Word("UI.Unlockedarms", {Word(type->GetName()), currentSelect->GetBuildLevel()}));
}

void TrainTroopUI::OpenBuildUpgradeUI() {
    const auto barracks = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const int next = OvrenUtils::GetBuldingLevelIdForBuildType(buildType, barracks->GetLevel() + 1);
    CloseImmediate(true);
    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp, {blockId, next});
}

void TrainTroopUI::Upgrade() {
    // Only soldiers at home count here, while ownCount includes those in marches. With none at
    // home and 50 in marches, the window shows 50, but this notice appears.
    if (Model<TroopModel>()->GetOwnTroopCountById(currentSelect->GetID()) < 1)
        return UIManager::ShowNoticeByLangueKey("Tips.ArmsPromotionNotEnough");
    UIManager::OpenPopupByName(UIName::UI_UnitUpGrade_win, {blockId, currentSelect});
}

// ---- An order

void TrainTroopUI::ShowOrder() {
    // The target stays empty, which marks the offer as one for new soldiers.
    order->Show(
        {.blockId = blockId, .unit = currentSelect, .most = Model<EffectModel>()->GetTrainTroopMaxNum(buildType)},
        {this, &TrainTroopUI::OnOrdered});
}

void TrainTroopUI::OnOrdered(const Msg::TrainTroops& ordered) {
    // A timed order closes the window. An instant one leaves it open, so the numbers have to be
    // refreshed.
    if (!ordered.instant) return CloseImmediate(false);
    RefreshNow();
    const auto unit = ArmyManager::Instance()->GetDataByID(ordered.troopId);
    UIManager::ShowNoticeByLangueKey("Tips.CompletionTraining", {ordered.count, Word(unit->GetUnitName())});
}

// ---- The running training

void TrainTroopUI::ShowWork() {
    const bool isTraining = job_->jobType == JobType::Training_Troop;
    trainingButtons->SetActive(isTraining);
    if (isTraining) {
        // The text names the kind in the job, which may differ from the selected one.
        const auto unit = ArmyManager::Instance()->GetDataByID(job_->id);
        workName->SetText(Word("UI.TrainingUnit", {unit->GetUnitRank(), Word(unit->GetUnitName()), job_->count}));
        workTips->SetText(Word(job_->subType == SubJobType::Training_Troop ? "UI.LastTrainTime" : "UI.PromotionTime"));
    } else {
        const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
        workName->SetText(Word("UI.TextAndMore", {Word(type->GetName()), Word("UI.RemainingUpgradeTime")}));
        workTips->SetText(Word("UI.BarracksRemainUpgrade"));
    }
    ShowTimeLeft();
    CallEvery(1, &TrainTroopUI::CalTime);
}

// With exactly 0 left, the window still stays open; it closes at the first call that finds a
// negative time.
void TrainTroopUI::CalTime() { job_->TimeLeft() < 0 ? CloseImmediate(true) : ShowTimeLeft(); }

void TrainTroopUI::ShowTimeLeft() {
    // A finished job that waits in this barracks has a negative time, which would push the slider
    // beyond 1.
    const auto left = static_cast<int>(std::max<int64_t>(0, job_->TimeLeft()));
    workTime->SetText(OvrenUtils::GetHoursString(left, true));
    // With 30 of 120 left, the slider stands at 0.75.
    workSlider->SetValue(1 - static_cast<double>(left) / job_->WholeTime());
    shownPrice_ = std::max(0, Model<JobModel>()->GetMoneyForJobSpeedUp(job_->blockId));
    workMoney->SetText(OvrenUtils::GetStrForNumber(int64_t{shownPrice_}));
}

void TrainTroopUI::ClickUseItem() { UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {job_->blockId}); }

void TrainTroopUI::InstantTraining() {
    // The block is copied, because a refresh may replace job_ before the purchase goes through.
    const auto finish = [this, block = job_->blockId] {
        SendOrder(Msg::InstantTraining{.blockId = block}, {this, [this] { CloseImmediate(false); }});
    };
    // The price can change while time runs, so the purchase gets both a function that works it out
    // afresh and the amount last shown on the button.
    Purchase{.price = [block = job_->blockId] { return Model<JobModel>()->GetMoneyForJobSpeedUp(block); },
             .buy = {this, finish},
             .isAsked = false}
        .Offer(shownPrice_);
}

void TrainTroopUI::CancelTraining() {
    // A promotion is also a training job and differs only in its subType, which decides the
    // question to ask.
    const bool isNew = job_->subType == SubJobType::Training_Troop;
    UIManager::OpenConfirmPopupUI(
        {Word(isNew ? "UI.GiveupRecruit" : "UI.GiveupUpgrade"), 0},
        {this, [this] {
             // The window closes only once the server has accepted; by then, the model has already
             // removed the job.
             TroopModel::CancelTraining(job_->blockId, {this, [this] { CloseImmediate(false); }});
         }});
}
