#pragma once
#include <cstdint>
#include <string>

namespace engine {

// Small settings that stay on the device, by their exact keys. A change is stored at once, so it survives
// even if the game is killed in the same moment. Reading a missing key, or one of another kind, gives the
// other value.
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
