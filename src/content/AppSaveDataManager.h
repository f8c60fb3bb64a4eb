#pragma once
#include "content/AppSaveData.h"
#include "core/Singleton.h"

// The few values that the game must not lose, such as which content it has. Save writes the changes to the device.
//
// There are three copies of the file. The newest good one is read at the start and then left alone; each save writes
// the two others. So whatever happens, one complete copy is there.
class AppSaveDataManager : public MonoSingleton<AppSaveDataManager> {
public:
    // Key of the version of the app that ran last.
    static constexpr const char* SAVE_KEY_VERSION_DATA = "version_data";
    static constexpr const char* SAVE_KEY_UUID = "uuid";
    static constexpr const char* DEFAULT_VALUE_UUID = "00000000-0000-0000-0000-000000000000";

    // SetInt, SetFloat and SetString ignore keys and texts that are too long for the file.
    static void SetInt(const std::string& key, int32_t value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);

    static int32_t GetInt(const std::string& key, int32_t defaultValue) { return Value().GetInt(key, defaultValue); }
    static float GetFloat(const std::string& key, float defaultValue) { return Value().GetFloat(key, defaultValue); }
    static std::string GetString(const std::string& key, const std::string& defaultValue) {
        return Value().GetString(key, defaultValue);
    }
    static bool IsInt(const std::string& key) { return Value().IsInt(key); }
    static bool IsFloat(const std::string& key) { return Value().IsFloat(key); }
    static bool IsString(const std::string& key) { return Value().IsString(key); }
    static void DeleteInt(const std::string& key) { Value().DeleteInt(key); }
    static void DeleteFloat(const std::string& key) { Value().DeleteFloat(key); }
    static void DeleteString(const std::string& key) { Value().DeleteString(key); }

    static std::string GetVersionData() { return GetString(SAVE_KEY_VERSION_DATA, "0.0.0"); }
    static void SetVersionData(const std::string& version) { Value().SetString(SAVE_KEY_VERSION_DATA, version); }

    // Writes the changed values to the device. Returns false if that failed; the next call tries again.
    static bool Save();
    // Writes each copy of the save file again that lacks the id of this installation. Returns whether all copies then
    // contain the id; false if the id isn't known yet. Nothing in the game calls this function so far.
    static bool CheckUUID();

    static bool AssertKey(const std::string& key);
    static bool AssertString(const std::string& value);
    static void LogBase(const std::string& message);

private:
    BOUND(AppSaveDataManager)
    enum class TargetType { A, B, C };
    static constexpr TargetType kTargets[] = {TargetType::A, TargetType::B, TargetType::C};

    static AppSaveData& Value() { return Instance()->m_value; }
    void OnAwake() override;
    static std::string GetFilePath(TargetType target);
    static std::optional<AppSaveData> LoadTarget(TargetType target);
    static bool SaveTarget(const Bytes& file, TargetType target);

    TargetType m_target = TargetType::A;  // the copy that was read at the start; saving leaves it alone
    AppSaveData m_value;
};
