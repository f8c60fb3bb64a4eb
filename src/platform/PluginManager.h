#pragma once
#include <string>

// What the game asks of the device besides drawing and sound.
class PluginManager {
public:
    static void ClipboardCopy(const std::string& text);
    static uint64_t GetStorageEmpty();  // free bytes for downloads

    static std::string GetLanguage();  // "en"; with the script for Chinese: "zh_hans"
    static std::string GetCountry();   // "us"
    static std::string GetOvrenDeviceID();
    static std::string DeviceInfo();  // for the log: a line for each fact

    // Pages in the player's browser.
    static void GotoAppStore();
    static void ShowFAQ();  // people who help
};
