#pragma once
#include "core/Singleton.h"
#include "engine/data/Json.h"

// Reports the player's actions to the service that measures which advertisements bring players to the game. The
// service's library is in the native part of the app.
class OvrenAppsFlyerManager : public Singleton<OvrenAppsFlyerManager> {
public:
    bool isOpen = false;  // whether events are reported

    void Init();
    void SetUid(const std::string& uid);  // sets the player for the following events
    std::string GetAppsFlyerId() const;   // the service's id for this device

    void AppOpenEvent();
    void SdkStartEvent();
    void LoginEvent();
    void ShareEvent();
    void ChatEvent(const std::string& uid);
    void ChangeHeadEvent(const std::string& id);
    void FinishFTUE(int ftueId);  // reports a step of the tutorial
    void FinishAllFTUE();
    // Reports an event whose name comes from the server, then calls `cb` with that name.
    void LogServerEvent(const std::string& eventName, const std::string& timeStamp,
                        Delegate<void(const std::string& eventName)> cb = {});

    void AppsFlyerTrackerCallbacks();
    void OnCreate() override;

private:
    BOUND(OvrenAppsFlyerManager)
    void Track(const std::string& event, const Json::Members& values = {}) const;
};
