#include "city/screen/QuickUseSpeedUpItem.h"

#include "city/bag/ItemCellEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/buildings/ConfigModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/screen/Purchase.h"
#include "city/tech/TechModel.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/QuickUseId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(QuickUseSpeedUpItem, buildingIcon, title, timeTxt, tipsTxt, speedTxt, moneyTxt, speedBtn, RightFinishiBtn,
     SpeedDetailBtn, ClickSpeedUp, UseMoneyForSpeedUp, OpenUseItemDetails)

namespace {

constexpr double kGlowingLeap = 50;  // seconds; the bar glows if an item saves at least this much

struct Work {
    int quickUseId;
    bool hasFreeTime;  // whether the last minutes of the job are free
    const char* title;
};

Work WorkOf(JobType::Id type) {
    switch (type) {
        case JobType::Upgrading_Tech: return {QuickUseId::SpeedUpResearch, true, "Title.ResearchSpeedUp"};
        case JobType::Treatment: return {QuickUseId::SpeedUpHealing, false, "Title.TreatmentSpeedUp"};
        case JobType::Training_Troop: return {QuickUseId::SpeedUpTraining, false, "Title.TrainSpeedUp"};
        default: return {QuickUseId::SpeedUpBuilding, true, "Title.ArchitectureSpeedUp"};
    }
}

}  // namespace

void QuickUseSpeedUpItem::InitUIData(const Values& parameters) {
    blockId = Model<BuildingInfoModel>()->GetDefultSameBuildId(parameters[0].As<int>());
    jobOperation = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    if (!jobOperation) return CloseImmediate(true);
    const Work work = WorkOf(jobOperation->jobType);
    quickUseId = work.quickUseId;
    useFreeTime = work.hasFreeTime;
    title->SetText(LocalizationMgr::GetTextForKey(work.title));
    const auto building = BlockButtonModel::GetBuildingOn(blockId);
    if (const auto type = building ? BuildingInfoModel::GetBuildingTypeForId(building->GetType()) : nullptr)
        buildingIcon->SetSprite(BuildingPicture(*type, building->GetLevel()));
    slider->SetValue(1 - static_cast<double>(TimeLeft()) / jobOperation->WholeTime());
    InitQuickUse();
    Refresh();
    CallEvery(1, &QuickUseSpeedUpItem::Tick, 1);
}

// If the player saves speed-ups that could finish the job now, the main screen goes on to another task.
void QuickUseSpeedUpItem::OnClosedByPlayer() {
    if (!jobOperation || BagModel::AllTimeForItemUse(FindBest(quickUseId, Need())) < Need()) return;
    jobOperation->isLeftToRun = true;
    OvrenEventManager::SendMessage(EventName::Refresh_CityTask);
}

// ---- The time that is left ----

int64_t QuickUseSpeedUpItem::TimeLeft() const { return jobOperation ? jobOperation->TimeLeft() : 0; }

int64_t QuickUseSpeedUpItem::Need() const {
    return TimeLeft() - (useFreeTime ? Model<BuildingInfoModel>()->GetFreeSpeedUpTime() : 0);
}

// Lists the items. They have to cover the remaining time, except for last minutes that are free.
void QuickUseSpeedUpItem::RefreshScrollViewData() {
    CalTime();
    if (TimeLeft() <= 0) return;
    ShowOffers({.blockId = std::to_string(blockId),
                .quickUseItemId = quickUseId,
                .needNum = {this, &QuickUseSpeedUpItem::Need}});
}

void QuickUseSpeedUpItem::Tick() {
    jobOperation = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    // A popup over this window is about the job, too, so both close at once.
    if (TimeLeft() > 0 || UIManager::GetCurrentUI().Get() != this) return CalTime();
    timeTxt->SetText(Word("UI.SpeedUpRemainingTime", {OvrenUtils::GetHoursString(0)}));
    SlideBar(1, /*isGlowing=*/false);
    CloseWhenNoticed();
}

void QuickUseSpeedUpItem::CalTime() {
    jobOperation = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    if (TimeLeft() <= 0) return End();
    const int left = static_cast<int>(TimeLeft());
    const std::string time = Word("UI.SpeedUpRemainingTime", {OvrenUtils::GetHoursString(left)});
    const int freeTime = Model<BuildingInfoModel>()->GetFreeSpeedUpTime();
    timeTxt->SetText(
        useFreeTime ? Word("UI.TextAndMore", {time, Word("UI.SpeedUpFreeTime", {OvrenUtils::GetHoursString(freeTime)})})
                    : time);
    const double whole = jobOperation->WholeTime();
    const double done = 1 - left / whole;
    SlideBar(done, (done - slider->GetValue()) * whole > kGlowingLeap);

    shownPrice_ = GetMoney();
    moneyTxt->SetText(OvrenUtils::GetStrForNumber(shownPrice_));
    RightFinishiBtn->SetActive(shownPrice_ > 0);
    CalOneClickItem();
}

void QuickUseSpeedUpItem::CalOneClickItem() {
    const auto best = IsFree() ? BagModel::Items() : FindBest(quickUseId, Need());
    speedTxt->SetText(IsFree()       ? Word("UI.Free")
                      : best.empty() ? Word("Btn.OneKeyUse")
                                     : Word("Btn.UseBest", {BagModel::CountOf(best)}));
    SpeedDetailBtn->SetActive(IsFree() || !best.empty());
    UIManager::SetButtonInteractable(speedBtn, IsFree() || !best.empty());
    if (IsFree()) return tipsTxt->SetText(Word("UI.FreeAccelerationNotes"));
    if (best.empty()) return tipsTxt->SetText("");
    const auto saved = static_cast<int>(BagModel::AllTimeForItemUse(best));
    tipsTxt->SetText(Word("UI.SpeedUpQuickUseProp", {BagModel::CountOf(best), OvrenUtils::GetHoursString(saved)}));
}

// Closes this window and the popups that it has opened, because the job has ended.
void QuickUseSpeedUpItem::End() {
    const std::string_view about[] = {UIName::UI_ConfirmPopup, UIName::UI_ShowItem, UIName::UI_BuyAndUse,
                                      UIName::UI_OneKeyUseDetails_win};
    for (const std::string_view window : about)
        if (UIManager::GetCurrentUIName() == window) UIManager::GetCurrentUI()->CloseImmediate(true);
    if (!jobOperation) OvrenEventManager::SendMessage(EventName::RecycleTips, blockId);
    CloseImmediate(false);
}

// ---- Buttons ----

void QuickUseSpeedUpItem::ClickSpeedUp() {
    if (IsFree()) return FreeSpeed();
    const auto best = FindBest(quickUseId, Need());
    if (best.empty())
        return UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.SpeedupInsufficient"), 0});
    const int64_t wasted = BagModel::AllTimeForItemUse(best) - Need();
    if (wasted < ServerConfigManager::Instance()->GetItemSpeedUpTips()) return UseBest(best);
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.ItemSpeedUpTips", {wasted}), 0},
                                  {this, [this, best] { UseBest(best); }});
}

// Uses these items. If they cover the need, then finishes the job by a second request. It must wait until the server
// has used the items: before that, it would cost diamonds. If no time is left at all, a building or research job ends
// by itself.
void QuickUseSpeedUpItem::UseBest(const BagModel::Items& items) {
    const int64_t saved = BagModel::AllTimeForItemUse(items);
    const bool isFinished = saved >= Need() && !(useFreeTime && saved >= TimeLeft());
    Use(items, quickUseId, std::to_string(blockId), [isFinished, finish = FinishRequest()] {
        if (isFinished) finish();
    });
}

void QuickUseSpeedUpItem::UseMoneyForSpeedUp() {
    const std::string finish = LocalizationMgr::GetTextForKey("Btn.FinishNow");
    Purchase{
        .price = {this, &QuickUseSpeedUpItem::GetMoney},
        .buy = FinishRequest(),
        .texts = {.Desc = LocalizationMgr::GetTextForKey("Tips.UpgradeNow"), .confirmName = finish, .title = finish}}
        .Offer(shownPrice_);
}

int QuickUseSpeedUpItem::GetMoney() const {
    if (TimeLeft() <= 0) return -1;
    return ConfigModel::TransformMoneyForTime(static_cast<int>(TimeLeft()), useFreeTime);
}

// Returns the request that finishes the job. It may be sent after this window has closed.
Delegate<void()> QuickUseSpeedUpItem::FinishRequest() {
    const auto close = [self = Handle(this)] {
        if (self) self->CloseImmediate(false);
    };
    return [type = jobOperation->jobType, id = jobOperation->id, block = blockId, close] {
        switch (type) {
            case JobType::Training_Troop: return TroopModel::InstantTraining(block, close);
            case JobType::Upgrading_Tech: return Model<TechModel>()->InstantUpgradingTech(id, block, close);
            case JobType::Treatment: return TroopModel::ImmediatelyFinishCure(close);
            default: return Model<BuildingInfoModel>()->InstantBuilding(block, close);
        }
    };
}

void QuickUseSpeedUpItem::OpenUseItemDetails() {
    UIManager::OpenMenuUI(UIName::UI_OneKeyUseDetails_win, {Need(), quickUseId});
}
