/*
 * Reports events to the attribution library in the native part. OnCreate opens the reporting,
 * initializes the library and sends the first two events a little later; after that, the event
 * methods all go through Track. While isOpen is false, nothing is sent and the id is empty.
 */
#include "platform/OvrenAppsFlyerManager.h"

#include "core/OvrenDebug.h"
#include "engine/device/Preferences.h"
#include "platform/NativeService.h"
#include "platform/PlatformSettings.h"

// Init passes the name AppsFlyerTrackerCallbacks as text, so renaming the method means changing it
// there too.
BIND(OvrenAppsFlyerManager, AppsFlyerTrackerCallbacks)

void OvrenAppsFlyerManager::OnCreate() {
    Singleton::OnCreate();
    // A surplus component stops here; otherwise it would initialize the library again and report
    // the opening twice.
    if (!IsInstance()) return;
    // Has to be set before Init, which does nothing while it is false.
    isOpen = true;
    Init();
    CallAfter(1, [this] {
        AppOpenEvent();
        SdkStartEvent();
    });
}

void OvrenAppsFlyerManager::Init() {
    if (!isOpen) return;
    const auto settings = PlatformSettings::Load();
    kAttribution.Call("init", {{"key", settings->appsFlyerKey},
                               {"isDebug", true},
                               {"appId", settings->androidPkgName},
                               {"callbacks", "AppsFlyerTrackerCallbacks"}});
}

void OvrenAppsFlyerManager::SetUid(const std::string& uid) {
    if (isOpen) kAttribution.Call("setCustomerUserId", {{"id", uid}});
}

std::string OvrenAppsFlyerManager::GetAppsFlyerId() const {
    return isOpen ? Preferences::GetText(kAttributionIdSetting) : "";
}

void OvrenAppsFlyerManager::AppOpenEvent() { Track("app_open"); }
void OvrenAppsFlyerManager::SdkStartEvent() { Track("sdk_start"); }
void OvrenAppsFlyerManager::LoginEvent() { Track("af_login"); }
void OvrenAppsFlyerManager::ShareEvent() { Track("af_share"); }
void OvrenAppsFlyerManager::ChatEvent(const std::string& uid) { Track("af_chat", {{"userId", uid}}); }
void OvrenAppsFlyerManager::ChangeHeadEvent(const std::string& id) { Track("af_change_head", {{"headid", id}}); }
void OvrenAppsFlyerManager::FinishAllFTUE() { Track("ftuefinish", {{"af_success", "true"}}); }

void OvrenAppsFlyerManager::FinishFTUE(int ftueId) {
    // Step 7 is sent as "af_tutorial_id" with the text "7", inside the member "values" of the
    // call.
    Track("af_tutorial_completion", {{"af_success", "true"}, {"af_tutorial_id", std::to_string(ftueId)}});
}

void OvrenAppsFlyerManager::LogServerEvent(const std::string& eventName, const std::string& timeStamp,
                                           Delegate<void(const std::string&)> cb) {
    if (!isOpen) return;
    Track(eventName, {{"time", timeStamp}});
    // Called as soon as the event has been handed over, without waiting for the service. If
    // reporting is closed, it isn't called at all.
    if (cb) cb(eventName);
}

void OvrenAppsFlyerManager::AppsFlyerTrackerCallbacks() { OvrenDebug::Log("the attribution service has answered"); }

void OvrenAppsFlyerManager::Track(const std::string& event, const Json::Members& values) const {
    if (!isOpen) return;
    OvrenDebug::Log("attribution event: " + event);
    kAttribution.Call("track", {{"event", event}, {"values", values}});
}
