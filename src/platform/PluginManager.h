#pragma once
#include <string>

// What the game asks of the device besides drawing and sound. Each platform answers through its own Device.
class PluginManager {
public:
    static void ClipboardCopy(const std::string& text);
    static std::string ClipboardPaste();
    static void SavePhoto(const std::string& path);  // no platform offers its gallery

    static uint64_t GetStorageEmpty();  // free bytes for downloads
    static std::string GetFileDir();
    static std::string GetCacheDir();
    static std::string GetSdStorageFileDir();  // those that the player can look into
    static std::string GetSdStorageCacheDir();

    static std::string GetLanguageAndCountry();  // "en_US"
    static std::string GetLanguage();            // "en"; with the script for Chinese: "zh_hans"
    static std::string GetCountry();             // "us"

    static std::string GetOvrenDeviceID();
    static std::string DeviceInfo();  // for the log: a line for each fact
    static int GetSystemSdkVersion();
    static bool IsPadDevice();
    static int GetDeviceSafeHeight();  // of the notch, in pixels
    static int BatteryState();
    static int BatteryPercent();
    static std::string GetVersionName();
    static int GetVersionCode();

    // The game's page in the store: to get a newer one, or to rate it.
    static void GotoAppStore();
    static void GotoEvaluate();
};
