/*
 * Holds the values in memory and keeps them in three files. Setters only change the store in
 * memory; Save brings the changes to the device. OnAwake picks the readable copy with the highest
 * saveCount and remembers it in m_target, which Save then skips. The count inside the file, not
 * its date, decides which copy is the newest.
 */
#include "content/AppSaveDataManager.h"

#include "content/AppFileInfo.h"
#include "core/OvrenDebug.h"

BIND(AppSaveDataManager)

// ---- Values ----

static bool IsTooLong(const std::string& text, size_t most) {
    // At exactly the maximum, a text is refused only if it has as many UTF-16 units as bytes, as
    // plain ASCII does. So 255 ASCII letters are too long for a key, but 85 Chinese characters of
    // 3 bytes each are accepted.
    return text.size() > most || (text.size() == most && ToUtf16(text).size() == most);
}

bool AppSaveDataManager::AssertKey(const std::string& key) {
    if (!IsTooLong(key, AppSaveData::kLongestKey)) return true;
    OvrenDebug::LogError("SaveDataKey Over:" + key);
    return false;
}
bool AppSaveDataManager::AssertString(const std::string& value) {
    if (!IsTooLong(value, AppSaveData::kLongestText)) return true;
    OvrenDebug::LogError("SaveDataString Over:" + value);
    return false;
}

void AppSaveDataManager::SetInt(const std::string& key, int32_t value) {
    if (AssertKey(key)) Value().SetInt(key, value);
}
void AppSaveDataManager::SetFloat(const std::string& key, float value) {
    if (AssertKey(key)) Value().SetFloat(key, value);
}
void AppSaveDataManager::SetString(const std::string& key, const std::string& value) {
    if (AssertKey(key) && AssertString(value)) Value().SetString(key, value);
}

// ---- Reading and writing ----

void AppSaveDataManager::OnAwake() {
    LogBase("Load.");
    std::optional<AppSaveData> best;
    for (const TargetType target : kTargets) {
        auto copy = LoadTarget(target);
        // On a tie the earlier copy wins. If A was read with count 5, a save writes B and C with
        // 6. The next start then picks B, and the next save writes A and C with 7.
        if (!copy || (best && copy->saveCount <= best->saveCount)) continue;
        best = std::move(copy);
        m_target = target;
    }
    if (best) {
        m_value = *std::move(best);
        m_value.IsRenew = false;
        return;
    }
    LogBase("Savedata is None.");
    // Without this, Save would find nothing to do and no file would be created. As m_target is
    // still A, this first save writes B and C.
    m_value.IsRenew = true;
    Save();
}

bool AppSaveDataManager::Save() {
    AppSaveData& value = Value();
    if (!value.IsRenew) {
        LogBase("Save被调用，但没有变化点，所以跳过Save");
        return true;
    }
    LogBase("Save.");
    // Raised before GetMemory, so that the new files outrank the copy that is left alone. A failed
    // save keeps the higher count, and the next try raises it again.
    ++value.saveCount;
    const Bytes file = value.GetMemory();
    // Replaces two of the three copies of the save file, one after the other. If the first can't be written, the second
    // isn't touched, so that it stays readable.
    const bool isSaved = std::ranges::all_of(
        kTargets, [&](TargetType target) { return target == Instance()->m_target || SaveTarget(file, target); });
    // Stays set after a failure, so that the next call doesn't take the early return above.
    value.IsRenew = !isSaved;
    return isSaved;
}

std::string AppSaveDataManager::GetFilePath(TargetType target) {
    // In the order of TargetType. Under a changed name, an existing copy would no longer be found.
    static constexpr const char* names[] = {"clashdump.dump", "errordump.dump", "warningdump.dump"};
    return std::string("SystemDump/") + names[static_cast<int>(target)];
}

std::optional<AppSaveData> AppSaveDataManager::LoadTarget(TargetType target) {
    const AppFileInfo file(GetFilePath(target));
    if (!file.Exists()) return std::nullopt;
    const auto content = file.Read();
    if (!content) LogBase("Load Error:" + GetFilePath(target));
    AppSaveData data;
    // Content is tested first, because it may be dereferenced only if the file could be read.
    // Values from a damaged file are dropped together with the local object.
    if (!content || !data.SetMemory(*content)) return std::nullopt;
    LogBase("Load OK: " + GetFilePath(target));
    return data;
}

bool AppSaveDataManager::SaveTarget(const Bytes& file, TargetType target) {
    const bool isSaved = AppFileInfo(GetFilePath(target)).Write(file);
    LogBase((isSaved ? "Save OK: " : "Save Error: ") + GetFilePath(target));
    return isSaved;
}

bool AppSaveDataManager::CheckUUID() {
    LogBase("CheckUUID.");
    const auto knows = [](const AppSaveData& data) {
        const std::string uuid = data.GetString(SAVE_KEY_UUID, "");
        return !uuid.empty() && uuid != DEFAULT_VALUE_UUID;
    };
    const auto isGood = [&](TargetType target) {
        const auto copy = LoadTarget(target);
        return copy && knows(*copy);
    };
    if (!knows(Value())) return false;
    const Bytes file = Value().GetMemory();
    // Unlike Save, this includes the copy in m_target. A copy that has an id is left as it is; one
    // that was rewritten is read back before it counts as good. The first failure ends the loop.
    return std::ranges::all_of(
        kTargets, [&](TargetType target) { return isGood(target) || (SaveTarget(file, target) && isGood(target)); });
}

void AppSaveDataManager::LogBase(const std::string& message) {
    OvrenDebug::Log("[SaveData] <color=pink>" + message + "</color>");
}
