#include "platform/OvrenLocalNotifitionManager.h"

#include <ctime>

#include "city/bag/BuffModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/JobModel.h"
#include "city/screen/ResourceModel.h"
#include "city/tech/TechModel.h"
#include "core/OvrenUtils.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "gds/Army.h"
#include "gds/BuildingType.h"
#include "gds/HeroNew.h"
#include "gds/LibiaryTech.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "rules/BuffId.h"
#include "ui/text/LocalizationMgr.h"

BIND(OvrenLocalNotifitionManager)

namespace {

// The kinds of notifications. The keys of their texts end with these numbers.
enum NotificationKind {
    kBuilt = 2,
    kTrained = 3,
    kResearched = 4,
    kShieldFades = 12,
    kFreeCall = 13,
    kMinesFull = 14,
    kSecondDayGift = 19
};

constexpr int kShieldWarning = 600;  // seconds between the warning and the end of the shield

bool IsWanted(const char* setting) { return Preferences::GetText(setting).empty(); }

bool IsAtNight(std::time_t time) {
    std::tm local{};
    localtime_r(&time, &local);
    return local.tm_hour >= 23 || local.tm_hour <= 6;
}

int64_t UntilFreeCall(GachaModel::Pool pool) {
    return Model<HeroModel>() ? Model<HeroModel>()->GetGaChaLastTime(pool) : 0;
}

int64_t EndOfBuff(int id) {
    const auto buff = Model<BuffModel>() ? Model<BuffModel>()->GetBuffForId(id) : nullptr;
    return buff ? buff->endTime : 0;
}

int64_t EndOfBuildQueue(bool isSecond, int& block) {
    if (!Model<JobModel>()) return 0;
    for (const auto& job : Model<JobModel>()->GetBuildJobOperations())
        if (job->isVip == isSecond) {
            block = job->blockId;
            return job->EndTime();
        }
    return 0;
}

}  // namespace

void OvrenLocalNotifitionManager::OnCreate() { Init(); }
void OvrenLocalNotifitionManager::Init() { CleanNotification(); }

void OvrenLocalNotifitionManager::OnApplicationPause(bool paused) {
    if (paused)
        SetNotifition();
    else
        CleanNotification();
}

void OvrenLocalNotifitionManager::SetNotifition() {
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    const std::string address = LocalizationMgr::GetTextForLocalNotifitionKey("AINamePrefix");
    if (IsWanted("heroComp"))
        for (const int64_t left : {GetHeroHighlTime(), GetHeroNormalTime()})
            if (left > 0) Notify(kFreeCall, now + left, {address});
    if (IsWanted("buffComp"))
        for (const int64_t end : {GetBuffFtueTime(), GetBuffAttackTime()})
            if (end > kShieldWarning) Notify(kShieldFades, end - kShieldWarning, {});
    if (IsWanted("buildComp")) {
        if (const int64_t end = GetBuildingCompTime_1()) NotifyOfBuilding(end, buildingCompBlockId_1, address);
        if (const int64_t end = GetBuildingCompTime_2()) NotifyOfBuilding(end, buildingCompBlockId_2, address);
    }
    if (IsWanted("techComp"))
        if (const int64_t end = GetTechCompTime(); end > 0) Notify(kResearched, end, {address, techCompName});
    if (IsWanted("trainComp")) {
        const std::vector<int64_t> ends = GetTraningSoldier();
        for (size_t i = 0; i < ends.size(); ++i) Notify(kTrained, ends[i], {address, li_traningSoldierName[i]});
    }
    if (IsWanted("resourcesComp") && Model<ResourceModel>()) {
        int longest = 0;
        for (const auto& [block, left] : GetResourcesBuildMax()) longest = std::max(longest, left);
        Notify(kMinesFull, now + longest, {address});
    }
    if (const int64_t left = GetSecDayReardTime(); left > 0 && IsWanted("heroComp")) {
        const auto hero =
            HeroNewManager::Instance()->GetDataByID(ServerConfigManager::Instance()->GetSecondDayLandingShow());
        if (hero)
            Notify(kSecondDayGift, now + left, {LocalizationMgr::GetTextForLocalNotifitionKey(hero->GetHeroName())});
    }
}

void OvrenLocalNotifitionManager::NotifyOfBuilding(int64_t serverTime, int block, const std::string& address) {
    const auto building = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(block);
    const auto type = building ? BuildingTypeManager::Instance()->GetDataByID(building->GetType()) : nullptr;
    if (type) Notify(kBuilt, serverTime, {address, LocalizationMgr::GetTextForLocalNotifitionKey(type->GetName())});
}

void OvrenLocalNotifitionManager::Notify(int kind, int64_t serverTime, const Values& words) {
    NotificationMessage(
        LocalizationMgr::GetTextForLocalNotifitionKey(fmt::format("PushNotificationTitle{}", kind)),
        LocalizationMgr::GetTextForLocalNotifitionKey(fmt::format("PushNotificationDes{}", kind), words),
        TransLocalTimeSpan(serverTime), /*isRepeatDay=*/false);
}

int64_t OvrenLocalNotifitionManager::TransLocalTimeSpan(int64_t timespan) {
    const int64_t delta = timespan - OvrenUtils::GetCurrentSeverTime();
    if (delta <= 0) return 0;
    const int64_t time = static_cast<int64_t>(Clock::UnixTime()) + delta;
    return Preferences::GetText("OvrenLocalNotifitionSleep") == "off" && IsAtNight(time) ? 0 : time;
}

void OvrenLocalNotifitionManager::NotificationMessage(const std::string& title, const std::string& message,
                                                      int64_t time, bool isRepeatDay) {
    ++count;
    const int64_t delay = time - static_cast<int64_t>(Clock::UnixTime());
    if (delay <= 0 || isRepeatDay) return;
    Device::Current().Schedule({.id = count, .delay = static_cast<double>(delay), .title = title, .text = message});
}

void OvrenLocalNotifitionManager::CleanNotification() {
    for (int id = 1; id <= count; ++id) Device::Current().Cancel(id);
    Device::Current().ClearShown();
    count = 0;
}

// ---- Times of the things that the player waits for

int64_t OvrenLocalNotifitionManager::GetHeroHighlTime() { return UntilFreeCall(GachaModel::Golden); }
int64_t OvrenLocalNotifitionManager::GetHeroNormalTime() { return UntilFreeCall(GachaModel::Common); }
int64_t OvrenLocalNotifitionManager::GetBuffFtueTime() { return EndOfBuff(BuffId::BeginnersPeace); }
int64_t OvrenLocalNotifitionManager::GetBuffAttackTime() { return EndOfBuff(BuffId::Shield); }
int64_t OvrenLocalNotifitionManager::GetBuffLookTime() { return EndOfBuff(BuffId::Veil); }
int64_t OvrenLocalNotifitionManager::GetBuildingCompTime_1() { return EndOfBuildQueue(false, buildingCompBlockId_1); }
int64_t OvrenLocalNotifitionManager::GetBuildingCompTime_2() { return EndOfBuildQueue(true, buildingCompBlockId_2); }

int64_t OvrenLocalNotifitionManager::GetSecDayReardTime() {
    const auto gift = Model<HeroModel>() ? Model<HeroModel>()->SecDayReardInfo() : nullptr;
    return gift && !gift->got ? gift->lefttime : 0;
}

std::map<int, int> OvrenLocalNotifitionManager::GetResourcesBuildMax() {
    return Model<ResourceModel>() ? Model<ResourceModel>()->GetResMaxLeftTime() : std::map<int, int>();
}

int64_t OvrenLocalNotifitionManager::GetTechCompTime() {
    const auto model = Model<TechModel>();
    const int id = model ? model->CurrentStudyTechId() : 0;
    const auto tech = id != 0 ? LibiaryTechManager::Instance()->GetDataByID(id) : nullptr;
    if (!tech) return 0;
    techCompName = LocalizationMgr::GetTextForLocalNotifitionKey(tech->GetLibiaryTechName());
    return model->CurrentStudyStudyEndSec();
}

std::vector<int64_t> OvrenLocalNotifitionManager::GetTraningSoldier() {
    std::vector<int64_t> ends;
    li_traningSoldierName.clear();
    if (!Model<JobModel>()) return ends;
    for (const auto& job : Model<JobModel>()->GetJobOperationByType(JobType::Training_Troop)) {
        const auto unit = ArmyManager::Instance()->GetDataByID(job->id);
        if (!unit) continue;
        ends.push_back(job->EndTime());
        li_traningSoldierName.push_back(LocalizationMgr::GetTextForLocalNotifitionKey(unit->GetUnitName()));
    }
    return ends;
}
