#include "server/host/World.h"

#include "server/host/Handler.h"

namespace server {

namespace {
constexpr size_t kMostEntries = 20'000;  // records that are kept in memory between two steps
constexpr int64_t kFirstId = 100'000;    // so that no id looks like a row of a table
}  // namespace

std::vector<const RecordKind*>& MirroredKinds() {
    static std::vector<const RecordKind*> kinds;
    return kinds;
}

World::World(const std::string& file) : file_(file) {
    // A killed server loses nothing that it has confirmed; a machine without power may lose the last moment.
    file_.Run("PRAGMA journal_mode = WAL");
    file_.Run("PRAGMA synchronous = NORMAL");
    file_.Run(
        "CREATE TABLE IF NOT EXISTS Records(kind TEXT, id INTEGER, content BLOB, PRIMARY KEY(kind, id)) WITHOUT ROWID");
    file_.Run(
        "CREATE TABLE IF NOT EXISTS Timers(name TEXT, owner INTEGER, number INTEGER, time INTEGER, PRIMARY KEY(name, "
        "owner, number))");
    file_.Run("CREATE INDEX IF NOT EXISTS TimersByTime ON Timers(time)");
    file_.Run("CREATE TABLE IF NOT EXISTS Ids(id INTEGER PRIMARY KEY AUTOINCREMENT)");
    FindNextTimer();
}

int64_t World::Now() const { return timerTime_.value_or(std::llrint(Clock::UnixTime())); }

// ---- Records ----

World::Entry& World::Load(const Key& key) {
    const auto [found, isNew] = entries_.try_emplace(key);
    Entry& entry = found->second;
    if (!isNew) return entry;
    const auto rows =
        file_.Select("SELECT content FROM Records WHERE kind = ? AND id = ?", {key.first->name, key.second});
    if (rows.empty()) return entry;
    entry.saved = rows[0]["content"].As<std::string>();
    entry.record = key.first->make();
    key.first->read(*entry.saved, entry.record.get());
    return entry;
}

World::Entry& World::Use(const Key& key) {
    if (!isStep_) throw std::logic_error("the world can only be changed in a step");
    Entry& entry = Load(key);
    if (!std::exchange(entry.isInUse, true)) inUse_.push_back(key);
    return entry;
}

void* World::Get(const RecordKind& kind, int64_t id) {
    Entry& entry = Use({&kind, id});
    if (!entry.record) {
        entry.record = kind.make();
        if (kind.begin) kind.begin(*this, id, entry.record.get());
    }
    return entry.record.get();
}

void World::Delete(const RecordKind& kind, int64_t id) { Use({&kind, id}).record = nullptr; }

std::vector<int64_t> World::Ids(const RecordKind& kind) {
    Save(&kind);  // the new ones count
    std::vector<int64_t> ids;
    for (const auto& row : file_.Select("SELECT id FROM Records WHERE kind = ? ORDER BY id", {kind.name}))
        ids.push_back(row["id"].As<int64_t>());
    return ids;
}

int64_t World::NewId() {
    file_.Run("INSERT INTO Ids DEFAULT VALUES");
    const int64_t id = file_.LastRowId();
    file_.Run("DELETE FROM Ids");
    return kFirstId + id;
}

// ---- Steps ----

void World::Together(const std::function<void()>& step) {
    if (isStep_) return step();
    isStep_ = true;
    hasChanges_ = false;
    largestGrown_ = 0;
    try {
        file_.Together([&] {
            step();
            Save();
        });
    } catch (...) {
        Forget();
        throw;
    }
    Deliver();
}

void World::Save(const RecordKind* only) {
    for (const Key& key : inUse_) {
        const auto& [kind, id] = key;
        if (only && kind != only) continue;
        Entry& entry = entries_.at(key);
        if (!entry.record) {
            if (!entry.saved) continue;
            file_.Run("DELETE FROM Records WHERE kind = ? AND id = ?", {kind->name, id});
            entry.saved.reset();
            hasChanges_ = true;
            continue;
        }
        std::string content = kind->write(entry.record.get());
        if (entry.saved == content) continue;
        if (!entry.saved || content.size() > entry.saved->size())
            largestGrown_ = std::max(largestGrown_, content.size());
        file_.Run("INSERT OR REPLACE INTO Records VALUES(?, ?, ?)", {kind->name, id, content});
        entry.saved = std::move(content);
        hasChanges_ = true;
        if (kind->isMirrored) Show(*kind, id);
    }
}

bool World::HasChanges() {
    Save();
    return hasChanges_;
}

void World::Forget() {
    for (const Key& key : inUse_) entries_.erase(key);
    inUse_.clear();
    toShow_.clear();
    outbox_.clear();
    isStep_ = false;
    FindNextTimer();
}

// ---- What players hear of it ----

void World::Show(const RecordKind& kind, int64_t uid) {
    const Key key{&kind, uid};
    Get(kind, uid);
    if (std::find(toShow_.begin(), toShow_.end(), key) == toShow_.end()) toShow_.push_back(key);
}

void World::Push(int64_t uid, Msg::MessageView message) {
    if (!online.contains(uid)) return;
    Parcel& parcel = outbox_.emplace_back(uid, "on" + std::string(message.Type().name), "");
    Msg::WriteTo(parcel.body, message);
}

void World::AddRecord(const Key& key, std::vector<Parcel>& parcels) const {
    const auto& [kind, id] = key;
    const auto& content = entries_.at(key).saved;
    if (content && online.contains(id)) parcels.push_back({id, "on" + kind->name, *content});
}

std::vector<World::Parcel> World::ParcelsFor(int64_t uid) const {
    std::vector<Parcel> parcels;
    for (const Key& key : toShow_)
        if (key.second == uid) AddRecord(key, parcels);
    std::ranges::copy_if(outbox_, std::back_inserter(parcels), [uid](const Parcel& one) { return one.uid == uid; });
    return parcels;
}

// The records come first, so that what is told about them finds them up to date.
void World::Deliver() {
    std::vector<Parcel> parcels;
    for (const Key& key : toShow_) AddRecord(key, parcels);
    std::move(outbox_.begin(), outbox_.end(), std::back_inserter(parcels));
    for (const Key& key : inUse_) entries_.at(key).isInUse = false;
    inUse_.clear();
    toShow_.clear();
    outbox_.clear();
    isStep_ = false;
    if (entries_.size() > kMostEntries) entries_.clear();
    if (!deliver) return;
    for (const Parcel& parcel : parcels) deliver(parcel.uid, parcel.route, parcel.body);
}

// ---- Timers ----

void World::StartTimer(const std::string& name, int64_t owner, int64_t number, int64_t time) {
    file_.Run("INSERT OR REPLACE INTO Timers VALUES(?, ?, ?, ?)", {name, owner, number, time});
    hasChanges_ = true;
    if (!nextTimer_ || time < *nextTimer_) nextTimer_ = time;
}

void World::StopTimer(const std::string& name, int64_t owner, int64_t number) {
    file_.Run("DELETE FROM Timers WHERE name = ? AND owner = ? AND number = ?", {name, owner, number});
    hasChanges_ = true;
}

std::optional<int64_t> World::TimerEnd(const std::string& name, int64_t owner, int64_t number) {
    const auto rows =
        file_.Select("SELECT time FROM Timers WHERE name = ? AND owner = ? AND number = ?", {name, owner, number});
    if (rows.empty()) return std::nullopt;
    return rows[0]["time"].As<int64_t>();
}

void World::FindNextTimer() {
    const Value time = file_.Select("SELECT MIN(time) AS time FROM Timers")[0]["time"];
    nextTimer_ = time ? std::optional(time.As<int64_t>()) : std::nullopt;
}

void World::RunTimers() {
    while (nextTimer_ && *nextTimer_ <= Now()) {
        const auto due = file_.Select("SELECT * FROM Timers WHERE time <= ? ORDER BY time, rowid LIMIT 1", {Now()});
        if (!due.empty()) {
            const auto name = due[0]["name"].As<std::string>();
            const auto owner = due[0]["owner"].As<int64_t>(), number = due[0]["number"].As<int64_t>();
            timerTime_ = due[0]["time"].As<int64_t>();
            const bool hasHappened = Guarded(name.c_str(), [&] {
                Together([&] {
                    StopTimer(name, owner, number);
                    Timer::ActionOf(name)(*this, owner, number);
                });
            });
            // What fails once would fail for ever.
            if (!hasHappened) Together([&] { StopTimer(name, owner, number); });
            timerTime_.reset();
        }
        FindNextTimer();
    }
}

}  // namespace server
