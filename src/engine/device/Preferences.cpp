#include "engine/device/Preferences.h"

#include <memory>
#include <unordered_map>

#include "engine/Engine.h"
#include "engine/data/Database.h"
#include "engine/device/Files.h"

namespace engine {

namespace {

// Everything is read once and then served from memory; the file only follows.
class PreferenceStore : public Module {
public:
    PreferenceStore() : path_(Files::PersistentFolder() + "/preferences.db") {
        try {
            Open();
        } catch (const DatabaseError& damage) {
            // Lost settings are better than a game that does not start.
            LogError("{}; the settings start anew", damage.what());
            values_.clear();
            database_.reset();
            for (const char* ending : {"", "-wal", "-shm"}) Files::Delete(path_ + ending);
            Open();
        }
    }

    const Value& Get(const std::string& key) const {
        static const Value nothing;
        const auto found = values_.find(key);
        return found == values_.end() ? nothing : found->second;
    }
    void Set(const std::string& key, Value value) {
        database_->Run("INSERT OR REPLACE INTO preference VALUES (?, ?)", {key, value});
        values_[key] = std::move(value);
    }
    void Delete(const std::string& key) {
        if (values_.erase(key)) database_->Run("DELETE FROM preference WHERE key = ?", {key});
    }

private:
    void Open() {
        database_ = std::make_unique<Database>(path_);
        // A write reaches the system at once without waiting for the disk.
        database_->Run("PRAGMA journal_mode = WAL");
        database_->Run("PRAGMA synchronous = NORMAL");
        database_->Run("CREATE TABLE IF NOT EXISTS preference (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
        for (const DatabaseRow& row : database_->Select("SELECT key, value FROM preference"))
            values_[row["key"].As<std::string>()] = row["value"];
    }

    std::string path_;
    std::unique_ptr<Database> database_;
    std::unordered_map<std::string, Value> values_;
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
