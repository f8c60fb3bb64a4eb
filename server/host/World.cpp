#include "server/host/World.h"

#include "server/host/Handler.h"

namespace server {

namespace {
constexpr size_t kMaxEntries = 100'000;  // if more records are in memory, unused ones are freed
// After each transaction, ForgetUnused checks this many buckets of the hash table that holds the records in memory.
constexpr size_t kLooksAtATime = 32;
// NewId returns only ids above this number. Lower ones are for records with a fixed id, for example 0 or that of a
// table row.
constexpr int64_t kFirstId = 100'000;
// Ids from here on are computed, for example from a day and the id of an activity, or from two other ids. In worlds of
// earlier versions, NewId can have passed this number.
constexpr int64_t kFirstComputedId = 1'000'000'000;
// Milliseconds to wait while another program locks the file; kPatienceAtFirst when the server starts.
constexpr int kPatience = 100, kPatienceAtFirst = 60'000;
// Seconds in which timers may run at a time while players are online; then it is the requests' turn.
constexpr double kTurnOfTimers = 0.01;
constexpr double kTurnOfPlayers = 3;          // the requests' turn lasts this many times as long as the timers' turn
constexpr double kTurnBeforeTheyCome = 0.05;  // seconds in which timers may run at a time while no player is online
// Seconds until timers run again after changes couldn't be stored. If this happens to a timer repeatedly, its wait
// doubles each time, up to kLongestWait.
constexpr double kAfterFileError = 1, kLongestWait = 60;
// Seconds until a failed timer is tried again; after another failure it waits a day.
constexpr int64_t kFirstDelay = 3600;
// Seconds between two log lines about a feature that keeps failing for a player.
constexpr double kFailureLineInterval = 60;
constexpr int64_t kWorldVersion = 1;  // version of the stored world; docs/server.md says when to raise it

// SQL condition that this version can run a timer. The plus before `name` keeps SQLite from using an index of the
// names, so that a search for due timers uses the index of the times.
constexpr const char* kIsKnown =
    "+name IN TimerNames AND typeof(owner) = 'integer' AND typeof(number) = 'integer' AND typeof(time) = 'integer'";

// Creates a table, or adds the columns to it that a table of an earlier version lacks.
void CreateTable(Database& file, const std::string& name, const std::string& definition) {
    file.Run(fmt::format("CREATE TABLE IF NOT EXISTS {}({})", name, definition));
    file.Run(fmt::format("CREATE TEMP TABLE Latest({})", definition));
    for (const auto& column : file.Select("SELECT name, type, dflt_value AS first FROM pragma_table_info('Latest') "
                                          "WHERE name NOT IN (SELECT name FROM pragma_table_info(?, 'main'))",
                                          {name}))
        file.Run(fmt::format("ALTER TABLE {} ADD COLUMN {} {} DEFAULT {}", name, column["name"].ToText(),
                             column["type"].ToText(), column["first"].Or<std::string>("NULL")));
    file.Run("DROP TABLE Latest");
}

// Deletes what worlds from December 2026 contain besides: duplicates of records, timers and accounts, and a record for
// each player who had never done anything. This function can go in 2028.
void DropLeftovers(Database& file) {
    for (const char* table : {"Timers", "Accounts"}) {
        for (const char* event : {"Inserted", "Deleted"})
            file.Run(fmt::format("DROP TRIGGER IF EXISTS {}{}", table, event));
        file.Run(fmt::format("DROP TABLE IF EXISTS {}Duplicates", table));
    }
    file.Run("DELETE FROM Records WHERE kind LIKE '%.duplicate' OR kind = 'Newcomer'");
}

// Thrown if a part of a transaction has failed. The transaction is then repeated without this part. This is no
// std::exception, so that the parts around the failed one don't catch it.
struct PartFailed {};

}  // namespace

std::vector<const RecordKind*>& MirroredKinds() {
    static std::vector<const RecordKind*> kinds;
    return kinds;
}

std::vector<const RecordKind*>& AllKinds() {
    static std::vector<const RecordKind*> kinds;
    return kinds;
}

static const std::string& Rescued(const WorldCopies& copies, const std::string& file) {
    copies.Rescue();
    return file;
}

World::World(const std::string& file) : copies_(file), file_(Rescued(copies_, file)) {
    SetLockWait(kPatienceAtFirst);
    // A newer world is refused. This version would drop everything that it doesn't know from the records that it
    // changes.
    if (file_.Select("PRAGMA user_version")[0]["user_version"].As<int64_t>() > kWorldVersion)
        throw std::runtime_error("the world in " + file + " needs a newer version of the game");
    file_.Run(fmt::format("PRAGMA user_version = {}", kWorldVersion));
    // With this journal, a confirmed change survives if the server is killed. If the machine loses power, the changes
    // of the last half minute may be lost.
    file_.Run("PRAGMA journal_mode = WAL");
    file_.Run("PRAGMA synchronous = NORMAL");
    file_.InTransaction([this] {
        file_.Run(
            "CREATE TABLE IF NOT EXISTS Records(kind TEXT, id INTEGER, content BLOB, PRIMARY KEY(kind, id)) "
            "WITHOUT ROWID");
        file_.Run("CREATE TABLE IF NOT EXISTS Ids(id INTEGER PRIMARY KEY AUTOINCREMENT)");
        CreateTable(file_, "Timers",
                    "name TEXT, owner INTEGER, number INTEGER, time INTEGER, PRIMARY KEY(name, owner, number)");
        CreateTable(
            file_, "Accounts",
            "name TEXT PRIMARY KEY, token TEXT, uid INTEGER UNIQUE, since INTEGER, suspended INTEGER DEFAULT 0");
        DropLeftovers(file_);
        // The indexes have the keys of records and timers a second time, so WorldCopies can tell what was in a damaged
        // page. SQLite also compares them with the tables, and so notices a wrong byte in an account or a timer.
        file_.Run("CREATE INDEX IF NOT EXISTS RecordsById ON Records(id)");
        file_.Run("CREATE INDEX IF NOT EXISTS TimersTwice ON Timers(name, owner, number, time)");
        file_.Run("CREATE INDEX IF NOT EXISTS AccountsTwice ON Accounts(name, token, uid, since, suspended)");
        file_.Run("CREATE INDEX IF NOT EXISTS TimersByTime ON Timers(time)");
        // Goes on above all ids in use, even if the last one that was given is lost.
        file_.Run(
            "INSERT INTO Ids SELECT MAX(0, IFNULL(MAX(id), 0) - ?1) FROM Records "
            "WHERE id < ?2 OR EXISTS(SELECT * FROM sqlite_sequence WHERE seq >= ?2)",
            {kFirstId, kFirstComputedId});
        file_.Run("DELETE FROM Ids");
    });
    file_.Run("CREATE TEMP TABLE TimerNames(name TEXT PRIMARY KEY)");
    for (const std::string& name : Timer::Names()) file_.Run("INSERT INTO TimerNames VALUES(?)", {name});
    copies_.RepairRecords(file_);
    LogUnknown();
    NoticeOtherPrograms();
    SetLockWait(kPatience);
}

// Logs the kinds of records and the timers that this version doesn't know. They stay in the file. If the name of a
// class in the code has changed, its records are among them.
void World::LogUnknown() {
    std::set<std::string> unknown;
    for (const auto& row : file_.Select("SELECT kind AS name FROM Records WHERE kind NOT LIKE '%.damaged' "
                                        "UNION SELECT name FROM Timers WHERE name NOT IN TimerNames"))
        unknown.insert(row["name"].ToText());
    for (const RecordKind* kind : AllKinds()) unknown.erase(kind->name);
    if (!unknown.empty()) LogWarning("this version of the server doesn't know {}", fmt::join(unknown, ", "));
}

int64_t World::Now() const { return timerTime_.value_or(std::llrint(Clock::UnixTime())); }

int32_t World::Left(int64_t until) const {
    return static_cast<int32_t>(std::max<int64_t>(0, until - std::llrint(Clock::UnixTime())));
}

// ---- Records ----

// Finds a record in memory or in the file. If it is there but can't be read,
// - this function throws if the record is to be changed: a new one must not replace it;
// - it throws in a request of the player to whom the record belongs, and always for the world's own records, which have
//   fixed ids: the game can't do without them;
// - all others get an empty record, so that a list with many players doesn't fail because of one.
World::Entry& World::Load(const Key& key, bool isForChange) {
    const auto& [kind, id] = key;
    auto known = entries_.find(key);
    if (known == entries_.end()) {
        Entry entry;
        const auto rows = file_.Select("SELECT content FROM Records WHERE kind = ? AND id = ?", {kind->name, id});
        if (!rows.empty()) {
            entry.record = kind->make();
            entry.saved = rows[0]["content"].ToText();
            entry.isReadable = Guarded(fmt::format("{} {}", kind->name, id).c_str(),
                                       [&] { kind->read(*entry.saved, entry.record.get()); });
        }
        known = entries_.emplace(key, std::move(entry)).first;
    }
    Entry& entry = known->second;
    entry.isFresh = true;
    if (!entry.isReadable && (isForChange || id == requester_ || id <= kFirstId))
        throw std::runtime_error(fmt::format("{} {} can't be read", kind->name, id));
    return entry;
}

World::Entry& World::Use(const Key& key) {
    if (!isInTransaction_) throw std::logic_error("the world can only be changed in a transaction");
    Entry& entry = Load(key, /*isForChange=*/true);
    isSaved_ = false;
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
    auto known = ids_.find(&kind);
    if (known == ids_.end()) {
        std::set<int64_t> ids;
        for (const auto& row :
             file_.Select("SELECT id FROM Records WHERE kind = ? AND typeof(id) = 'integer' ORDER BY id", {kind.name}))
            ids.insert(ids.end(), row["id"].As<int64_t>());
        known = ids_.emplace(&kind, std::move(ids)).first;
    }
    for (const Key& key : inUse_)
        if (key.first == &kind) List(key, entries_.at(key).record != nullptr);
    return {known->second.begin(), known->second.end()};
}

void World::List(const Key& key, bool isThere) {
    const auto known = ids_.find(key.first);
    if (known == ids_.end()) return;
    const bool isNews = isThere ? known->second.insert(key.second).second : known->second.erase(key.second) > 0;
    if (isNews) relisted_.insert(key.first);
}

// If another program has written to the file, for example because an operator has changed a record, forgets what was
// read before.
void World::NoticeOtherPrograms() {
    const auto version = file_.Select("PRAGMA data_version")[0]["data_version"].As<int64_t>();
    if (std::exchange(dataVersion_, version) == version) return;
    entries_.clear();
    ids_.clear();
    FindNextTimer();
}

int64_t World::NewId() {
    file_.Run("INSERT INTO Ids DEFAULT VALUES");
    const int64_t id = file_.LastRowId();
    file_.Run("DELETE FROM Ids");
    return kFirstId + id;
}

// ---- Transactions ----

void World::InRequestOf(int64_t uid, const std::function<void()>& step) {
    if (isInTransaction_) return step();
    leftOut_.clear();
    requester_ = uid;
    while (!TryTransaction(step)) continue;
}

void World::Attempt(const void* feature, int64_t uid, const std::function<void()>& part, std::source_location place) {
    if (leftOut_.contains({feature, uid})) return;
    try {
        part();
    } catch (const engine::DatabaseError&) {
        throw;
    } catch (const std::exception& failure) {
        if (uid != 0 && uid == requester_ && dynamic_cast<const Refusal*>(&failure)) throw;
        double& nextLine = nextFailureLine_[{feature, uid}];
        if (Clock::RealTime() >= nextLine) {
            const std::string_view file = place.file_name();
            LogError("{} has to go without a part of the game ({}:{}): {}",
                     uid == 0 ? "everybody" : fmt::format("player {}", uid), file.substr(file.rfind('/') + 1),
                     place.line(), failure.what());
            nextLine = Clock::RealTime() + kFailureLineInterval;
        }
        leftOut_.emplace(feature, uid);
        throw PartFailed();
    }
}

// Sets how long a request waits while another program locks the file. All other requests wait meanwhile, so once a
// request has waited in vain, the next ones are refused at once.
void World::SetLockWait(int milliseconds) {
    if (std::exchange(lockWait_, milliseconds) != milliseconds)
        file_.Run(fmt::format("PRAGMA busy_timeout = {}", milliseconds));
}

bool World::TryTransaction(const std::function<void()>& step) {
    isInTransaction_ = true;
    hasChanges_ = isSaved_ = false;
    largestGrown_ = 0;
    try {
        file_.InTransaction([&] {
            NoticeOtherPrograms();  // after this, no other program can write to the file
            step();
            Save();
        });
    } catch (const engine::DamagedDatabase&) {
        Forget();
        CheckFile();
        throw;
    } catch (const engine::DatabaseError&) {
        Forget();
        SetLockWait(0);
        throw;
    } catch (const PartFailed&) {
        Forget();
        return false;
    } catch (...) {
        Forget();
        throw;
    }
    SetLockWait(kPatience);
    Deliver();
    return true;
}

void World::Save() {
    if (isSaved_) return;
    for (const Key& key : inUse_) {
        const auto& [kind, id] = key;
        Entry& entry = entries_.at(key);
        if (!entry.record) {
            if (!entry.saved) continue;
            file_.Run("DELETE FROM Records WHERE kind = ? AND id = ?", {kind->name, id});
            entry.saved.reset();
            List(key, false);
            hasChanges_ = true;
            continue;
        }
        std::string content = kind->write(entry.record.get());
        if (entry.saved == content) continue;
        if (!entry.saved || content.size() > entry.saved->size())
            largestGrown_ = std::max(largestGrown_, content.size());
        // Leaves the index RecordsById alone if the record exists.
        file_.Run("INSERT INTO Records VALUES(?, ?, ?) ON CONFLICT DO UPDATE SET content = excluded.content",
                  {kind->name, id, content});
        if (!entry.saved) List(key, true);
        entry.saved = std::move(content);
        hasChanges_ = true;
        if (kind->isMirrored) Show(*kind, id);  // doesn't add to `inUse_`, because the record is in use already
    }
    isSaved_ = true;
}

void World::Forget() {
    for (const Key& key : inUse_) entries_.erase(key);
    inUse_.clear();
    toShow_.clear();
    outbox_.clear();
    for (const RecordKind* kind : relisted_) ids_.erase(kind);
    relisted_.clear();
    isInTransaction_ = false;
}

// Frees records that haven't been used for a while, if there are too many in memory. Looks at only a few of them after
// each transaction, because looking at all would hold up requests.
void World::ForgetUnused() {
    if (entries_.size() <= kMaxEntries) return;
    std::vector<Key> unused;
    for (size_t look = 0; look < kLooksAtATime; ++look) {
        const size_t place = nextLook_++ % entries_.bucket_count();
        for (auto entry = entries_.begin(place); entry != entries_.end(place); ++entry)
            if (!std::exchange(entry->second.isFresh, false)) unused.push_back(entry->first);
    }
    for (const Key& key : unused) entries_.erase(key);
}

// ---- Messages to players ----

void World::Show(const RecordKind& kind, int64_t uid) {
    const Key key{&kind, uid};
    Get(kind, uid);
    if (std::find(toShow_.begin(), toShow_.end(), key) == toShow_.end()) toShow_.push_back(key);
}

void World::Push(int64_t uid, Msg::MessageView message) {
    if (!online.contains(uid)) return;
    outbox_.emplace_back(uid, "on" + std::string(message.Type().name), Msg::ToBytes(message));
}

void World::AddRecord(const Key& key, std::vector<OutgoingPush>& pushes) const {
    const auto& [kind, id] = key;
    const auto& content = entries_.at(key).saved;
    if (content && online.contains(id)) pushes.push_back({id, "on" + kind->name, *content});
}

std::vector<World::OutgoingPush> World::PushesFor(int64_t uid) {
    Save();
    std::vector<OutgoingPush> pushes;
    for (const Key& key : toShow_)
        if (key.second == uid) AddRecord(key, pushes);
    std::ranges::copy_if(outbox_, std::back_inserter(pushes),
                         [uid](const OutgoingPush& one) { return one.uid == uid; });
    return pushes;
}

// Ends a transaction and sends its messages. Records come before pushes, so that the client knows them when a push
// arrives.
void World::Deliver() {
    std::vector<OutgoingPush> pushes;
    for (const Key& key : toShow_) AddRecord(key, pushes);
    std::move(outbox_.begin(), outbox_.end(), std::back_inserter(pushes));
    for (const Key& key : inUse_) entries_.at(key).isInUse = false;
    inUse_.clear();
    toShow_.clear();
    outbox_.clear();
    relisted_.clear();
    isInTransaction_ = false;
    ForgetUnused();
    if (!deliver) return;
    for (const OutgoingPush& push : pushes) deliver(push.uid, push.route, push.body);
}

// ---- Timers ----

void World::StartTimer(const std::string& name, int64_t owner, int64_t number, int64_t time) {
    file_.Run("INSERT OR REPLACE INTO Timers(name, owner, number, time) VALUES(?, ?, ?, ?)",
              {name, owner, number, time});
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
    const auto next = file_.Select(fmt::format("SELECT time FROM Timers WHERE {} ORDER BY time LIMIT 1", kIsKnown));
    nextTimer_ = next.empty() ? std::nullopt : std::optional(next[0]["time"].As<int64_t>());
}

// A timer can wait for three reasons: all timers rest for a moment, so that players get their turn or the disk can
// recover (`timersRest_`); its changes couldn't be stored (`storageRetries_`, seconds to minutes); or its action has
// failed (`failedTimers_`, an hour, then a day).
void World::RunTimers() {
    const double start = Clock::RealTime();
    if (start < timersRest_) return;
    const bool isAlone = online.empty();
    while (true) {
        try {
            NoticeOtherPrograms();
            if (!nextTimer_ || *nextTimer_ > Now() || !RunNextTimer()) return;
            FindNextTimer();
        } catch (const engine::DatabaseError& error) {
            // The disk may be full, or the file damaged. The check starts the repair of a damaged file.
            if (dynamic_cast<const engine::DamagedDatabase*>(&error)) CheckFile();
            LogWarning("what is due waits: {}", error.what());
            timersRest_ = Clock::RealTime() + kAfterFileError;
        }
        timerTime_.reset();
        const double turn = Clock::RealTime() - start;
        if (isAlone && turn >= kTurnBeforeTheyCome) return;
        if (!isAlone && turn >= kTurnOfTimers)
            timersRest_ = std::max(timersRest_, Clock::RealTime() + turn * kTurnOfPlayers);
        if (Clock::RealTime() < timersRest_) return;
    }
}

// Runs the first due timer that needn't wait after a failure. Returns false if timers are due, but all of them have to
// wait.
bool World::RunNextTimer() {
    // One row more than there are entries in storageRetries_, so at least one timer needn't wait.
    const auto due = file_.Select(
        fmt::format("SELECT rowid, * FROM Timers WHERE {} AND time <= ? ORDER BY time, rowid LIMIT ?", kIsKnown),
        {Now(), std::ssize(storageRetries_) + 1});
    const auto next = std::ranges::find_if(due, [&](const auto& row) {
        const auto retry = storageRetries_.find(row["rowid"].template As<int64_t>());
        return retry == storageRetries_.end() || retry->second.next <= Clock::RealTime();
    });
    if (next == due.end()) return due.empty();  // if none is due, another program has removed it
    // Deletes the entries of timers that had to wait after a failure, and have been stopped since.
    if (due.size() <= storageRetries_.size())
        std::erase_if(storageRetries_, [&](const auto& retry) {
            return std::ranges::none_of(
                due, [&](const auto& row) { return row["rowid"].template As<int64_t>() == retry.first; });
        });
    const auto name = (*next)["name"].As<std::string>();
    const auto row = (*next)["rowid"].As<int64_t>(), owner = (*next)["owner"].As<int64_t>(),
               number = (*next)["number"].As<int64_t>();
    timerTime_ = (*next)["time"].As<int64_t>();
    // Set before the timer runs. If its changes can't be stored, an exception leaves this function.
    StorageRetry& retry = storageRetries_[row];
    retry.next = Clock::RealTime() + std::min(kAfterFileError * std::exp2(retry.failures++), kLongestWait);
    try {
        InTransaction([&] {
            StopTimer(name, owner, number);
            Timer::ActionOf(name)(*this, owner, number);
        });
        failedTimers_.erase({name, owner, number});
    } catch (const engine::DatabaseError&) {
        throw;
    } catch (const std::exception& failure) {
        PutOff(name, owner, number, failure.what());
    }
    storageRetries_.erase(row);
    return true;
}

// Starts a failed timer again, to be tried later. Ending it would lose everything that depends on it, such as soldiers
// who are on their way.
void World::PutOff(const std::string& timer, int64_t owner, int64_t number, const char* reason) {
    const int64_t delay = failedTimers_.contains({timer, owner, number}) ? kDay : kFirstDelay;
    LogError("the timer {} {} of {} has failed and is tried again in {} hours: {}", timer, number,
             owner == 0 ? "the world" : fmt::format("player {}", owner), delay / 3600, reason);
    InTransaction([&] { StartTimer(timer, owner, number, std::llrint(Clock::UnixTime()) + delay); });
    failedTimers_.emplace(timer, owner, number);
}

}  // namespace server
