#pragma once
#include "city/scene/BaseBuilding.h"

// The laboratory. It has no news of its own.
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

// Where the gifts for staying land. Its bubble counts down to the next one.
class OnlineRewardBuild : public BaseBuilding {
    BOUND(OnlineRewardBuild)
    BuildTipsStatus InitOnlineRewardTips() override;
    void RefreshOnlineRewardTime();
};

// Where the wounded are healed.
class BuildingHospital : public BaseBuilding {
public:
    void HideFinishTips() { RecycleTips(); }

private:
    BOUND(BuildingHospital)
};
