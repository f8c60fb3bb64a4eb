#include "platform/PluginManager.h"

#include "content/AppUtils.h"
#include "core/OvrenDebug.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "platform/PlatformSettings.h"

void PluginManager::ClipboardCopy(const std::string& text) { Device::Current().CopyText(text); }
std::string PluginManager::ClipboardPaste() { return Device::Current().PasteText(); }
void PluginManager::SavePhoto(const std::string&) {}

uint64_t PluginManager::GetStorageEmpty() {
    const int64_t free = Files::FreeSpace(Files::CacheFolder());
    return free < 0 ? std::numeric_limits<uint64_t>::max() : static_cast<uint64_t>(free);
}

std::string PluginManager::GetFileDir() { return Files::PrivateFolder(); }
std::string PluginManager::GetCacheDir() { return Files::CacheFolder(); }
std::string PluginManager::GetSdStorageFileDir() { return Files::PersistentFolder(); }
std::string PluginManager::GetSdStorageCacheDir() { return Files::CacheFolder(); }

std::string PluginManager::GetLanguageAndCountry() { return Device::Current().facts.language; }

std::string PluginManager::GetLanguage() {
    std::string device = ToLower(GetLanguageAndCountry());
    if (device.starts_with("zh_cn")) device = "zh_hans";
    if (device.starts_with("zh_tw") || device.starts_with("zh_hk") || device.starts_with("zh_mo")) device = "zh_hant";
    const size_t second = device.find('_');
    return device.substr(0, device.starts_with("zh_") ? device.find('_', second + 1) : second);
}

std::string PluginManager::GetCountry() {
    const std::string device = ToLower(GetLanguageAndCountry());
    return device.substr(device.rfind('_') + 1);
}

std::string PluginManager::GetOvrenDeviceID() {
    std::string address = Device::Current().facts.macAddress;
    std::erase(address, ':');
    const std::string id = ToLower(address + "_" + Device::Current().facts.id);
    OvrenDebug::Log("device id: " + id);
    return id;
}

std::string PluginManager::DeviceInfo() {
    const DeviceFacts& facts = Device::Current().facts;
    return fmt::format(
        "SystemInfo\nmodel: {}\nname: {}\nid: {}\nsystem: {}\ngraphics: {}\ngraphics version: {}\n"
        "graphics memory: {} MB\nprocessor: {}\nprocessors: {}\nprocessor speed: {} MHz\nmemory: {} MB",
        facts.model, facts.name, facts.id, facts.system, facts.graphics, facts.graphicsVersion, facts.graphicsMemory,
        facts.processor, facts.processorCount, facts.processorSpeed, facts.memory);
}

// Returns the two digits after "API-" in the system's name, which looks like "Android OS 9 / API-28 (…)"; 999 if there
// are none.
int PluginManager::GetSystemSdkVersion() {
    constexpr int kUnknown = 999;
    constexpr std::string_view kMark = "API-";
    const std::string& system = Device::Current().facts.system;
    const size_t mark = system.find(kMark);
    const std::string digits = mark == system.npos ? "" : system.substr(mark + kMark.size(), 2);
    int level = kUnknown;
    std::from_chars(digits.data(), digits.data() + digits.size(), level);
    OvrenDebug::Log(fmt::format("{} has the level {}", system, level));
    return level;
}

bool PluginManager::IsPadDevice() {
    // Pixels per inch if the device reports none; smallest diagonal of a tablet's screen in inches.
    constexpr float kUsualDensity = 320, kSmallestTablet = 7;
    const float density = Device::Current().facts.dotsPerInch;
    return glm::length(Screen::Size()) / (density > 0 ? density : kUsualDensity) >= kSmallestTablet;
}

int PluginManager::GetDeviceSafeHeight() { return static_cast<int>(Screen::SafeArea().x); }
int PluginManager::BatteryState() { return Device::Current().facts.batteryState; }
int PluginManager::BatteryPercent() { return Device::Current().facts.batteryPercent; }
std::string PluginManager::GetVersionName() { return AppUtils::Version(); }
int PluginManager::GetVersionCode() { return static_cast<int>(AppUtils::CodeVersion()); }

void PluginManager::GotoAppStore() { Device::Current().OpenPage(PlatformSettings::Load()->storePage); }
void PluginManager::GotoEvaluate() { GotoAppStore(); }
