#pragma once
#include <string>

#include "core/Singleton.h"
#include "engine/data/Json.h"

// Tells the service that measures how players have found the game what they do in it. The native part of the app has
// that service's library.
class OvrenAppsFlyerManager : public Singleton<OvrenAppsFlyerManager> {
public:
    bool isOpen = false;  // otherwise nothing is told

    void Init();
    void SetUid(const std::string& uid);  // whose events these are
    std::string GetAppsFlyerId() const;   // what the service calls this device

    void AppOpenEvent();
    void SdkStartEvent();
    void LoginEvent();
    void ShareEvent();
    void ChatEvent(const std::string& uid);
    void ChangeHeadEvent(const std::string& id);
    void FinishFTUE(int ftueId);  // a step of the tutorial
    void FinishAllFTUE();
    // One that the server names.
    void LogServerEvent(const std::string& eventName, const std::string& timeStamp,
                        Delegate<void(const std::string& eventName)> cb = {});

    void AppsFlyerTrackerCallbacks();
    void OnCreate() override;

private:
    BOUND(OvrenAppsFlyerManager)
    void Track(const std::string& event, const Json::Members& values = {}) const;
};
