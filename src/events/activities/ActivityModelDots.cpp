/*
 * Decides which activities carry a mark, from three sources: an unread flag per activity in the
 * device's database, a list of known ids in the preferences, and rewards that wait in the records.
 * InitActivityTips brings the flags in line with the list of activities, and UpdateActivityStatus
 * clears a flag and remembers the id. An activity is new if its flag is unread, its id isn't known
 * and its page sells nothing. The activity with daily rewards is special: its flag is set again on
 * each new server day and stands for the reward itself.
 */
#include "app/AppConfig.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/ActivitySqlEntity.h"
#include "events/shop/ShopModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/TaskGoal.h"

namespace {

// Returns the key under which the device stores the day on which the player last opened the activity with daily
// rewards.
std::string DayMarkerKey() {
    // The uid keeps the days of several players on one device apart.
    return fmt::format("{}{}{}", Model<PlayerInfoModel>()->GetPlayerInfo()->uid,
                       PlayerPreferenceData::SaveActivityUpdate, int{ActivityType::BigRewardsActivity});
}

// The date is only compared for equality with the stored text, so a new day begins when the
// server's date changes.
std::string ServerDate() { return OvrenUtils::GetFormatTime(OvrenUtils::GetCurrentSeverTime(), "yyyy.MM.dd"); }

// Returns whether the boxes that the player has collected in the first week can be opened now.
bool HasBoxesWaiting(const Msg::ActivityInfo& info) {
    // With a duration of 7 days and a start at 1,000,000, the boxes open after 1,000,000 + 7 *
    // 86,400 = 1,604,800. At exactly that second they are still closed.
    const int64_t days = ServerConfigManager::Instance()->GetCommanderMissionDuration();
    return info.boxCount > 0 && OvrenUtils::GetCurrentSeverTime() > info.startTime + days * ActivityModel::kDay;
}

// Accepts null, because IsGetRewardsForActivityId passes on the result of a lookup that may have
// found nothing.
bool HasRewardWaiting(const Ref<Msg::ActivityInfo>& info) {
    return info && (HasBoxesWaiting(*info) || std::ranges::any_of(info->Tasks, [](const auto& task) {
                        return task->State == TaskState::Done;
                    }));
}

// Stores in the device's database whether the player has seen the activity. Returns false if the database no longer has
// a row for it.
bool UpdateFlag(const ActivitySqlEntity& flag) {
    DataBaseService& flags = DataBaseService::GetInstance();
    if (!flags.GetActivityDataForId(flag.AutoId)) return false;
    flags.Update(flag);
    return true;
}

// The ids of the activities that the player has seen on this device, now or in an earlier run.
constexpr const char* kKnown = "KnownActivities";

// Ids are only added, never removed, and each new one is stored once.
void Remember(const std::vector<int>& activities) {
    auto known = PlayerPreferenceData::GetLlitInt(kKnown);
    for (const int id : activities)
        if (std::ranges::count(known, id) == 0) known.push_back(id);
    PlayerPreferenceData::SaveLlitInt(known, kKnown);
}

// Returns whether the activity's page offers something for money. Such a page is never marked as new.
bool IsForSale(int type) {
    using namespace ActivityType;
    constexpr std::array kForSale = {NotifyActiviy, FundActivity, WeekGiftActivity, MonthCardActivity, SubActivity};
    return std::ranges::count(kForSale, type) > 0;
}

}  // namespace

// ---- Flags for activities that the player hasn't seen

void ActivityModel::SaveActivityToDataBase(const Msg::ActivityInfo& info) {
    ActivitySqlEntity flag{.activityId = info.id, .unread = true};
    DataBaseService::GetInstance().Insert(flag);
}

// Remembering the id is what keeps a later run from being new: that run gets a fresh unread flag,
// but IsNew finds the id among the known ones.
void ActivityModel::DropFlag(const ActivitySqlEntity& flag) {
    Remember({flag.activityId});
    DataBaseService::GetInstance().Dele<ActivitySqlEntity>(flag.AutoId);
}

void ActivityModel::InitActivityTips() {
    // Must be read before the loop, since DropFlag writes this key through Remember and the device
    // would then no longer look new.
    const bool isNewDevice = !PlayerPreferenceData::HasKey(kKnown);
    std::set<int> flagged;
    std::vector<int> listed;
    // With flags for 1 and 2 and the activities 2 and 3, the flag of 1 is dropped, 3 gets an
    // unread one, and 2 keeps its state.
    for (const auto& flag : DataBaseService::GetInstance().GetAllActivityData()) {
        flagged.insert(flag->activityId);
        if (!GetActivityInfo(flag->activityId)) DropFlag(*flag);
    }
    for (const auto& info : activityInfoList) {
        listed.push_back(info->id);
        if (!flagged.contains(info->id)) SaveActivityToDataBase(*info);
    }
    // On a new device, an activity is only new if it begins later.
    if (isNewDevice) Remember(listed);
    // Comes last so that the activity with daily rewards already has its flag and doesn't get a
    // second one.
    UpdateUnReadPoint();
}

void ActivityModel::UpdateUnReadPoint() {
    for (const auto& info : activityInfoList) UpdateClickedActivity(GetActivityType(info), *info);
}

// Makes the activity with daily rewards unread again until the player opens it on the current
// server day. Other types return at once.
void ActivityModel::UpdateClickedActivity(int type, const Msg::ActivityInfo& activityInfo) {
    if (type != ActivityType::BigRewardsActivity || Preferences::GetText(DayMarkerKey()) == ServerDate()) return;
    const auto flag = DataBaseService::GetInstance().GetDataForActivityId(activityInfo.id);
    if (!flag)
        SaveActivityToDataBase(activityInfo);
    else if (!std::exchange(flag->unread, true))
        UpdateFlag(*flag);
    ShowDotOf(activityInfo.id);
}

void ActivityModel::SaveClickedActivity(int type) {
    if (type == ActivityType::BigRewardsActivity) Preferences::SetText(DayMarkerKey(), ServerDate());
}

// Does nothing if there is no flag or it is already read, so repeated calls send no further
// events.
void ActivityModel::UpdateActivityStatus(int id, int type) {
    const auto flag = DataBaseService::GetInstance().GetDataForActivityId(id);
    if (!flag || !std::exchange(flag->unread, false)) return;
    // Without the stored day, the next UpdateUnReadPoint would set the flag of the daily rewards
    // to unread again.
    SaveClickedActivity(type);
    Remember({id});
    if (!UpdateFlag(*flag)) OvrenDebug::LogError(fmt::format("update activity is null by id=={}", flag->AutoId));
    OvrenEventManager::SendMessage(EventName::Update_ActivityInfo);
}

// ---- Red dots

bool ActivityModel::IsMonthCardWaiting() {
    const auto card = Model<ShopModel>()->MonthCardInfo;
    return card && card->remainDay >= 1 && !card->isGet;
}

// The welfare group also lights up for the growth fund, the week cards and, if the configuration
// has it open, the month card. Exchanges count only for the other group.
bool ActivityModel::IsShowActivityTips(ActivityOpenType openType) const {
    const bool isWeal = openType == ActivityOpenType::weal;
    if (isWeal && (IsFundGetAward || Model<ShopModel>()->IsWeekCardsGet ||
                   (AppConfig::Instance()->OpenMonthCard && IsMonthCardWaiting())))
        return true;
    return DataBaseService::GetInstance().IsUnreadActivityData(openType) || IsAllActivityGetRewardsIcon(openType) ||
           (!isWeal && AllExchangeEnable());
}

// Despite the name, one activity of the group with a waiting reward is enough.
bool ActivityModel::IsAllActivityGetRewardsIcon(ActivityOpenType openType) const {
    return std::ranges::any_of(
        activityInfoList, [&](const auto& info) { return GroupOf(info->id) == openType && HasRewardWaiting(info); });
}

// Here, too, a single exchange is enough.
bool ActivityModel::AllExchangeEnable() const {
    return std::ranges::any_of(ExchangeDataDic, [this](const auto& entry) { return ExchangeIsRed(entry.first); });
}

// The exchange data is kept apart from the list of activities, so the activity must also still be
// in the list.
bool ActivityModel::ExchangeIsRed(int activityId) const {
    const auto exchange = GetExchangeData(activityId);
    return exchange && GetActivityInfo(activityId) && exchange->IsCouldExchange && exchange->IsCheck;
}

// Finished tasks and boxes count for every type; only then does the type decide. An unknown id has
// type 0 and no reward.
bool ActivityModel::IsGetRewardsForActivityId(int activityId) const {
    const auto info = GetActivityInfo(activityId);
    if (HasRewardWaiting(info)) return true;
    switch (GetActivityType(info)) {
        case ActivityType::FundActivity: return IsFundGetAward;
        // This type's flag is renewed daily, so unread means that today's visit is still due.
        case ActivityType::BigRewardsActivity: return IsUnread(activityId);
        case ActivityType::ExChangeActivity: return ExchangeIsRed(activityId);
        case ActivityType::WeekGiftActivity: return Model<ShopModel>()->IsWeekCardsGet;
        case ActivityType::MonthCardActivity: return IsMonthCardWaiting();
        default: return false;
    }
}

// An activity without a flag counts as read.
bool ActivityModel::IsUnread(int activityId) {
    const auto flag = DataBaseService::GetInstance().GetDataForActivityId(activityId);
    return flag && flag->unread;
}

bool ActivityModel::IsNew(const Activity& info) {
    return IsUnread(info->id) && !IsForSale(GetActivityType(info)) &&
           std::ranges::count(PlayerPreferenceData::GetLlitInt(kKnown), info->id) == 0;
}

bool ActivityModel::IsMarked(int activityId) const {
    const auto info = GetActivityInfo(activityId);
    return info && (IsNew(info) || IsGetRewardsForActivityId(activityId));
}

// Daily rewards are left out, because UpdateActivityStatus would store today as visited and put
// out their mark before the player has opened the page.
void ActivityModel::NoteListed(const Activities& listed) {
    for (const auto& info : listed)
        if (const int type = GetActivityType(info); type != ActivityType::BigRewardsActivity && !IsNew(info))
            UpdateActivityStatus(info->id, type);
}

// Takes the first match in the order of the list, not by the column Order.
int ActivityModel::GetRewardsDataId() const {
    const auto found = std::ranges::find_if(activityInfoList, HasRewardWaiting);
    return found == activityInfoList.end() ? 0 : (*found)->id;
}

// Returns the unread activity with the highest order. The orders 3, 8 and 8 give the second one,
// as a tie keeps the earlier. An order of 0, as for an activity no longer in the list, is never
// chosen, so the result can be 0 although flags exist.
int ActivityModel::GetUnreadActiviyByOrder() const {
    int id = 0, highest = 0;
    for (const auto& flag : DataBaseService::GetInstance().GetAllUnreadActivityDatas())
        if (const int order = GetActivityOrder(flag->activityId); order > highest) {
            highest = order;
            id = flag->activityId;
        }
    return id;
}
