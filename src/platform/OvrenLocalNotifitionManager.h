#pragma once

// Schedules notifications on the device when the game goes into the background, for example for the end of a
// construction or a free call for heroes. Removes them when the game continues.
class OvrenLocalNotifitionManager : public Component {
public:
    void Init();
    void SetNotifition();
    void CleanNotification();

    // Schedules a notification on the device for `time`, a Unix time of the device's clock. Does nothing if this time
    // is 0 or in the past, or if `isRepeatDay` asks for a daily notification.
    void NotificationMessage(const std::string& title, const std::string& message, int64_t time, bool isRepeatDay);
    // Converts a time of the server's clock to the device's clock. Returns 0 for the past, and for the night if the
    // player wants no messages then.
    static int64_t TransLocalTimeSpan(int64_t timespan);

    // ---- These functions return the seconds left; 0 means that there is nothing to wait for.
    static int64_t GetHeroHighlTime();
    static int64_t GetHeroNormalTime();
    static int64_t GetSecDayReardTime();
    static std::map<int, int> GetResourcesBuildMax();

    // ---- These functions return the end by the server's clock; 0 means none.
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

    int count = 0;  // ids from 1 to this number may belong to scheduled notifications
    int buildingCompBlockId_1 = 0, buildingCompBlockId_2 = 0;
    std::string techCompName;
    std::vector<std::string> li_traningSoldierName;
};
