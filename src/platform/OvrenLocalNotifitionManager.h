#pragma once
#include <map>
#include <string>
#include <vector>

// Lets the device tell the player, while he is away, when something that he waits for is ready.
class OvrenLocalNotifitionManager : public Component {
public:
    void Init();
    void SetNotifition();
    void CleanNotification();

    // Times of the device's clock are Unix times; 0 is never.
    void NotificationMessage(const std::string& title, const std::string& message, int64_t time, bool isRepeatDay);
    // From the server's clock; never for the past and a quiet night.
    static int64_t TransLocalTimeSpan(int64_t timespan);

    // ---- Seconds that are left; 0 when there is nothing to wait for
    static int64_t GetHeroHighlTime();
    static int64_t GetHeroNormalTime();
    static int64_t GetSecDayReardTime();
    static std::map<int, int> GetResourcesBuildMax();

    // ---- When it ends, by the server's clock; 0 when there is none
    static int64_t GetBuffFtueTime();
    static int64_t GetBuffAttackTime();
    static int64_t GetBuffLookTime();
    int64_t GetBuildingCompTime_1();
    int64_t GetBuildingCompTime_2();
    int64_t GetTechCompTime();
    std::vector<int64_t> GetTraningSoldier();

    void OnCreate() override;
    void OnApplicationPause(bool paused) override;

private:
    BOUND(OvrenLocalNotifitionManager)
    void Notify(int kind, int64_t serverTime, const Values& words);
    void NotifyOfBuilding(int64_t serverTime, int block, const std::string& address);

    int count = 0;  // of the ids that have been used
    int buildingCompBlockId_1 = 0, buildingCompBlockId_2 = 0;
    std::string techCompName;
    std::vector<std::string> li_traningSoldierName;
};
