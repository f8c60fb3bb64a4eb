#include "engine/device/Preferences.h"

#include "engine/Engine.h"
#include "engine/data/Database.h"
#include "engine/device/Files.h"

namespace engine {

namespace {

// Reads all settings once and keeps them in memory. Changes are also written to the file.
class PreferenceStore : public Module {
public:
    PreferenceStore() : path_(Files::PersistentFolder() + "/preferences.db") {
        Open();
        for (const DatabaseRow& row : file_->Select("SELECT key, value FROM preference"))
            if (row["key"].Is<std::string>()) values_[row["key"].As<std::string>()] = row["value"];
    }

    const Value& Get(const std::string& key) const {
        static const Value nothing;
        const auto found = values_.find(key);
        return found == values_.end() ? nothing : found->second;
    }
    void Set(const std::string& key, Value value) {
        values_[key] = std::move(value);
        Save(key);
    }
    void Delete(const std::string& key) {
        if (values_.erase(key)) Save(key);
    }

private:
    void Open() {
        file_ = Database::OpenInAnyCase(path_, [](Database& file) {
            file.Run("CREATE TABLE IF NOT EXISTS preference (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
        });
    }

    // Saves a setting. If the disk refuses it, for example because it is full, it is saved together with the next
    // setting that changes.
    void Save(const std::string& key) {
        unsaved_.insert(key);
        if (file_->IsInMemory()) Open();
        try {
            for (const std::string& each : unsaved_)
                if (const Value& value = Get(each))
                    file_->Run("INSERT OR REPLACE INTO preference VALUES (?, ?)", {each, value});
                else
                    file_->Run("DELETE FROM preference WHERE key = ?", {each});
            if (!file_->IsInMemory()) unsaved_.clear();
        } catch (const DatabaseError& refusal) {
            LogWarning("settings are not saved yet: {}", refusal.what());
        }
    }

    std::string path_;
    std::unique_ptr<Database> file_;
    std::unordered_map<std::string, Value> values_;
    std::set<std::string> unsaved_;
};

PreferenceStore& Store() { return Engine::Get<PreferenceStore>(); }

}  // namespace

int32_t Preferences::GetInt(const std::string& key, int32_t otherwise) {
    const Value& value = Store().Get(key);
    return value.Is<int32_t>() || value.Is<int64_t>() ? value.As<int32_t>() : otherwise;
}

float Preferences::GetFloat(const std::string& key, float otherwise) {
    const Value& value = Store().Get(key);
    return value.Is<float>() || value.Is<double>() ? value.As<float>() : otherwise;
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
    const Value& value = Store().Get(key);
    return value.Is<std::string>() ? value.As<std::string>() : otherwise;
}

void Preferences::SetInt(const std::string& key, int32_t value) { Store().Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Store().Set(key, value); }
void Preferences::SetText(const std::string& key, const std::string& value) { Store().Set(key, value); }
bool Preferences::Has(const std::string& key) { return !Store().Get(key).IsNothing(); }
void Preferences::Delete(const std::string& key) { Store().Delete(key); }

}  // namespace engine
