/*
 * Holds what the panels of single activities share: the current record, its table row, the
 * countdown text and the ways to get a newer record. InitUIData stores record and row before it
 * calls ShowActivity, so a derived panel can use them there. Later records arrive as the response
 * to GetActivityInfo or as a push after FollowUpdates; both replace activityInfo first and then
 * call the derived panel's hook.
 */
#include "events/activities/centre/ActivityPanel.h"

#include "core/Countdown.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ActivityPanel, maskManager)

void ActivityPanel::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    if (parameters.empty() || !parameters[0].Is<Ref<Msg::ActivityInfo>>())
        return OvrenDebug::LogError("ActivityInfo is null");
    const auto chosen = parameters[0].As<Ref<Msg::ActivityInfo>>();
    // The panel is reused for several activities. Without this, its lists could still hold cells
    // of the activity shown before.
    if (activityInfo && activityInfo->id != chosen->id)
        for (const auto& list : Owner().GetComponentsInChildren<LoopScrollRect>(true)) list->ClearCells();
    activityInfo = chosen;
    activityCenter = ActivityCenterManager::Instance()->GetDataByID(activityInfo->id);
    ShowActivity();
}

std::string ActivityPanel::RemainingTime() const {
    // The end comes from the table, not from the record's endTime: a last day of 7 gives the start
    // plus seven times kDay. Needs activityCenter to be set.
    const int64_t start = activityInfo->startTime, end = start + activityCenter->GetLastDay() * ActivityModel::kDay;
    return Word("UI.ActivityUTCRemainingTime", {Countdown::Until(end).Left(), start, end});
}

void ActivityPanel::ShowTimeLimit(const Handle<Text>& text) {
    timeLimit_ = text;
    // Ends the repetition of an earlier call, so that timers don't pile up and a text without a
    // time limit stays empty.
    CancelCall(&ActivityPanel::RefreshTimeLimit);
    if (activityCenter->GetTimeType() == 0) return text->SetText("");
    RefreshTimeLimit();
    CallEvery(1, &ActivityPanel::RefreshTimeLimit, 1);
}

void ActivityPanel::RefreshTimeLimit() { timeLimit_->SetText(RemainingTime()); }

void ActivityPanel::GetActivityInfo() {
    const auto take = [this](const Ref<Msg::ActivityInfo>& answer) {
        // The request isn't cancelled when the player moves on, so a late response has to be told
        // apart by its id.
        if (answer->id != activityInfo->id) return;  // the panel shows another activity now
        activityInfo = answer;
        ShowAnswer();
    };
    FetchFromServer<Msg::ActivityInfo>(Msg::GetActivityInfo{.id = activityInfo->id}, {this, take});
}

void ActivityPanel::FollowUpdates() {
    // Lets a panel call this each time it is shown and still have one registration. Call it once
    // activityInfo is set, because the handler compares ids with it.
    UnRegister();
    OvrenEventManager::RegisterMessage(EventName::Update_ActivityInfo, this, &ActivityPanel::UpdateActivityInfoData);
}

void ActivityPanel::UnRegister() {
    OvrenEventManager::UnRegisterMessage(EventName::Update_ActivityInfo, this, &ActivityPanel::UpdateActivityInfoData);
}

// If the server has pushed a new record of the panel's activity, shows it. A hidden panel ignores the push, because it
// is filled again when the player chooses it.
void ActivityPanel::UpdateActivityInfoData(const Value& obj) {
    if (!Owner().IsActive() || !obj.Is<Ref<Msg::ActivityInfo>>()) return;
    const auto pushed = obj.As<Ref<Msg::ActivityInfo>>();
    if (pushed->id != activityInfo->id) return;
    activityInfo = pushed;
    ShowUpdate();
}
