#include "server/host/WorldCopies.h"

#include <filesystem>

#include "engine/data/Database.h"
#include "engine/device/Files.h"
#include "server/host/Handler.h"

namespace server {

namespace {

constexpr const char *kNewest = ".copy", *kOlder = ".older-copy", *kUnfinished = ".new-copy", *kDamaged = ".damaged";
// The endings of a database's files, in the order in which a damaged world's files are moved away. The main file is the
// last, so that it is missing only if all have been moved.
constexpr const char* kWhole[] = {"-wal", "-shm", ""};

// Repairs a database whose rows are no longer sorted by their keys, because a byte in one key is wrong. Without this
// repair, the server would go back to the copy of the day, and all players would lose what they have done since.
// `isInRecords`: whether the wrong key is in the table Records; otherwise it is in an index, which is built anew. If
// more than one row of Records is damaged, this function changes nothing, because rows could be missing.
void PutInOrder(engine::Database& world, bool isInRecords) {
    if (!isInRecords) return world.Run("REINDEX");
    world.Run("CREATE TEMP TABLE Kept AS SELECT * FROM Records");
    // Finds the row whose key doesn't fit between those of the rows before and after it. Adds ".damaged" to its kind,
    // so that it no longer counts as a record. The content of a record is always text. If it isn't text, a page of an
    // index has overwritten records, and the row is left as it is.
    world.Run(
        "UPDATE Kept SET kind = kind || '.damaged' WHERE typeof(content) = 'text' AND rowid IN ("
        "SELECT this.rowid FROM Kept AS this "
        "JOIN Kept AS before ON before.rowid = this.rowid - 1 JOIN Kept AS after ON after.rowid = this.rowid + 1 "
        "WHERE (before.kind, before.id) < (after.kind, after.id) AND "
        "((this.kind, this.id) <= (before.kind, before.id) OR (this.kind, this.id) >= (after.kind, after.id)))");
    if (world.ChangedRows() != 1) return;
    world.Run("DELETE FROM Records");
    world.Run("INSERT INTO Records SELECT * FROM Kept");  // throws if two rows have the same key
    // If the damaged row was a record, and not a duplicate, restores the record from its duplicate.
    for (const auto& row :
         world.Select("INSERT OR IGNORE INTO Records SELECT REPLACE(kind, '.duplicate', ''), id, content FROM Kept "
                      "WHERE kind LIKE '%.duplicate' RETURNING kind, id"))
        LogError("{} {} is restored from its duplicate", row["kind"].ToText(), row["id"].ToText());
}

// Returns whether the world in this file can be used.
bool IsSound(const std::string& file) {
    try {
        engine::Database world(file);
        world.Run("PRAGMA busy_timeout = 60000");  // waits up to a minute while another program uses the file
        if (world.Select("SELECT name FROM sqlite_master WHERE name = 'Records'").empty()) return false;
        const auto check = [&] { return world.Select("PRAGMA integrity_check(2)"); };
        const auto faults = check();
        const std::string fault = faults[0]["integrity_check"].ToText();
        const bool isInRecords = fault.find("Records") != fault.npos;
        if (faults.size() > 1 || (!isInRecords && fault.find(" index ") == fault.npos)) return fault == "ok";
        LogWarning("{}: {}", file, fault);
        Guarded("putting the world in order", [&] { world.InTransaction([&] { PutInOrder(world, isInRecords); }); });
        return check()[0]["integrity_check"].ToText() == "ok";
    } catch (const engine::DamagedDatabase& damage) {
        LogWarning("{}: {}", file, damage.what());
        return false;
    }
}

void CopyWorld(const std::string& file) {
    const std::string unfinished = file + kUnfinished;
    Files::Delete(unfinished);
    try {
        engine::Database(file).Run("VACUUM INTO ?", {unfinished});
    } catch (...) {
        Files::Delete(unfinished);  // the unfinished copy may have filled the disk, and the game needs this room
        throw;
    }
    if (Files::Exists(file + kNewest)) Files::Move(file + kNewest, file + kOlder);
    Files::Move(unfinished, file + kNewest);
}

constexpr int64_t kFirstCopy = 3600;

// Copies the world's file once a day. If the server was off for days, makes only one copy for all of them.
const Timer copyOfTheDay("CopyOfTheWorld", [](World& world, int64_t) {
    copyOfTheDay.Start(world, 0, static_cast<int64_t>(Clock::UnixTime()) + kDay);
    world.Copy();
});

}  // namespace

static const OnEnter somethingWillBeWorthIt([](Player& player) {
    copyOfTheDay.StartOnce(player.world, 0, player.Now() + kFirstCopy);
});

void WorldCopies::Mend() const {
    // The file is missing in a new world, and also if the server was killed while it replaced a damaged file.
    const bool isThere = Files::Exists(file_);
    const bool hasCopy = Files::Exists(file_ + kNewest) || Files::Exists(file_ + kOlder);
    if ((!isThere || Files::Size(file_) == 0) && !hasCopy) return;  // a new world, so there is nothing to mend
    if (isThere && IsSound(file_)) return;
    for (const char* copy : {kNewest, kOlder}) {
        if (!Files::Exists(file_ + copy) || !IsSound(file_ + copy)) continue;
        LogError("{} is damaged and kept as {}{}; the world goes on from its copy {}", file_, file_, kDamaged, copy);
        for (const char* ending : kWhole) {
            if (isThere) Files::Delete(file_ + kDamaged + ending);
            if (Files::Exists(file_ + ending)) Files::Move(file_ + ending, file_ + kDamaged + ending);
        }
        return Files::Copy(file_ + copy, file_);
    }
    throw engine::DamagedDatabase(file_ + " is damaged, and there is no sound copy of it");
}

std::optional<std::string> WorldCopies::Find(const RecordKind& kind, int64_t id) const {
    for (const char* ending : {kNewest, kOlder}) {
        const std::string copy = file_ + ending;
        if (!Files::Exists(copy)) continue;
        try {
            const auto rows =
                engine::Database(copy).Select("SELECT content FROM Records WHERE kind = ? AND id = ?", {kind.name, id});
            if (rows.empty()) continue;
            const auto content = rows[0]["content"].As<std::string>();
            kind.read(content, kind.make().get());  // throws if the record is damaged in the copy, too
            const std::chrono::duration<double, std::ratio<3600>> age =
                std::filesystem::file_time_type::clock::now() - std::filesystem::last_write_time(copy);
            LogError("{} {} is taken from {}, which is {:.1f} hours old", kind.name, id, copy, age.count());
            return content;
        } catch (const engine::DamagedDatabase& damage) {
            LogWarning("{}: {}", copy, damage.what());
        } catch (const engine::DatabaseError&) {  // no damage: for example, another program locks the copy
            throw;
        } catch (const std::exception& damage) {
            LogWarning("{}: {} {} can't be read: {}", copy, kind.name, id, damage.what());
        }
    }
    LogError("no copy of the world has {} {}", kind.name, id);
    return std::nullopt;
}

void WorldCopies::Make() {
    if (work_.valid() && work_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    work_ =
        std::async(std::launch::async, [file = file_] { Guarded("the copy of the world", [&] { CopyWorld(file); }); });
}

}  // namespace server
