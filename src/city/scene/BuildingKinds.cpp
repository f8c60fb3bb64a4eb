#include "city/scene/BuildingKinds.h"

#include "app/AppConfig.h"
#include "city/screen/CityEntry.h"
#include "city/screen/OnlineRewardModel.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/signin/SevenSignModel.h"
#include "net/ModelManager.h"
#include "player/NoticeModel.h"

BIND(LibraryBuild)
BIND(EventSquareBuild)
BIND(OnlineRewardBuild)
BIND(BuildingHospital)

// ---- The laboratory

void LibraryBuild::OnStart() {
    BaseBuilding::OnStart();
    HideLevelNum();
}

BuildTipsStatus LibraryBuild::InitEventTips() {
    if (buildingTips) buildingTips->TipsStatus = BuildTipsStatus::None;
    return BuildTipsStatus::None;
}

// ---- The plaza

void EventSquareBuild::OnStart() {
    BaseBuilding::OnStart();
    HideLevelNum();
}

EventSquareBuild::News EventSquareBuild::FindNews() {
    const auto activities = Model<ActivityModel>();
    if (AppConfig::Instance()->OpenMonthCard && ActivityModel::IsMonthCardWaiting())
        return {BuildTipsStatus::MonthlyCard, "ballontips_24"};
    if (Model<SevenSignModel>()->IsWaiting()) return {BuildTipsStatus::CheckIn, "ballontips_21"};
    if (CityEntry::IsPlayerNew()) return {};
    if (Model<NoticeModel>()->CheckRedPoint()) return {BuildTipsStatus::Notice, "ballontips_21"};
    if (const int id = activities->GetRewardsDataId(); id >= 1) return {BuildTipsStatus::EventAct, "ballontips_26", id};
    if (const int id = activities->GetUnreadActiviyByOrder(); id >= 1)
        return {BuildTipsStatus::EventAct, activities->GetActivityIcon(id), id};
    return {};
}

BuildTipsStatus EventSquareBuild::InitEventTips() {
    const News news = FindNews();
    InitBuildingTips();
    if (!buildingTips) return BuildTipsStatus::None;
    buildingTips->TipsStatus = news.status;
    if (!news.imgName.empty()) buildingTips->ShowEventSquareTips(news.imgName, Owner().Position(), news.activityId);
    return news.status;
}

// ---- The gifts

BuildTipsStatus OnlineRewardBuild::InitOnlineRewardTips() {
    InitBuildingTips();
    if (buildingTips) {
        buildingTips->HideProcessGo();
        buildingTips->TipsStatus = BuildTipsStatus::OnlineRewardGain;
    }
    CancelCall(&OnlineRewardBuild::RefreshOnlineRewardTime);
    CallEvery(1, &OnlineRewardBuild::RefreshOnlineRewardTime);
    return BuildTipsStatus::OnlineRewardGain;
}

void OnlineRewardBuild::RefreshOnlineRewardTime() {
    const auto gifts = Model<OnlineRewardModel>();
    if (!buildingTips || !gifts) return;
    if (!gifts->CheckOpen())
        buildingTips->Recycle();
    else if (gifts->GetTimeLeft() > 0)
        buildingTips->ShowOnlineRewardTime(Owner().Position(), "Small_queueOnlineReward");
    else
        buildingTips->ShowOnlineRewardGainTips(Owner().Position());
}
