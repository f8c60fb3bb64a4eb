#include "server/host/WorldCopies.h"

#include <filesystem>

#include "engine/device/Files.h"
#include "server/host/Handler.h"

namespace server {

namespace {

using engine::DamagedDatabase;
using engine::Database;

// Endings that are appended to the name of the world's file.
constexpr const char *kNewest = ".copy", *kOlder = ".older-copy", *kUnfinished = ".new-copy", *kRescued = ".rescued",
                     *kDamaged = ".damaged";
// The endings of a database's files, in the order in which a damaged world's files are moved away. The main file is the
// last, so that it is missing only if all have been moved.
constexpr const char* kWhole[] = {"-wal", "-shm", ""};
constexpr int64_t kCopyInterval = 3600;
constexpr std::chrono::hours kOlderCopyIsKept{24};

// Returns whether the database has a table or an index of this name, and can list them.
bool Has(Database& file, const std::string& name) {
    try {
        return !file.Select("SELECT 1 FROM sqlite_master WHERE name = ?", {name}).empty();
    } catch (const DamagedDatabase&) {
        return false;
    }
}

// The world's file and its copies, or only the copies, the newest first.
using Sources = std::vector<std::unique_ptr<Database>>;

Sources Open(const std::string& file, std::initializer_list<const char*> endings) {
    Sources sources;
    for (const char* ending : endings) {
        if (!Files::Exists(file + ending)) continue;
        try {
            auto source = std::make_unique<Database>(file + ending);
            if (Has(*source, "Records")) sources.push_back(std::move(source));
        } catch (const DamagedDatabase&) {
            continue;
        }
    }
    return sources;
}

// Returns what is wrong with the database's file; nothing if it is sound.
std::string FaultOf(const std::string& file) {
    try {
        Database database(file);
        database.Run("PRAGMA busy_timeout = 60000");  // waits up to a minute while another program uses the file
        const std::string state = database.Select("PRAGMA integrity_check(1)")[0]["integrity_check"].ToText();
        if (state != "ok") return state;
        return Has(database, "Records") ? "" : "it has no records";
    } catch (const DamagedDatabase& damage) {
        return damage.what();
    }
}

bool CanRead(const std::string& kind, const Value& content) {
    if (!content.Is<std::string>()) return false;
    const auto known = std::ranges::find(AllKinds(), kind, &RecordKind::name);
    if (known == AllKinds().end()) return true;  // only another version of the server can tell
    try {
        (*known)->read(content.As<std::string>(), (*known)->make().get());
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

struct Found {
    std::string content;
    size_t source = 0;  // place among the sources
};

// Looks for a record in the first source in which it can be read. If it can be read in none, returns an unreadable
// content, or nothing if no source has the record.
std::optional<Found> FindIn(const Sources& sources, const std::string& kind, int64_t id) {
    std::optional<Found> unreadable;
    for (size_t place = 0; place < sources.size(); ++place) try {
            constexpr const char* kQuery = "SELECT content FROM Records WHERE kind = ? AND id = ?";
            for (const auto& row : sources[place]->Select(kQuery, {kind, id})) {
                const Found found{row["content"].ToText(), place};
                if (CanRead(kind, row["content"])) return found;
                if (!unreadable) unreadable = found;
            }
        } catch (const DamagedDatabase&) {
            continue;
        }
    return unreadable;
}

// Lets `write` create a database. If it fails, deletes what was written: it may have filled the disk, and the game
// needs this room.
void Create(const std::string& file, const std::function<void()>& write) {
    const auto clear = [&] {
        for (const char* ending : {"", "-journal"}) Files::Delete(file + ending);
    };
    clear();  // the server may have been killed while it wrote the one before
    try {
        write();
    } catch (...) {
        clear();
        throw;
    }
}

// Creates the tables that any of the sources has. Returns their names.
std::set<std::string> CreateTables(const Sources& sources, Database& rescued) {
    std::set<std::string> tables;
    for (const auto& source : sources)
        for (const auto& table : source->Select("SELECT name, sql FROM sqlite_master WHERE type = 'table' AND "
                                                "name NOT LIKE 'sqlite_%'"))
            if (tables.insert(table["name"].ToText()).second) rescued.Run(table["sql"].ToText());
    const auto version = sources.front()->Select("PRAGMA user_version")[0]["user_version"];
    rescued.Run("PRAGMA user_version = " + version.ToText());
    return tables;
}

// Takes the rows of a table from the newest source. `index` has these columns a second time, so it has the rows that
// are lost in the table, and lacks those that were deleted. Only if both are damaged, or if an old world lacks the
// index, the rows of the next source count as well.
void TakeListed(const Sources& sources, Database& rescued, const char* from, const char* index, const char* columns,
                const char* to) {
    for (const auto& source : sources) {
        const auto take = [&](const std::string& way) {
            return rescued.TakeRows(*source, fmt::format("SELECT {} FROM {} {}", columns, from, way), to);
        };
        const bool isWhole = take("NOT INDEXED ORDER BY 1, 2") || take("NOT INDEXED ORDER BY 1 DESC, 2 DESC");
        if (Has(*source, index) && (take(fmt::format("INDEXED BY {}", index)) || isWhole)) return;
    }
}

const Timer hourlyCopy("CopyOfTheWorld", [](World& world, int64_t) {
    hourlyCopy.Start(world, 0, static_cast<int64_t>(Clock::UnixTime()) + kCopyInterval);
    world.CheckFile();
});

}  // namespace

// Starts the hourly copies when the first player enters: before that, the world has nothing to lose.
static const OnEnter beginCopies([](Player& player) {
    hourlyCopy.StartOnce(player.world, 0, player.Now() + kCopyInterval);
});

void WorldCopies::Rescue() const {
    // The server may have been killed when it had moved a damaged file away.
    if (!Files::Exists(file_) && Files::Exists(file_ + kRescued)) Files::Move(file_ + kRescued, file_);
    const bool isEmpty = !Files::Exists(file_) || Files::Size(file_) == 0;
    if (isEmpty && Open(file_, {kNewest, kOlder}).empty()) return;  // a new world
    const std::string fault = FaultOf(file_);
    if (fault.empty()) return;
    LogWarning("{}: {}", file_, fault);
    ReplaceFile();
}

void WorldCopies::ReplaceFile() const {
    size_t current = 0, copied = 0, lost = 0;
    Create(file_ + kRescued, [&] {
        Sources sources = Open(file_, {""});
        const size_t copy = sources.size();  // place of the newest copy
        std::ranges::move(Open(file_, {kNewest, kOlder}), std::back_inserter(sources));
        if (sources.empty()) throw DamagedDatabase(file_ + " is damaged, and there is no sound copy of it");
        Database rescued(file_ + kRescued);
        rescued.InTransaction([&] {
            auto tables = CreateTables(sources, rescued);
            tables.erase("Records");
            rescued.Run("CREATE TEMP TABLE Keys(kind TEXT, id INTEGER, PRIMARY KEY(kind, id))");
            TakeListed(sources, rescued, "Records", "RecordsById", "kind, id", "Keys");
            for (const auto& key :
                 rescued.Select("SELECT * FROM Keys WHERE typeof(id) = 'integer' ORDER BY kind, id")) {
                const auto found = FindIn(sources, key["kind"].ToText(), key["id"].As<int64_t>());
                ++(!found ? lost : found->source < copy ? current : copied);
                if (found) rescued.Run("INSERT INTO Records VALUES(?, ?, ?)", {key["kind"], key["id"], found->content});
            }
            if (tables.erase("Timers") > 0)
                TakeListed(sources, rescued, "Timers", "TimersTwice", "name, owner, number, time", "Timers");
            // The rows of all other tables hardly ever change. So the copies come first: their rows are sound.
            std::ranges::rotate(sources, sources.begin() + static_cast<int64_t>(copy));
            for (const std::string& table : tables)
                for (const auto& source : sources)
                    for (const char* order : {"ASC", "DESC"})
                        if (Has(*source, table))
                            rescued.TakeRows(*source, fmt::format("SELECT * FROM {} ORDER BY rowid {}", table, order),
                                             table);
        });
    });
    for (const char* ending : kWhole) {
        Files::Delete(file_ + kDamaged + ending);
        if (Files::Exists(file_ + ending)) Files::Move(file_ + ending, file_ + kDamaged + ending);
    }
    Files::Move(file_ + kRescued, file_);
    LogError(
        "{0} was damaged and is kept as {0}{1}; of its records {2} could be read, {3} come from a copy, {4} are lost",
        file_, kDamaged, current, copied, lost);
}

// Repairs the unreadable records of the world's file, with the help of its copies:
// - If a copy has a readable version of the record, that version replaces the record.
// - If the copy's version can't be read, either, the file isn't damaged: this server doesn't know the record's format.
//   Then the record stays as it is, and so do all unreadable records of its kind that no copy has.
// - If no copy has the record, the record begins anew. Its old content stays in the file under the kind "….damaged".
void WorldCopies::RepairRecords(Database& world) const {
    const Sources copies = Open(file_, {kNewest, kOlder});
    for (const RecordKind* kind : AllKinds()) {
        std::map<int64_t, std::string> copied;  // the contents in the copies, by the record's id
        std::vector<int64_t> missing, unreadable;
        constexpr const char* kQuery = "SELECT id, content FROM Records WHERE kind = ? AND typeof(id) = 'integer'";
        for (const auto& row : world.Select(kQuery, {kind->name})) {
            if (CanRead(kind->name, row["content"])) continue;
            const auto id = row["id"].As<int64_t>();
            const auto copy = FindIn(copies, kind->name, id);
            if (copy && CanRead(kind->name, copy->content))
                copied[id] = copy->content;
            else
                (copy ? unreadable : missing).push_back(id);
        }
        if (!unreadable.empty()) std::ranges::move(std::exchange(missing, {}), std::back_inserter(unreadable));
        const auto log = [&](const auto& ids, const char* outcome) {
            if (!ids.empty())
                LogError("records {} {} can't be read, and {}", kind->name, fmt::join(ids, ", "), outcome);
        };
        log(unreadable, "stay as they are");
        if (copied.empty() && missing.empty()) continue;
        world.InTransaction([&] {
            const auto setAside = [&](int64_t id) {
                world.Run("UPDATE OR REPLACE Records SET kind = kind || '.damaged' WHERE kind = ? AND id = ?",
                          {kind->name, id});
            };
            std::ranges::for_each(missing, setAside);
            for (const auto& [id, content] : copied) {
                setAside(id);
                world.Run("INSERT INTO Records VALUES(?, ?, ?)", {kind->name, id, content});
            }
        });
        log(std::views::keys(copied), "are taken from a copy");
        log(missing, "begin anew");
    }
}

void WorldCopies::StartCheck() {
    if (work_.valid() && work_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    work_ = std::async(std::launch::async, [this] { Guarded("the copy of the world", [this] { CheckAndCopy(); }); });
}

void WorldCopies::CheckAndCopy() {
    const std::string copy = file_ + kUnfinished, newest = file_ + kNewest, older = file_ + kOlder;
    // The copy of a damaged file may look sound, although rows are missing.
    if (const std::string fault = FaultOf(file_); !fault.empty()) {
        isDamaged_ = true;
        throw DamagedDatabase(file_ + " is damaged, and is repaired when the server starts again: " + fault);
    }
    Database world(file_);
    RepairRecords(world);
    Create(copy, [&] {
        world.Run("VACUUM INTO ?", {copy});
        if (const std::string fault = FaultOf(copy); !fault.empty()) throw DamagedDatabase(fault);
    });
    const auto age = [](const std::string& path) {
        return std::filesystem::file_time_type::clock::now() - std::filesystem::last_write_time(path);
    };
    const bool isOlderDue = !Files::Exists(older) || age(older) >= kOlderCopyIsKept;
    if (isOlderDue && Files::Exists(newest) && FaultOf(newest).empty()) Files::Move(newest, older);
    Files::Move(copy, newest);
}

}  // namespace server
