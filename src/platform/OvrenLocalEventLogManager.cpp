#include "platform/OvrenLocalEventLogManager.h"

#include "city/buildings/BuildingInfoModel.h"
#include "content/AppUtils.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/device/Device.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"

BIND(OvrenLocalEventLogManager)

namespace {

constexpr int kMainShip = 1;  // its block

void HandOn(const std::string& name, const Json& parameters) {
    Json event;
    event.Set("name", name);
    event.Set("parameters", parameters);
    Device::Current().CallNative("RecordEvent", event.ToText());
}

Json Describe(const DeviceFacts& device) {
    Json facts;
    facts.Set("deviceId", device.id);
    facts.Set("operatingSystem", device.system);
    facts.Set("deviceName", device.name);
    facts.Set("graphicsDeviceName", device.graphics);
    facts.Set("graphicsMemorySize", std::to_string(device.graphicsMemory));
    facts.Set("processorType", device.processor);
    facts.Set("processorCount", std::to_string(device.processorCount));
    facts.Set("processorFrequency", std::to_string(device.processorSpeed));
    facts.Set("systemMemorySize", std::to_string(device.memory));
    return facts;
}

}  // namespace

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
    RecordEvent("fte" + stepId, Json::Members{{"clientVersion", AppUtils::Version()}});
}

Routine OvrenLocalEventLogManager::RecordFPS(std::string key) {
    const double before = Clock::RealTime();
    co_await NextFrame();
    const double frameTime = Clock::RealTime() - before;
    const auto mainShip = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(kMainShip);
    Json parameters = Describe(Device::Current().facts);
    parameters.Set("eventTimestamp", GetCurrentDateTime());
    parameters.Set("version", AppUtils::Version());
    parameters.Set("logName", key);
    parameters.Set("roleLevel", std::to_string(Model<PlayerInfoModel>()->GetPlayerInfo()->level));
    parameters.Set("cityLevel", std::to_string(mainShip ? mainShip->GetLevel() : 0));
    parameters.Set("fps", fmt::format("{}", frameTime > 0 ? 1 / frameTime : 0));
    RecordEvent(key, parameters);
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
