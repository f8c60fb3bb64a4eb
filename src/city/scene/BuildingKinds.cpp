#include "city/scene/BuildingKinds.h"

#include "city/screen/OnlineRewardModel.h"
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
    if (Model<NoticeModel>()->CheckRedPoint()) return {BuildTipsStatus::Notice, "ballontips_21"};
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
