#include "platform/OvrenLocalEventLogManager.h"

#include "city/buildings/BuildingInfoModel.h"
#include "content/AppUtils.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/device/Device.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "platform/NativeService.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildingRules.h"

BIND(OvrenLocalEventLogManager)

namespace {

void HandOn(const std::string& name, const Json& parameters) {
    kAnalytics.Call("record", {{"name", name}, {"parameters", parameters}});
}

}  // namespace

void OvrenLocalEventLogManager::OnCreate() {
    instance_ = this;
    Init();
}

void OvrenLocalEventLogManager::Init() { kAnalytics.Call("start"); }

void OvrenLocalEventLogManager::RecordEvent(const std::string& key) {
    OvrenDebug::Log("---Check Point --- GameEventLog: " + key);
    if (instance_ && instance_->IsNew(key)) HandOn("ld" + key, Json::Object());
}

void OvrenLocalEventLogManager::RecordEvent(const std::string& key, const Json& parameters) {
    if (instance_ && instance_->IsNew(key)) HandOn(key, parameters);
}

bool OvrenLocalEventLogManager::HasRecorded(const std::string& key) {
    return instance_ && instance_->li_key.contains(key);
}

void OvrenLocalEventLogManager::SendFteToDDNA(const std::string& stepId) {
    Json parameters;
    parameters.Set("clientVersion", AppUtils::Version());
    if (instance_ && instance_->attribution) parameters.Set("acquisitionChannel", instance_->attribution->network);
    RecordEvent("fte" + stepId, parameters);
}

void OvrenLocalEventLogManager::SendAdjustAtt(const Attribution& changed) {
    attribution = changed;
    HandOn("adjustAttribution", Json::Members{{"acquisitionChannel", changed.network},
                                              {"adjAttrAdgroup", changed.adgroup},
                                              {"adjAttrCampaign", changed.campaign},
                                              {"adjAttrCreative", changed.creative},
                                              {"adjAttrNetwork", changed.network},
                                              {"adjAttrTrackerName", changed.trackerName},
                                              {"adjAttrTrackerToken", changed.trackerToken}});
}

Routine OvrenLocalEventLogManager::RecordFPS(std::string key) {
    const double before = Clock::RealTime();
    co_await NextFrame();
    const double frameTime = Clock::RealTime() - before;
    const DeviceFacts& device = Device::Current().facts;
    RecordEvent(key, Json::Members{{"eventTimestamp", GetCurrentDateTime()},
                                   {"version", AppUtils::Version()},
                                   {"logName", key},
                                   {"roleLevel", std::to_string(Model<PlayerInfoModel>()->GetPlayerInfo()->level)},
                                   {"deviceId", device.id},
                                   {"cityLevel", std::to_string(Model<BuildingInfoModel>()->GetShipLevel())},
                                   {"operatingSystem", device.system},
                                   {"fps", fmt::format("{}", frameTime > 0 ? 1 / frameTime : 0)},
                                   {"deviceName", device.name},
                                   {"graphicsDeviceName", device.graphics},
                                   {"graphicsMemorySize", std::to_string(device.graphicsMemory)},
                                   {"processorType", device.processor},
                                   {"processorCount", std::to_string(device.processorCount)},
                                   {"processorFrequency", std::to_string(device.processorSpeed)},
                                   {"systemMemorySize", std::to_string(device.memory)}});
}

void OvrenLocalEventLogManager::RecordEventByGameServer(const std::string& eventType, const Json& value) {
    if (const auto& network = OvrenNetworkManager::Instance())
        network->SendMessageByWebSocket(RouteName::PellithSDKGameEvent,
                                        Msg::PellithSDKGameEvent{.eventType = eventType, .eventJson = value.ToText()});
}

std::string OvrenLocalEventLogManager::GetCurrentDateTime() {
    std::string text = OvrenUtils::GetDataTimeLocal(OvrenUtils::GetCurrentSeverTime());
    std::ranges::replace(text, '/', '-');
    return text;
}
