#pragma once

namespace engine {

// Small settings that are stored on the device under case-sensitive keys. Each change is stored at once, so it survives
// if the game is killed right after it. If a key is missing or has another type, the Get functions return their
// argument `otherwise`.
class Preferences {
public:
    static int32_t GetInt(const std::string& key, int32_t otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, const std::string& otherwise = "");
    static void SetInt(const std::string& key, int32_t value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);
    static bool Has(const std::string& key);
    static void Delete(const std::string& key);
};

}  // namespace engine
