#pragma once
#include <string>
#include <string_view>

// The game's texts in the player's language, by key. They come with the game; a downloaded file may change some.
class LocalizationMgr {
public:
    static constexpr const char* Ovren_Language = "ovren_language";  // the setting that holds the language's code

    static void StartLoad();         // in the player's language, or at the first start in the device's
    static void LoadHotFixmodify();  // lays the downloaded changes over them
    static std::string GetCode();    // "en" or "ar"
    static void SetCode(const std::string& code);
    static bool IsRightToLeft() { return GetCode() == "ar"; }

    // The text of the key; the key itself when it has none. {0} is the first parameter as it is, {t:0} as a duration,
    // {c:0} with thousands separators: see LocalizationMgr.cpp for all forms.
    static std::string GetTextForKey(std::string_view key, const Values& parameters = {});

    static void SetText(const std::string& key, std::string text);
};

// The short way to say LocalizationMgr::GetTextForKey.
inline std::string Word(std::string_view key, const Values& parameters = {}) {
    return LocalizationMgr::GetTextForKey(key, parameters);
}
