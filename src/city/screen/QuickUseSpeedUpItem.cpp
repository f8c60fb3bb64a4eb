#include "city/screen/QuickUseSpeedUpItem.h"

#include "city/bag/ItemCellEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingPicture.h"
#include "city/scene/BlockButtonModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(QuickUseSpeedUpItem, buildingIcon, title, timeTxt, tipsTxt, speedTxt, moneyTxt, slider, speedBtn, RightFinishiBtn,
     SpeedDetailBtn, ClickSpeedUp, UseMoneyForSpeedUp, OpenUseItemDetails)
TEMPLATES(QuickUseSpeedUpItem, "QuickUseSpeedUpItem_win")

namespace {

constexpr int kFinishNow = 1004;  // the button of the ring menu
constexpr float kTimeBarSlide = 0.5f;

struct Work {
    int quickUseId;
    bool hasFreeTime;  // its last minutes cost nothing
    const char* title;
};

Work WorkOf(JobType type) {
    switch (type) {
        case JobType::Destory_Build: return {2, false, "Title.ArchitectureSpeedUp"};
        case JobType::Upgrading_Tech: return {3, true, "Title.ResearchSpeedUp"};
        case JobType::Treatment: return {4, false, "Title.TreatmentSpeedUp"};
        case JobType::Training_Troop: return {5, false, "Title.TrainSpeedUp"};
        default: return {2, true, "Title.ArchitectureSpeedUp"};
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
        buildingIcon->SetSprite(BuildingPicture(*type));
    InitQuickUse();
    Refresh();
    CallEvery(1, &QuickUseSpeedUpItem::CalTime, 1);
}

// ---- The time that is left ----

int64_t QuickUseSpeedUpItem::TimeLeft() const { return jobOperation->EndTime() - OvrenUtils::GetCurrentSeverTime(); }

int64_t QuickUseSpeedUpItem::Need() const {
    return TimeLeft() - (useFreeTime ? Model<BuildingInfoModel>()->GetFreeSpeedUpTime() : 0);
}

void QuickUseSpeedUpItem::Refresh() {
    CalTime();
    if (IsLeaving()) return;
    ShowOffers({.blockId = std::to_string(blockId),
                .needNum = Need(),
                .quickUseItemId = quickUseId,
                .totalTime = OvrenUtils::GetCurrentSeverTime() + Need()});
}

void QuickUseSpeedUpItem::CalTime() {
    if (IsLeaving()) return;
    jobOperation = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    if (!jobOperation || TimeLeft() <= 0) return End();
    const int left = static_cast<int>(TimeLeft());
    std::string text = LocalizationMgr::GetTextForKey("UI.SpeedUpRemainingTime", {OvrenUtils::GetHoursString(left)});
    if (useFreeTime)
        text += " " + LocalizationMgr::GetTextForKey(
                          "UI.SpeedUpFreeTime",
                          {OvrenUtils::GetHoursString(Model<BuildingInfoModel>()->GetFreeSpeedUpTime())});
    timeTxt->SetText(text);
    const double whole = std::max({1, jobOperation->preNeedTime, jobOperation->needTime});
    Tweener::Slide(slider, 1 - left / whole, kTimeBarSlide);

    const int money = Model<JobModel>()->GetMoneyForJobSpeedUp(blockId);
    moneyTxt->SetText(OvrenUtils::GetStrForNumber(int64_t{money}));
    RightFinishiBtn->SetActive(money > 0);
    CalOneClickItem();
    if (isInUseMoney && UIManager::GetCurrentUIName() == UIName::UI_ConfirmPopup) ShowPurchase(money);
}

void QuickUseSpeedUpItem::CalOneClickItem() {
    speedTxt->SetText(LocalizationMgr::GetTextForKey(IsFree() ? "UI.Free" : "Btn.OneKeyUse"));
    const auto best = IsFree() ? BagModel::Items() : FindBest(quickUseId, Need());
    SpeedDetailBtn->SetActive(!best.empty());
    UIManager::SetButtonInteractable(speedBtn, IsFree() || !best.empty());
    if (IsFree())
        tipsTxt->SetText(LocalizationMgr::GetTextForKey("UI.FreeAccelerationNotes"));
    else if (best.empty())
        tipsTxt->SetText("");
    else
        tipsTxt->SetText(LocalizationMgr::GetTextForKey("UI.SpeedUpQuickUseProp",
                                                        {CountOf(best), BagModel::AllTimeForItemUse(best)}));
}

// The work has ended, and with it the question whether to pay for that.
void QuickUseSpeedUpItem::End() {
    if (isInUseMoney && UIManager::GetCurrentUIName() == UIName::UI_ConfirmPopup) UIManager::CloseWithOutTime(true);
    OvrenEventManager::SendMessage(EventName::RecycleTips, blockId);
    CloseImmediate(false);
}

// ---- Buttons ----

void QuickUseSpeedUpItem::ClickSpeedUp() {
    if (IsFree()) return Finish();
    const auto best = FindBest(quickUseId, Need());
    if (best.empty())
        return UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.SpeedupInsufficient"), 0});
    const int64_t wasted = BagModel::AllTimeForItemUse(best) - Need();
    if (wasted < ServerConfigManager::Instance()->GetItemSpeedUpTips()) return UseBest(best);
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.ItemSpeedUpTips", {wasted}), 0},
                                  {this, [this, best] { UseBest(best); }});
}

// When the items cover all but the free minutes, the work is finished as well; but never for diamonds, which nobody
// has agreed to spend.
void QuickUseSpeedUpItem::UseBest(const BagModel::Items& items) {
    Use(items, quickUseId, std::to_string(blockId), [self = Handle(this)] {
        if (self && Model<JobModel>()->IsFreeJob(self->blockId)) self->Finish();
    });
}

void QuickUseSpeedUpItem::UseMoneyForSpeedUp() {
    const int money = Model<JobModel>()->GetMoneyForJobSpeedUp(blockId);
    if (money == 0) return Finish();
    if (money < 0) return;
    isInUseMoney = true;
    ShowPurchase(money);
}

void QuickUseSpeedUpItem::ShowPurchase(int money) {
    const std::string finish = LocalizationMgr::GetTextForKey("Btn.FinishNow");
    OvrenUtils::OpenPurchaseUi(
        money, {this, &QuickUseSpeedUpItem::Finish},
        {.Desc = LocalizationMgr::GetTextForKey("Tips.UpgradeNow"), .confirmName = finish, .title = finish},
        {this, [this] { isInUseMoney = false; }});
}

void QuickUseSpeedUpItem::Finish() {
    isInUseMoney = false;
    if (const auto finish = Model<BlockButtonModel>()->GetClickBuildButtonList(kFinishNow, blockId)) finish();
}

void QuickUseSpeedUpItem::OpenUseItemDetails() {
    UIManager::OpenMenuUI(UIName::UI_OneKeyUseDetails_win, {Need(), quickUseId});
}
