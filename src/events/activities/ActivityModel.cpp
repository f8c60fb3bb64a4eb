/*
 * Keeps the list of the player's activities current from the server's pushes and answers lookups
 * on it. A full push replaces the list, while the other pushes add, replace or remove one record.
 * Many lookups join a record with the row of the same id in the table ActivityCenter, which fills
 * in a type, order or title that the server left at 0 or empty. When activities come or go, the
 * unread flags in the device's database are adjusted too, and events tell the panels and red dots.
 * The list has to change first, because the marks are worked out from it.
 */
#include "events/activities/ActivityModel.h"

#include "app/AppConfig.h"
#include "city/scene/CityManager.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "events/activities/ActivitySqlEntity.h"
#include "gds/ActivityCenter.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "rules/TaskGoal.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/AutomaticPopupManager.h"
#include "ui/windows/MarQueesUI.h"
#include "ui/windows/UIName.h"

namespace {

// Times are in seconds, so this lies in the year 2286. The value doesn't fit in 32 bits.
constexpr int64_t kNeverEnds = 9'999'999'999;

Ref<Ovren::GDS::ActivityCenter> CenterRow(int id) { return ActivityCenterManager::Instance()->GetDataByID(id); }

// Looks only at the table and ignores the type that the server sent. An id without a row matches
// no type, so the row of a match can be used without a null check.
bool HasTableType(const Msg::ActivityInfo& info, int type) {
    const auto row = CenterRow(info.id);
    return row && row->GetType() == type;
}

// Creates a record for an entry that the activity centre lists although the server doesn't send it, such as the
// calendar. The entry never ends.
ActivityModel::Activity EntryOfType(int type, int64_t startTime) {
    // The id is the type itself, so table lookups for this entry use the row with that number.
    return MakeRef(
        Msg::ActivityInfo{.id = type, .startTime = startTime, .endTime = kNeverEnds, .orderId = type, .type = type});
}

}  // namespace

void ActivityModel::OnTables() {
    // Without this, loading the tables again would list the ids twice.
    li_wealId.clear();
    for (const auto& [id, row] : ActivityCenterManager::Instance()->GetAllDataDict())
        if (row->GetActivityClassify() == 0) li_wealId.push_back(id);
}

void ActivityModel::InitAddServerMsgHandler() {
    MarQueesUI::GetMarQueesEntity = {this, &ActivityModel::GetMarQueesEntity};

    RegisterWebSocketHandler(&ActivityModel::ReceiveActivityData);
    RegisterWebSocketHandler(&ActivityModel::ReceiveNewActivityData);
    RegisterWebSocketHandler(&ActivityModel::ReceiveDelActivityData);
    RegisterWebSocketHandler(&ActivityModel::ReceiveUpdateActivityData);
    RegisterWebSocketHandler(&ActivityModel::ReceiveMarQueesInfo);
    RegisterWebSocketHandler(&ActivityModel::ReceiveGrowthFundGiftInfo);
    RegisterWebSocketHandler(&ActivityModel::InitExchangeDataList);
    RegisterWebSocketHandler(&ActivityModel::ReceiveUpdateActivityDateListInfo);
    RegisterWebSocketHandler(&ActivityModel::ReceiveUpdateBagInfo);
    RegisterWebSocketHandler(&ActivityModel::ReceiveBagData);
}

// ---- Looking up activities

ActivityModel::Activity ActivityModel::GetActivityInfo(int id) const {
    for (const auto& info : activityInfoList)
        if (info->id == id) return info;
    return nullptr;
}

// Returns the first match in the order of the list. Replace moves an updated record to the end, so
// if two activities share a type, an update can change which of them is returned.
ActivityModel::Activity ActivityModel::GetActivityInfoByType(int type) const {
    for (const auto& info : activityInfoList)
        if (GetActivityType(info) == type) return info;
    return nullptr;
}

// Puts the started activities first, the latest start at the top, and then the coming ones in
// their order of arrival. At time 250, the starts 100, 300 and 200 give 200, 100, the calendar,
// 300.
ActivityModel::Activities ActivityModel::GetActivityInfoList() const {
    Activities started, coming;
    for (const auto& info : activityInfoList)
        if (!HasTableType(*info, ActivityType::WheelActivity))
            (info->startTime > OvrenUtils::GetCurrentSeverTime() ? coming : started).push_back(info);
    // The start time 0 makes the calendar sink below the activities with a positive start time in
    // the sort. It is added only to this result, so GetActivityInfo doesn't find it through this
    // call.
    started.push_back(EntryOfType(ActivityType::Calendar, 0));
    started.back()->title = Word("ActivityTitle-1");
    std::ranges::stable_sort(started, std::greater(), [](const auto& info) { return info->startTime; });
    started.insert(started.end(), coming.begin(), coming.end());
    return started;
}

ActivityModel::Activities ActivityModel::GetActivityInfosForType(int type) const {
    Activities found;
    for (const auto& info : activityInfoList)
        if (!info->isFinish && HasTableType(*info, type)) found.push_back(info);
    // The row can't be null here, since HasTableType has just found it. Activities with the same
    // order stay in their order of arrival.
    std::ranges::stable_sort(found, {}, [](const auto& info) { return CenterRow(info->id)->GetOrder(); });
    return found;
}

// A type from the server wins over the table. The table is asked only if the server sent 0, and
// without a row the result stays 0.
int ActivityModel::GetActivityType(const Activity& info) {
    if (!info) return 0;
    const auto row = CenterRow(info->id);
    return info->type == 0 && row ? row->GetType() : info->type;
}

// Works like GetActivityType. GetUnreadActiviyByOrder relies on the 0 for a missing activity to
// pass over it.
int ActivityModel::GetActivityOrder(const Activity& info) {
    if (!info) return 0;
    const auto row = CenterRow(info->id);
    return info->orderId == 0 && row ? row->GetOrder() : info->orderId;
}

int ActivityModel::GetActivityOrder(int id) const { return GetActivityOrder(GetActivityInfo(id)); }

// Needs both a row and a record in the list, so an activity that has been removed yields an empty
// string.
std::string ActivityModel::GetActivityIcon(int id) const {
    const auto row = CenterRow(id);
    return row && GetActivityInfo(id) ? row->GetPromptIcon() : "";
}

// Unlike GetActivityType, this needs a record that isn't null.
std::string ActivityModel::GetActivityTitle(const Activity& info, const Handle<Text>& text) {
    const auto row = CenterRow(info->id);
    return info->title.empty() && row ? Word(row->GetActivityTitle())
                                      : LocalizationMgr::FixGMTString(text, info->title);
}

ActivityModel::Activity ActivityModel::GetPlanetActivity() const {
    return GetActivityInfoByType(ActivityType::PlanetWar);
}

bool ActivityModel::IsPlanetOpen() const { return bool(GetPlanetActivity()); }

bool ActivityModel::IsImperialCity() const {
    const auto war = GetActivityInfoByType(ActivityType::ImperialCity);
    return war && OvrenUtils::GetCurrentSeverTime() < war->startTime;
}

// Only the subscription and the month card depend on the app's configuration; other types count as
// open.
bool ActivityModel::CheckWealOpen(int type) {
    if (type == ActivityType::SubActivity) return AppConfig::Instance()->OpenSub;
    return type != ActivityType::MonthCardActivity || AppConfig::Instance()->OpenMonthCard;
}

// An id that the tables don't list as welfare, or don't contain at all, falls into the normal
// group.
ActivityOpenType ActivityModel::GroupOf(int id) const {
    return std::ranges::count(li_wealId, id) > 0 ? ActivityOpenType::weal : ActivityOpenType::nromal;
}

// ---- Cards, popups and tips

void ActivityModel::CheckOpenWealActivity() {
    // The start time -1 sorts these entries below the calendar, which has 0. They last until the
    // next ReceiveActivityData, which replaces the whole list.
    for (const int type : {ActivityType::WeekGiftActivity, ActivityType::MonthCardActivity, ActivityType::SubActivity})
        if (CheckWealOpen(type)) activityInfoList.push_back(EntryOfType(type, -1));
}

// Adds at most one popup per call, for the first activity in table order whose key is open. The id
// is added to the layer's number, so two skin activities get different values.
void ActivityModel::AutoShowSkinActivity() const {
    if (!Model<TitanModel>()->TitanIsOpen()) return;
    for (const auto& info : GetActivityInfosForType(ActivityType::DrawCardSkin))
        if (PlayerPreferenceData::IsOpenKeySkinActivity(info->id))
            return AutomaticPopupManager::Instance()->AddPopup(
                static_cast<int>(AutomaticPopupManager::PopupLayer::SkinActivity) + info->id,
                UIName::UI_TitanActivity_DrawCard_win);
}

// Does nothing until the city has loaded, since pushes can arrive before that.
void ActivityModel::InitEventSquareTips() {
    if (const auto city = CityManager::GetInstance(); city && city->IsLoadCityFinish()) city->InitEventSquareTips();
}

// ---- Pushes

// Stores the list of all activities, which the server sends after a login. If it contains the same activities as
// before, open panels only get their new records. Otherwise the window of the activity centre rebuilds its list.
void ActivityModel::ReceiveActivityData(const Ref<Msg::ActivityCenterData>& message) {
    const auto idsOf = [](const Activities& list) {
        std::set<int> ids;
        for (const auto& info : list) ids.insert(info->id);
        return ids;
    };
    // Must be worked out before the list is overwritten below. Sets make the order irrelevant: 3,
    // 5 and 5, 3 count as the same entries.
    const bool hasSameEntries = idsOf(activityInfoList) == idsOf(message->activity);
    center = message;
    activityInfoList = message->activity;
    // Sorts tasks by falling State, then by rising TaskId. Tasks 10, 11 and 12 with the states 1,
    // 2 and 2 end up as 11, 12, 10.
    for (const auto& info : activityInfoList)
        if (const int type = GetActivityType(info);
            type == ActivityType::RewardsActivity || type == ActivityType::SevenDaysActivity)
            std::ranges::stable_sort(info->Tasks, {},
                                     [](const auto& task) { return std::pair(-task->State, task->TaskId); });
    // Has to follow the assignment of the list, because it drops the flags of activities that
    // aren't in it.
    InitActivityTips();
    InitEventSquareTips();
    if (!hasSameEntries) return OvrenEventManager::SendMessage(EventName::Update_AllActivity);
    for (const auto& info : message->activity) OvrenEventManager::SendMessage(EventName::Update_ActivityInfo, info);
}

void ActivityModel::ReceiveNewActivityData(const Msg::AddActivity& message) {
    // The order matters: ShowDotOf looks the activity up in the list and reads its unread flag, so
    // both must be in place before it runs.
    Replace(message.activity);
    SaveActivityToDataBase(*message.activity);
    ShowDotOf(message.activity->id);
}

void ActivityModel::ReceiveDelActivityData(const Msg::DeleteActivity& message) {
    // For an unknown id, GetActivityInfo returns null, which matches no record, so nothing is
    // erased.
    std::erase(activityInfoList, GetActivityInfo(message.activityId));
    DataBaseService& flags = DataBaseService::GetInstance();
    // The flag goes before the two queries below; otherwise the removed activity could still keep
    // a dot lit.
    if (const auto flag = flags.GetDataForActivityId(message.activityId)) DropFlag(*flag);
    OvrenEventManager::SendMessage(flags.IsUnreadActivityData(ActivityOpenType::nromal) ? EventName::Show_ActivityTips
                                                                                        : EventName::Hide_ActivityTips);
    OvrenEventManager::SendMessage(flags.IsUnreadActivityData(ActivityOpenType::weal)
                                       ? EventName::Show_ActivityWealTips
                                       : EventName::Hide_ActivityWealTips);
    OvrenEventManager::SendMessage(EventName::Update_AllActivity);
    InitEventSquareTips();
}

void ActivityModel::ReceiveUpdateActivityData(const Activity& info) {
    Replace(info);
    OvrenEventManager::SendMessage(EventName::Update_ActivityInfo, info);
    InitEventSquareTips();
}

// Also serves for activities that aren't in the list yet; they are simply appended. The new record
// always goes to the end, whatever place the old one had.
void ActivityModel::Replace(const Activity& info) {
    std::erase(activityInfoList, GetActivityInfo(info->id));
    activityInfoList.push_back(info);
}

// Only ever turns a dot on. A caller that removes a reason for a dot has to send the hiding event
// itself, as ReceiveDelActivityData does.
void ActivityModel::ShowDotOf(int id) const {
    if (!IsMarked(id)) return;
    OvrenEventManager::SendMessage(GroupOf(id) == ActivityOpenType::weal ? EventName::Show_ActivityWealTips
                                                                         : EventName::Show_ActivityTips);
}
