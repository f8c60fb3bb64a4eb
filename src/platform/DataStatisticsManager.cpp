#include "platform/DataStatisticsManager.h"

#include "core/OvrenDebug.h"
#include "engine/data/Json.h"
#include "engine/device/Device.h"

static void Track(const std::string& event, const Json::Members& values) {
    OvrenDebug::Log("attribution event: " + event);
    Json message;
    message.Set("event", event);
    message.Set("values", values);
    Device::Current().CallNative("TrackEvent", message.ToText());
}

void DataStatisticsManager::SetUid(const std::string& uid) {
    Json message;
    message.Set("customerUserId", uid);
    Device::Current().CallNative("TrackEvent", message.ToText());
}

void DataStatisticsManager::ChangeHeadEvent(int id) { Track("af_change_head", {{"headid", std::to_string(id)}}); }

void DataStatisticsManager::LogServerEvent(const std::string& eventName, const std::string& time) {
    Track(eventName, {{"time", time}});
}

void DataStatisticsManager::LevelUpEvent(const std::string& /*level*/) {}
