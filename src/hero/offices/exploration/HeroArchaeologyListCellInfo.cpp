/*
 * Shows one row of the exploration list and turns a tap into whatever its state allows.
 * `ChangeData()` resets the cell, then `ShowState()` picks the visible parts and stores the
 * matching step in `action`: start, watch progress or collect. While an exploration runs,
 * `ShowCd()` updates the time, price and slider every second and switches to the finished state
 * when the time is up. Paying takes the path `SpeedUp()`, `Hurry()`, `SpeedUpValue()`, with an
 * animation before the server is told. Server answers and delayed calls can find the cell filled
 * with other data, so they check that first.
 */
#include "hero/offices/exploration/HeroArchaeologyListCellInfo.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/ConfigModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "engine/input/TouchHold.h"
#include "gds/ExpeditionMission.h"
#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"
#include "rules/OfficeRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

BIND(HeroArchaeologyListCellInfo, Icon, TaskName, NoOpenText, CdText, mSliderCdText, SpeedUpText, StarObjs, DetiailObj,
     SpeedUpBtn, GetRewardBtn, GetText, CheckBtn, ConditionSure, mSlider, ItemDatas, SpeedUp)

static std::vector<Ref<ItemInfoEntity>> FindsOf(const Msg::ArchaeologysTask& task) {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& reward : task.Reward) items.push_back(ItemInfoEntity::Of(reward->Id, reward->Count));
    return items;
}

// The callback holds the exploration itself, so the rewards can still be shown when the cell is
// gone or shows another one.
static auto ShowFinds(const Ref<Msg::ArchaeologysTask>& task) {
    return [task](const Msg::Result&) { UIManager::OpenRewardsTips(FindsOf(*task)); };
}

double ProgressOf(const Msg::ArchaeologysTask& task) {
    const double whole = HeroArchaeologyManager::Instance()->GetDataByID(task.TaskId)->GetTime();
    const auto left = static_cast<double>(task.EndTime - OvrenUtils::GetCurrentSeverTime());
    // With a duration of 3600 seconds and 900 left, the result is 0.75. A duration below 1 counts
    // as complete, which also avoids a division by zero.
    return whole < 1 ? 1 : std::clamp(1 - left / whole, 0.0, 1.0);
}

void HeroArchaeologyListCellInfo::ChangeData(int, const Value& item) {
    ResetInfo();
    const bool isTask = item.Is<Ref<HeroArchaeologyTaskItemData>>();
    DetiailObj->SetActive(isTask);
    if (!isTask) return ShowLocked(item.As<int>());
    data = item.As<Ref<HeroArchaeologyTaskItemData>>()->Task;
    heroArchaeology = item.As<Ref<HeroArchaeologyTaskItemData>>()->Archaeology;
    Icon->SetSprite(HeroModel::GetHeroArchaeologyIcon(heroArchaeology->GetIcon()));
    TaskName->SetText(Word(heroArchaeology->GetName()));
    ShowFirst(StarObjs, heroArchaeology->GetArchaeologyQuality());
    ShowState();
    ShowRewards();
}

void HeroArchaeologyListCellInfo::ResetInfo() {
    CancleSelectItem();
    // Without this, the timer and the animation of the previous content would go on changing a
    // cell that now shows something else.
    CancelCall(&HeroArchaeologyListCellInfo::ShowCd);
    hurrying_.Kill();
    isInSpeedUp = false;
    for (const auto& part : {SpeedUpBtn, GetText, GetRewardBtn, CheckBtn, ConditionSure}) part->SetActive(false);
    for (const auto& text : {mSliderCdText, NoOpenText, CdText}) text->SetText("");
    mSlider->Owner().SetActive(false);
    ShowOrHideTip(false);
    action = {};
}

void HeroArchaeologyListCellInfo::ShowLocked(int missionId) {
    if (const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(missionId))
        NoOpenText->SetText(
            Word("Tips.UnlockedThroughChapter", {mission->GetChapter(), Word(mission->GetBattleField())}));
}

void HeroArchaeologyListCellInfo::ShowState() {
    const auto state = data->State;
    if (state == ArchaeologysTaskState::canGetReward) return CanGetState();
    if (state == ArchaeologysTaskState::progressing) {
        SpeedUpBtn->SetActive(true);
        mSlider->Owner().SetActive(true);
        action = {this, &HeroArchaeologyListCellInfo::ProgressLogic};
        // The timer is started before the first call, because `ShowCd()` may find the time already
        // up and must then be able to cancel it.
        CallEvery(1, &HeroArchaeologyListCellInfo::ShowCd, 1);
        return ShowCd();
    }
    const auto heroes = Model<HeroModel>();
    CheckBtn->SetActive(true);
    // In every state left here the duration is shown, but only an exploration not yet started gets
    // an enabled button and an action.
    UIManager::SetButtonInteractable(CheckBtn, state == ArchaeologysTaskState::none);
    CdText->SetText(OvrenUtils::GetHoursString(
        OfficeRules::SecondsOf(*heroArchaeology, heroes->GetArchaeologyBuff(EffectId::HeroExploreTimeEffect))));
    if (state != ArchaeologysTaskState::none) return;
    action = {this, &HeroArchaeologyListCellInfo::StartTask};
    ConditionSure->SetActive(heroes->IsCanArch(*heroArchaeology));
}

void HeroArchaeologyListCellInfo::ShowRewards() {
    FillCells(ItemDatas, FindsOf(*data));
    const auto mask = Model<HeroModel>()->CurrentMaskManager;
    for (const auto& cell : ItemDatas) {
        if (!cell->Owner().IsActive()) continue;
        cell->MaskClickEvent = mask->GetClickEvent();
        mask->AddClickArea(cell->Owner().Rect());
    }
}

void HeroArchaeologyListCellInfo::ShowCd() {
    const auto left = static_cast<int>(data->EndTime - OvrenUtils::GetCurrentSeverTime());
    if (left < 1) {
        ResetInfo();
        // The state is changed locally, without waiting for the server, so that filling the cell
        // again with this exploration also shows the reward.
        data->State = ArchaeologysTaskState::canGetReward;
        return CanGetState();
    }
    mSliderCdText->SetText(OvrenUtils::GetHoursString(left));
    money = ConfigModel::TransformMoneyForTime(left, /*useFreeTime=*/false);
    SpeedUpText->SetText(ResourceModel::GetMoneyTxt(money));
    mSlider->SetValue(ProgressOf(*data));
}

void HeroArchaeologyListCellInfo::CanGetState() {
    ShowOrHideTip(true);
    GetText->SetActive(true);
    GetRewardBtn->SetActive(true);
    action = {this, &HeroArchaeologyListCellInfo::GetReward};
    mSlider->Owner().SetActive(true);
    mSlider->SetValue(1);
    mSliderCdText->SetText(Word("Btn.finished"));
}

void HeroArchaeologyListCellInfo::OnClick() {
    BaseItemDataCanSelect::OnClick();
    // Calls a copy, because the action may lead to `ResetInfo()`, which empties `action` while it
    // is still running.
    Delegate<void()>{action}();
}

void HeroArchaeologyListCellInfo::StartTask() { UIManager::OpenMenuUI(UIName::UI_HeroExploreChoose, {data}); }

void HeroArchaeologyListCellInfo::ProgressLogic() {
    if (!isInSpeedUp) UIManager::OpenPopupByName(UIName::UI_ExploreInProgress_win, {data});
}

// Requests the reward. The state of the exploration changes only with the server's next list, so until then this cell
// just offers nothing.
void HeroArchaeologyListCellInfo::GetReward() {
    // The rewards are shown in any case, but the cell is changed only if it still exists and still
    // shows this exploration.
    const auto collected = [self = Handle(this), task = data](const Msg::Result& answer) {
        ShowFinds(task)(answer);
        if (self && self->data == task) self->ShowCollected();
    };
    Model<HeroModel>()->GetArchaeologysReward(data->TaskId, collected);
}

void HeroArchaeologyListCellInfo::ShowCollected() {
    ResetInfo();
    CheckBtn->SetActive(true);
    UIManager::SetButtonInteractable(CheckBtn, false);
}

void HeroArchaeologyListCellInfo::SpeedUp() {
    if (isInSpeedUp) return;
    // While the player is asked to pay, the exploration may end, or a push may give this cell another one. So `price`
    // and `hurry` check that again.
    const auto price = [task = data] {
        const auto left = static_cast<int>(task->EndTime - OvrenUtils::GetCurrentSeverTime());
        return left < 1 ? -1 : ConfigModel::TransformMoneyForTime(left, /*useFreeTime=*/false);
    };
    const auto hurry = [this, asked = data->TaskId] {
        // The id alone is not enough: a finished exploration or a placeholder leaves `data` as it
        // was, but `ResetInfo()` has hidden the button.
        if (data->TaskId == asked && SpeedUpBtn->IsActive()) Hurry();
    };
    Purchase{.price = price, .buy = {this, hurry}}.Offer(money);
}

void HeroArchaeologyListCellInfo::Hurry() {
    constexpr float kSeconds = 1;
    // Otherwise the countdown would set the slider back during the animation, or end the
    // exploration under it.
    CancelCall(&HeroArchaeologyListCellInfo::ShowCd);
    isInSpeedUp = true;
    hurrying_ = Tweener::Slide(mSlider, 1, kSeconds).SetEase(Ease::Linear);
    // The call is made through UIManager and keeps its own reference to the exploration, so the
    // paid request goes out even if the cell is gone by then.
    UIManager::Instance()->CallAfter(kSeconds, [self = Handle(this), task = data, hold = MakeRef<TouchHold>()] {
        // `ResetInfo()` clears the flag, so a cell that has been filled again meanwhile is left
        // alone.
        if (self && self->isInSpeedUp) self->SpeedUpValue();
        Model<HeroModel>()->FinishArchaeologys(task->TaskId, ShowFinds(task));
    });
}

void HeroArchaeologyListCellInfo::SpeedUpValue() {
    ResetInfo();
    CanGetState();
}
