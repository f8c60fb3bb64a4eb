#pragma once
#include "city/scene/BaseBuilding.h"

// The laboratory. It has no bubbles of its own.
class LibraryBuild : public BaseBuilding {
public:
    void OnStart() override;

private:
    BOUND(LibraryBuild)
    BuildTipsStatus InitEventTips() override;
};

// The plaza, whose bubble tells the most important of the kingdom's news.
class EventSquareBuild : public BaseBuilding {
public:
    void OnStart() override;

private:
    BOUND(EventSquareBuild)
    struct News {
        BuildTipsStatus status = BuildTipsStatus::None;
        std::string imgName;
        int activityId = 0;
    };
    static News FindNews();
    BuildTipsStatus InitEventTips() override;
};

// The landing place of the gifts for time spent online. Its bubble counts down to the next gift.
class OnlineRewardBuild : public BaseBuilding {
    BOUND(OnlineRewardBuild)
    BuildTipsStatus InitOnlineRewardTips() override;
    void RefreshOnlineRewardTime();
};

// The hospital.
class BuildingHospital : public BaseBuilding {
public:
    void HideFinishTips() { RecycleTips(); }

private:
    BOUND(BuildingHospital)
};
