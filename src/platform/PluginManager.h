#pragma once

// Functions of the device other than drawing and sound. Each platform implements them in its own Device.
class PluginManager {
public:
    static void ClipboardCopy(const std::string& text);
    static std::string ClipboardPaste();
    static void SavePhoto(const std::string& path);  // does nothing: no platform offers its gallery

    static uint64_t GetStorageEmpty();  // free space for downloads, in bytes
    static std::string GetFileDir();    // folder of files that the game downloads and saves
    static std::string GetCacheDir();
    static std::string GetSdStorageFileDir();  // folder of databases and preferences
    static std::string GetSdStorageCacheDir();

    static std::string GetLanguageAndCountry();  // the device's language and country, such as "en_US"
    static std::string GetLanguage();  // the device's language, such as "en"; Chinese with its script: "zh_hans"
    static std::string GetCountry();   // the device's country, such as "us"

    static std::string GetOvrenDeviceID();
    static std::string DeviceInfo();  // facts about the device for the log, one per line
    static int GetSystemSdkVersion();
    static bool IsPadDevice();
    // Width of the margin that the device keeps free at the left edge, for example for a notch; in pixels.
    static int GetDeviceSafeHeight();
    static int BatteryState();
    static int BatteryPercent();
    static std::string GetVersionName();
    static int GetVersionCode();

    // GotoAppStore and GotoEvaluate open the game's page in the store: to get a newer version, or to rate the game.
    static void GotoAppStore();
    static void GotoEvaluate();
};
