#pragma once
#include "city/scene/BaseBuilding.h"

// The laboratory. It only shows a bubble while a job is running.
class LibraryBuild : public BaseBuilding {
public:
    void OnStart() override;

private:
    BOUND(LibraryBuild)
    BuildTipsStatus InitEventTips() override;
};

// The plaza. Its bubble leads to the most important gift, notice or event.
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

// The landing place of the timed gifts. Its bubble counts down to the next gift and then offers it.
class OnlineRewardBuild : public BaseBuilding {
    BOUND(OnlineRewardBuild)
    BuildTipsStatus InitOnlineRewardTips() override;
    void RefreshOnlineRewardTime();
};

// A hospital. BaseBuilding chooses its bubbles.
class BuildingHospital : public BaseBuilding {
public:
    void HideFinishTips() { RecycleTips(); }

private:
    BOUND(BuildingHospital)
};
