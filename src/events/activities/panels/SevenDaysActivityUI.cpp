/*
 * Runs an event whose tasks open day by day and whose collected boxes can be opened at the end.
 * ShowActivity sets up the fixed parts and the tabs through CommonData, and RefreshData then
 * redraws dots, progress, tasks and the box panel whenever newer data come. A timer calls
 * RefreshText each second, which updates the countdown and also notices a new day. openDay counts
 * from 0 but selectDays from 1, and subGroup is the chosen tab within the day. SevenDayTips lists
 * what a box may contain.
 */
#include "events/activities/panels/SevenDaysActivityUI.h"

#include "content/AssetManager.h"
#include "core/Countdown.h"
#include "core/OvrenUtils.h"
#include "gds/Drop.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/ItemId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/AttributeDescTips.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(SevenDaysActivityUI, toggles, subToggles, locks, unGets, subUnGets, arrows, subToggleTxt, scrollRect, title, desc,
     number, boxCount, heroImage, progress, boxGo, boxPnl, tipsPosTrans, ClickDays, ClickGroup, ClickLockButton,
     ClickRewardsBox, ClickGetBoxBtn, ShowHeroDes)
BIND(SevenDayTips, position, rewardParent, OnClickOutside)

namespace {

// kLastOpenDay counts from 0, so the fifth day is the last one that opens.
constexpr int kLastOpenDay = 4, kDaysWithoutTasks = 2;

// Returns -1 if no toggle is on; the callers turn this into day 0 or group 0.
int FirstThatIsOn(const std::vector<Handle<Toggle>>& toggles) {
    const auto found = std::ranges::find_if(toggles, [](const auto& toggle) { return toggle->IsOn(); });
    return found == toggles.end() ? -1 : static_cast<int>(found - toggles.begin());
}

std::vector<int> ContentsOfBox(int item) {
    std::vector<int> ids;
    const auto box = ItemNewManager::Instance()->GetDataByID(item);
    // The second number of the box's first effect names the drop group, so shorter data give an
    // empty list.
    if (!box || box->GetEffect().empty() || box->GetEffect()[0].size() < 2) return ids;
    for (const auto& [key, drop] : DropManager::Instance()->GetAllDataDict())
        if (drop->GetDropGroup() == box->GetEffect()[0][1])
            for (const int id : drop->GetDropIds())
                if (std::ranges::count(ids, id) == 0) ids.push_back(id);
    return ids;
}

}  // namespace

void SevenDaysActivityUI::ShowActivity() {
    UIManager::Instance()->BoxPosition = boxGo->Position();
    // Must come before RefreshData, which uses the number of boxes, the open day and the selected
    // day set here.
    CommonData();
    RefreshData();
    FollowUpdates();
    GetActivityInfo();
}

void SevenDaysActivityUI::ShowAnswer() { RefreshData(); }
void SevenDaysActivityUI::ShowUpdate() { RefreshData(); }

int64_t SevenDaysActivityUI::TimeSinceStart() const {
    return OvrenUtils::GetCurrentSeverTime() - activityInfo->startTime;
}

// Returns the number of whole days since the activity began. The number rises one second after midnight, because the
// week's boxes also open one second late.
int64_t SevenDaysActivityUI::DaysSinceStart() const { return (TimeSinceStart() - 1) / ActivityModel::kDay; }

// Negative until the boxes open, and then its size is the wait in seconds. With a duration of 7
// days, the result six days after the start is minus one day.
int SevenDaysActivityUI::TimeSinceBoxesOpened() const {
    return static_cast<int>(TimeSinceStart() -
                            ServerConfigManager::Instance()->GetCommanderMissionDuration() * ActivityModel::kDay);
}

void SevenDaysActivityUI::CommonData() {
    const auto model = Model<ActivityModel>();
    heroImage->SetSprite(AssetManager::Instance()->LoadSprite(activityCenter->GetEventAwardsDisplay(),
                                                              AssetManager::UISprite_Path_Bigimage));
    title->SetText(Word(activityCenter->GetActivityTitle()));
    totalBoxCount = model->GetSevenDaysBoxCount(activityInfo->id);
    boxGo->SetActive(totalBoxCount > 0);
    // Must be set before ShowDays, because ShowLocks compares the days with it.
    activityDurDay = model->GetSevenDayTime(activityInfo->id);
    ShowDays();
    RefreshText();
    // CommonData runs on each ShowActivity, so a timer that is still pending is kept and no second
    // one starts.
    if (!IsCallPending(&SevenDaysActivityUI::RefreshText)) CallEvery(1, &SevenDaysActivityUI::RefreshText, 1);
}

void SevenDaysActivityUI::ShowDays() {
    ShowLocks();
    // Set before the toggle is switched on, so that a ClickDays caused by the switch finds the day
    // unchanged and does not choose the group a second time.
    selectDays = openDay + 1;
    toggles[openDay]->SetOn(true);
    ChooseGroup(0);
}

void SevenDaysActivityUI::ShowLocks() {
    shownDay_ = DaysSinceStart();
    // The clamp keeps the index within the tabs: a time before the start gives 0, and the ninth
    // day still gives 4.
    openDay = static_cast<int>(std::clamp<int64_t>(TimeSinceStart() / ActivityModel::kDay, 0, kLastOpenDay));
    for (int day = 0; day < std::ssize(toggles); ++day) {
        // A tab needs a day within the activity, and all tabs go once the open day reaches its
        // length. With a length of 3, tabs 0 to 2 show during the first three days and none from
        // the fourth on.
        toggles[day]->Owner().SetActive(openDay < activityDurDay && day < activityDurDay);
        toggles[day]->SetInteractable(day <= openDay);
        locks[day]->SetActive(day > openDay);
    }
}

// Opens the tasks of the next day at midnight. The day that the player is looking at stays selected.
void SevenDaysActivityUI::FollowDays() {
    // Called every second, so it does nothing until the day changes. DaysSinceStart changes one
    // second after the quotient that ShowLocks uses, so openDay has already moved on by then.
    if (DaysSinceStart() == shownDay_) return;
    ShowLocks();
    RefreshData();
}

void SevenDaysActivityUI::RefreshText() {
    // Counts down to the end of the tasks, not of the event: with 7 as the last day, the time runs
    // out five full days after the start.
    const int64_t left = (activityCenter->GetLastDay() - kDaysWithoutTasks) * ActivityModel::kDay - TimeSinceStart();
    desc->SetText(left > 0 ? Word(activityCenter->GetActivityDesc(),
                                  {OvrenUtils::GetHoursString(static_cast<int>(left), /*showZero=*/true)})
                           : Word("Event.SevenDays.Over"));
    FollowDays();
}

void SevenDaysActivityUI::RefreshData() {
    IninUnGetIcon();
    const int boxes = activityInfo->boxCount;
    // Before the opening time, zero boxes only means that none is earned yet, so the bar stays.
    // Afterwards it means that there are none to open, and the bar goes.
    const bool canOpen = TimeSinceBoxesOpened() >= 1, isOver = canOpen && boxes < 1;
    for (const auto& object : {&progress->Owner(), &number->Owner()}) object->SetActive(totalBoxCount > 0 && !isOver);
    if (totalBoxCount > 0) {
        // The cast prevents integer division: 3 of 12 boxes gives 0.25 instead of 0. The check
        // above rules out a division by zero.
        progress->SetValue(double(boxes) / totalBoxCount);
        number->SetText(Word("UI.AlreadyObtainedbox", {OvrenUtils::OutOf(boxes, totalBoxCount)}));
    }
    InitScrollViewData();
    boxCount->SetText(OvrenUtils::CovrtToCountName(boxes));
    boxPnl->SetActive(canOpen && boxes > 0);
}

void SevenDaysActivityUI::IninUnGetIcon() {
    const auto model = Model<ActivityModel>();
    for (int day = 1; const auto& dot : unGets) {
        const auto isWaiting = [&](const auto& group) { return model->IsGetRewards(activityInfo, day, group.groupId); };
        // day counts from 1 and openDay from 0, hence the shift: with openDay 1, only the first
        // two days can have a dot. One group with a waiting reward is enough.
        dot->SetActive(day - 1 <= openDay &&
                       std::ranges::any_of(model->GetSubTitleForDays(activityInfo->id, day), isWaiting));
        ++day;
    }
}

void SevenDaysActivityUI::InitScrollViewData() {
    const auto model = Model<ActivityModel>();
    const auto groupList = model->GetSubTitleForDays(activityInfo->id, selectDays);
    for (size_t k = 0; k < subToggles.size(); ++k) {
        subToggles[k]->Owner().SetActive(k < groupList.size());
        if (k >= groupList.size()) continue;
        subToggleTxt[k]->SetText(Word(groupList[k].key));
        subUnGets[k]->SetActive(model->IsGetRewards(activityInfo, selectDays, groupList[k].groupId));
    }
    // A day may have fewer groups than the chosen index, so the list is emptied instead of reading
    // past the end.
    if (subGroup >= std::ssize(groupList)) return scrollRect->ClearCells();
    FillCells(scrollRect, model->GetActTaskList(activityInfo, selectDays, groupList[subGroup].groupId, maskManager,
                                                boxGo->Position()));
}

// ---- Tabs of days and groups

void SevenDaysActivityUI::ChooseGroup(int index) {
    // Set before the toggle is switched on, so that ClickGroup sees the same index and does not
    // call back into this method.
    subGroup = index;
    for (int k = 0; const auto& arrow : arrows) arrow->SetActive(k++ == index);
    subToggles[index]->SetOn(true);
    scrollRect->ClearCells();
    InitScrollViewData();
}

void SevenDaysActivityUI::ClickDays(bool isOn) {
    // The callback does not say which tab it belongs to, so the tab is found by its state.
    const int day = FirstThatIsOn(toggles) + 1;
    // The tab being switched off is ignored. The exchange stores the new day and yields the old
    // one, so a tap on the selected day keeps the chosen group.
    if (isOn && activityInfo && std::exchange(selectDays, day) != day) ChooseGroup(0);
}

void SevenDaysActivityUI::ClickGroup(bool isOn) {
    const int index = std::max(0, FirstThatIsOn(subToggles));
    if (isOn && index != subGroup) ChooseGroup(index);
}

void SevenDaysActivityUI::ClickLockButton(int day) {
    // `day` counts from 0 here: day 2 opens two full days after the start.
    const int left = Countdown::Until(activityInfo->startTime + day * ActivityModel::kDay).Left();
    UIManager::ShowNotice(Word("Tips.ActivityNotOpened", {OvrenUtils::GetHoursString(left)}));
}

// ---- Boxes of the week

void SevenDaysActivityUI::ClickRewardsBox() {
    // The notice about the wait does not end the method; the contents are shown before and after
    // the opening time alike.
    if (const int wait = -TimeSinceBoxesOpened(); wait > 0)
        UIManager::ShowNotice(Word("Tips.BoxAwardReceiveTime", {OvrenUtils::GetHoursString(wait)}));
    const auto tasks = ActivityModel::GetActTaskType(activityInfo->id);
    // The first task's first box stands for the whole activity. Without one the id is 0.
    const int box = tasks.empty() || tasks[0]->GetBoxReward().empty() ? 0 : tasks[0]->GetBoxReward()[0];
    UIManager::OpenMenuUI(UIName::UI_SevenDayTips, {boxGo->Position(), ContentsOfBox(box)});
}

void SevenDaysActivityUI::ClickGetBoxBtn() {
    const int itemCount = activityInfo->boxCount;
    if (itemCount < 1) return UIManager::ShowNoticeByLangueKey("Tips.NotObtainedBoxAward");
    // itemCount is copied because the record may have changed when the response comes, and the
    // pop-up must show the number from the time of the order. The handle is tested twice since the
    // panel may be gone before the response, or may go while Update_AllActivity is handled.
    const auto opened = [self = Handle(this), itemCount] {
        if (self) self->boxPnl->SetActive(false);
        OvrenEventManager::SendMessage(EventName::Update_AllActivity);
        if (self) self->GetComponentInParents<BaseUI>()->CloseImmediate(false);
        ActivityRewards::PopUp({ItemInfoEntity::Of(ItemId::MissionBox, itemCount)});
    };
    SendOrder(Msg::GetActivityTaskBox{.activityId = activityInfo->id}, opened);
}

void SevenDaysActivityUI::ShowHeroDes() {
    if (const auto tips = AttributeDescTips::Toggle(-1, tipsPosTrans, maskManager->GetClickEvent()))
        tips->UpdateUiDatas({Word(activityCenter->GetEventAwardsDesc())});
}

void SevenDayTips::InitUIData(const Values& parameters) {
    // The parameters come in the order in which ClickRewardsBox passes them: the position first,
    // then the item ids.
    position->SetPosition(parameters[0].As<Vector3>());
    ActivityRewards::Items items;
    // The count is 0 because these are possible contents, with no amounts known here.
    for (const int id : parameters[1].As<std::vector<int>>()) items.push_back(ItemInfoEntity::Of(id, 0));
    OvrenUtils::AddItems(items, rewardParent, itemList, "DailyBoxReward_cell");
}

void SevenDayTips::OnClickOutside() { CloseOnlyInCode(); }
