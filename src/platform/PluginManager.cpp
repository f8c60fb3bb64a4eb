#include "platform/PluginManager.h"

#include "core/OvrenDebug.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/text/Unicode.h"

namespace {

constexpr const char* kStorePage = "https://karnvelde.example/download";
constexpr const char* kSupportPage = "https://karnvelde.example/support";

std::string LanguageAndCountry() { return ToLower(Device::Current().facts.language); }

}  // namespace

void PluginManager::ClipboardCopy(const std::string& text) { Device::Current().CopyText(text); }

uint64_t PluginManager::GetStorageEmpty() {
    const int64_t free = Files::FreeSpace(Files::CacheFolder());
    return free < 0 ? std::numeric_limits<uint64_t>::max() : static_cast<uint64_t>(free);
}

std::string PluginManager::GetLanguage() {
    const std::string device = LanguageAndCountry();
    if (device == "zh_cn") return "zh_hans";
    if (device == "zh_tw" || device == "zh_hk" || device == "zh_mo") return "zh_hant";
    return device.substr(0, device.find('_'));
}

std::string PluginManager::GetCountry() {
    const std::string device = LanguageAndCountry();
    return device.substr(device.rfind('_') + 1);
}

std::string PluginManager::GetOvrenDeviceID() {
    std::string address = Device::Current().facts.macAddress;
    std::erase(address, ':');
    return ToLower(address + "_" + Device::Current().facts.id);
}

std::string PluginManager::DeviceInfo() {
    const DeviceFacts& facts = Device::Current().facts;
    return fmt::format(
        "SystemInfo\nmodel: {}\nname: {}\nid: {}\nsystem: {}\ngraphics: {}, {}, {} MB\nprocessor: {}, {} x {} MHz\n"
        "memory: {} MB",
        facts.model, facts.name, facts.id, facts.system, facts.graphics, facts.graphicsVersion, facts.graphicsMemory,
        facts.processor, facts.processorCount, facts.processorSpeed, facts.memory);
}

void PluginManager::GotoAppStore() { Device::Current().OpenPage(kStorePage); }
void PluginManager::ShowFAQ() { Device::Current().OpenPage(kSupportPage); }
