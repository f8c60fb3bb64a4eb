/*
 * Fills the head of a panel from one activity record and keeps it current. InitTitle has to come
 * first, because it stores the record in serverInfo, which the other methods read. While the
 * component is enabled, a message with a newer record passes through Take, and RefreshScroll then
 * refills the list and calls ActivityUpdate. In the same period OvrenTimeManager calls
 * OvrenUpdate, which renews the remaining time and the headline. The headline depends on newTasks,
 * which is computed again for each record taken over.
 */
#include "events/activities/centre/GMTActivityTitleUI.h"

#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "events/activities/ActivityModel.h"
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "gds/RechargeGiftEdit.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "rules/MissionRules.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(GMTActivityTitleUI, nameText, timeText, shortText, descText, tipsGo, bgImage, maskManager, OnShowTips)

// Returns the time until the activity brings new tasks. Returns a countdown that is over if it brings none, or if the
// player hasn't claimed the rewards of all present ones.
static Countdown UntilNewTasks(const Msg::ActivityInfo& activity) {
    const auto isTaken = [](const auto& task) { return task->State == TaskState::Taken; };
    if (activity.type != ActivityType::OperatorTasks || activity.Tasks.empty() ||
        !std::ranges::all_of(activity.Tasks, isTaken))
        return {};
    // The first task tells which group of tasks the activity uses now; rows of other groups don't
    // count. Without its row, the loop skips everything and no countdown results.
    const auto known = ActTaskManager::Instance()->GetDataByID(activity.Tasks.front()->TaskId);
    // Days count from 1: one and a half days after the start gives 1 + 1 = day 2.
    const int64_t day = (OvrenUtils::GetCurrentSeverTime() - activity.startTime) / ActivityModel::kDay + 1;
    int next = 0;
    for (const auto& [id, row] : ActTaskManager::Instance()->GetAllDataDict()) {
        if (!known || row->GetActId() != activity.id || row->GetGroupId() != known->GetGroupId()) continue;
        const int mission = row->GetTaskType() == TaskKindId::WinMission ? row->GetParameter().at(0) : 0;
        // A rematch beyond the player's current expedition is left out, or the countdown could run
        // towards a task whose mission isn't reached yet.
        const bool isTooEarly = IsRematch(mission) && mission > Model<ChapterModel>()->GetCurrentExpeditionId();
        if (row->GetStartTime() > day && !isTooEarly && (next == 0 || row->GetStartTime() < next))
            next = row->GetStartTime();
    }
    // Day n begins n - 1 days after the start, so the tasks of day 3 open at startTime plus two
    // days.
    return next > 0 ? Countdown::Until(activity.startTime + (next - 1) * ActivityModel::kDay) : Countdown();
}

void GMTActivityTitleUI::OnEnable() {
    for (const auto news : {EventName::Init_ActivityInfo, EventName::Update_ActivityInfo})
        OvrenEventManager::RegisterMessage(news, this, &GMTActivityTitleUI::RefreshScroll);
    OvrenTimeManager::Instance()->AddListener(this);
}

void GMTActivityTitleUI::OnDisable() {
    for (const auto news : {EventName::Init_ActivityInfo, EventName::Update_ActivityInfo})
        OvrenEventManager::UnRegisterMessage(news, this, &GMTActivityTitleUI::RefreshScroll);
    // At the end of the game the time manager may be destroyed first.
    if (const auto& timer = OvrenTimeManager::Instance()) timer->RemoveListener(this);
}

void GMTActivityTitleUI::InitTitle(const Ref<Msg::ActivityInfo>& activityInfo) {
    serverInfo = activityInfo;
    if (!serverInfo) return;
    tipsGo->SetActive(serverInfo->isShowHelp);
    nameText->SetText(ActivityModel::GetActivityTitle(serverInfo, nameText));
    const auto row = ActivityCenterManager::Instance()->GetDataByID(serverInfo->id);
    descText->SetText(serverInfo->describe.empty() && row
                          ? Word(row->GetActivityDesc())
                          : LocalizationMgr::FixGMTString(descText, serverInfo->describe));
    // Has to precede OvrenUpdate, which draws the headline from it.
    newTasks = UntilNewTasks(*serverInfo);
    SetBgImage(serverInfo->activityIcon);
    OvrenUpdate(0);
}

void GMTActivityTitleUI::RequestActivity() { ActivityModel::RequstActivityInfo(serverInfo->id); }

void GMTActivityTitleUI::SetBgImage(int id) {
    if (const auto row = RechargeGiftEditManager::Instance()->GetDataByID(id))
        bgImage->SetSprite(
            AssetManager::Instance()->LoadSprite(row->GetIcon(), AssetManager::UISprite_Path_BigActivity));
}

void GMTActivityTitleUI::OvrenUpdate(float /*delta*/) {
    // The timer can call before InitTitle has stored a record.
    if (!serverInfo) return;
    const auto left = static_cast<int>(serverInfo->endTime - OvrenUtils::GetCurrentSeverTime());
    timeText->SetText(Word("UI.ActivityUTCRemainingTime", {left, serverInfo->startTime, serverInfo->endTime}));
    ShowHeadline();
}

void GMTActivityTitleUI::ShowHeadline() {
    if (!shortText) return;
    // A running countdown displaces the headline. Once it is over, the next tick brings back the
    // table's short text, or clears the line if the record has its own description.
    if (!newTasks.IsOver()) return shortText->SetText(Word("UI.ActivityNewTasks", {newTasks.Left()}));
    const auto row = ActivityCenterManager::Instance()->GetDataByID(serverInfo->id);
    shortText->SetText(serverInfo->describe.empty() && row ? Word(row->GetActivityShortDesc()) : "");
}

void GMTActivityTitleUI::OnShowTips() {
    if (serverInfo) UIManager::OpenMenuUI(UIName::UI_Help, {serverInfo->helpText});
}

bool GMTActivityTitleUI::Take(const Value& message) {
    if (!serverInfo || !message.Is<Ref<Msg::ActivityInfo>>()) return false;
    const auto record = message.As<Ref<Msg::ActivityInfo>>();
    // Afterwards the two are the same record only if the ids match, so the comparison below gives
    // the answer.
    if (record->id == serverInfo->id) serverInfo = record;
    return record == serverInfo;
}

void GMTActivityTitleUI::RefreshScroll(const Value& message) {
    if (!Take(message)) return;
    // Claiming the last reward can start the wait for new tasks, so the countdown is computed
    // again.
    newTasks = UntilNewTasks(*serverInfo);
    ShowHeadline();
    if (scrollRect) ScrollInitData();
    ActivityUpdate(serverInfo);
}

void GMTActivityTitleUI::ScrollInitData() {
    if (maskManager) maskManager->ClearAllClickArea();
    std::vector<ActivityCellEntity> entityList;
    for (const auto& task : serverInfo->Tasks) entityList.push_back({maskManager, task, serverInfo});
    // Puts the highest State first, then the lowest TaskId: tasks with state 1 and id 7, state 2
    // and id 9, state 1 and id 3 are listed as 9, 3, 7.
    std::ranges::stable_sort(entityList, {},
                             [](const auto& cell) { return std::pair(-cell.taskInfo->State, cell.taskInfo->TaskId); });
    FillCells(scrollRect, entityList);
}
