#include "engine/data/Database.h"

#include <sqlite3.h>

#include "engine/device/Files.h"

namespace engine {

namespace {

constexpr int kPatience = 2000;  // milliseconds to wait while another process writes to the database
constexpr size_t kMaxIdle = 100;
constexpr const char* kMemory = ":memory:";

// Throws the connection's last error. `where` is the statement or the file.
[[noreturn]] void Fail(sqlite3* connection, std::string_view where) {
    const std::string reason = fmt::format("{} in: {}", sqlite3_errmsg(connection), where);
    const int code = sqlite3_extended_errcode(connection);
    const bool isUnreadable = code == SQLITE_IOERR_READ || code == SQLITE_IOERR_CORRUPTFS;  // a bad sector
    if (isUnreadable || (code & 0xFF) == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DamagedDatabase(reason);
    throw DatabaseError(reason);
}

int Bind(sqlite3_stmt* statement, int place, const Value& value) {
    if (value.IsNothing()) return sqlite3_bind_null(statement, place);
    if (value.Is<std::string>()) {
        const auto text = value.As<std::string>();
        return sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
    if (value.Is<float>() || value.Is<double>()) return sqlite3_bind_double(statement, place, value.As<double>());
    return sqlite3_bind_int64(statement, place, value.As<int64_t>());
}

void BindAll(sqlite3* connection, sqlite3_stmt* statement, std::string_view text, const Values& values) {
    if (sqlite3_bind_parameter_count(statement) != static_cast<int>(values.size()))
        throw DatabaseError(fmt::format("{} values do not fit: {}", values.size(), text));
    for (size_t i = 0; i < values.size(); ++i)
        if (Bind(statement, static_cast<int>(i) + 1, values[i]) != SQLITE_OK) Fail(connection, text);
}

Value ReadColumn(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
        case SQLITE_NULL: return {};
        case SQLITE_INTEGER: return static_cast<int64_t>(sqlite3_column_int64(statement, column));
        case SQLITE_FLOAT: return sqlite3_column_double(statement, column);
        default: {
            const void* text = sqlite3_column_blob(statement, column);
            const auto length = static_cast<size_t>(sqlite3_column_bytes(statement, column));
            return std::string(static_cast<const char*>(text), text ? length : 0);
        }
    }
}

}  // namespace

const Value& DatabaseRow::operator[](std::string_view column) const {
    static const Value nothing;
    for (const auto& [name, value] : columns_)
        if (name == column) return value;
    return nothing;
}

Database::Database(const std::string& path) : isInMemory_(path == kMemory) {
    if (sqlite3_open_v2(path.c_str(), &connection_, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr) != SQLITE_OK) {
        const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> failed(connection_, &sqlite3_close);
        Fail(connection_, path);
    }
    sqlite3_busy_timeout(connection_, kPatience);
}

Database::~Database() {
    for (const auto& [text, statement] : idle_) sqlite3_finalize(statement);
    sqlite3_close(connection_);
}

sqlite3_stmt* Database::Take(std::string_view text) {
    if (const auto known = idle_.find(text); known != idle_.end()) return idle_.extract(known).mapped();
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(connection_, text.data(), static_cast<int>(text.size()), &statement, nullptr) != SQLITE_OK)
        Fail(connection_, text);
    return statement;
}

void Database::GiveBack(std::string_view text, sqlite3_stmt* statement) {
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
    if (idle_.size() >= kMaxIdle || !idle_.emplace(text, statement).second) sqlite3_finalize(statement);
}

void Database::Run(std::string_view statement, const Values& values) { Select(statement, values); }

std::vector<DatabaseRow> Database::Select(std::string_view query, const Values& values) {
    std::vector<DatabaseRow> rows;
    ForEach(query, values, [&](const DatabaseRow& row) { rows.push_back(row); });
    return rows;
}

void Database::ForEach(std::string_view query, const Values& values,
                       const std::function<void(const DatabaseRow&)>& see) {
    const auto giveBack = [&](sqlite3_stmt* done) { GiveBack(query, done); };
    const std::unique_ptr<sqlite3_stmt, decltype(giveBack)> statement(Take(query), giveBack);
    BindAll(connection_, statement.get(), query, values);
    int result;
    while ((result = sqlite3_step(statement.get())) == SQLITE_ROW) {
        DatabaseRow row;
        for (int i = 0; i < sqlite3_column_count(statement.get()); ++i)
            row.columns_.emplace_back(sqlite3_column_name(statement.get(), i), ReadColumn(statement.get(), i));
        see(row);
    }
    if (result != SQLITE_DONE) Fail(connection_, query);
}

int64_t Database::LastRowId() const { return sqlite3_last_insert_rowid(connection_); }

void Database::InTransaction(const std::function<void()>& steps) {
    Run("BEGIN IMMEDIATE");
    try {
        steps();
        Run("COMMIT");
    } catch (...) {
        // Rolls back, unless the database has already done so by itself, as after some errors.
        if (!sqlite3_get_autocommit(connection_)) Run("ROLLBACK");
        throw;
    }
}

bool Database::TakeRows(Database& from, std::string_view query, const std::string& table) {
    const auto insert = [&](const DatabaseRow& row) {
        std::vector<std::string> names, holes;
        Values values;
        for (const auto& [name, value] : row.Columns()) {
            names.push_back(name);
            holes.push_back("?");
            values.push_back(value);
        }
        Run(fmt::format("INSERT OR IGNORE INTO {} ({}) VALUES ({})", table, fmt::join(names, ", "),
                        fmt::join(holes, ", ")),
            values);
    };
    try {
        from.ForEach(query, {}, insert);
        return true;
    } catch (const DamagedDatabase&) {
        return false;
    }
}

// ---- Databases without which the game must still run ----

namespace {

std::unique_ptr<Database> OpenChecked(const std::string& path, const std::function<void(Database&)>& prepare) {
    auto database = std::make_unique<Database>(path);
    const std::string state = database->Select("PRAGMA quick_check(1)").at(0)["quick_check"].ToText();
    if (state != "ok") throw DamagedDatabase(state);
    // With these two settings, writing doesn't wait for the disk, and yet no write is lost if the game crashes.
    database->Run("PRAGMA journal_mode = WAL");
    database->Run("PRAGMA synchronous = NORMAL");
    prepare(*database);
    return database;
}

// Copies all readable rows of the damaged database at `path`. Each table is read from both ends, because reading stops
// at a damaged place.
void CarryOver(const std::string& path, Database& to) {
    const auto tables = to.Select("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'");
    try {
        Database from(path);
        // Without this, SQLite would create a -shm file, for which a full disk has no room.
        from.Run("PRAGMA locking_mode = EXCLUSIVE");
        to.InTransaction([&] {
            for (const DatabaseRow& table : tables)
                for (const char* order : {"ASC", "DESC"}) {
                    const std::string name = table["name"].ToText();
                    if (!to.TakeRows(from, fmt::format("SELECT * FROM {} ORDER BY 1 {}", name, order), name))
                        LogWarning("a part of {} is lost", name);
                }
        });
    } catch (const DatabaseError& reason) {
        LogWarning("{} cannot be read: {}", path, reason.what());
    }
}

std::string SetAside(const std::string& path) {
    const std::string aside = path + ".damaged";
    for (const char* ending : {"", "-wal", "-shm"}) {
        Files::Delete(aside + ending);
        if (Files::Exists(path + ending)) Files::Move(path + ending, aside + ending);
    }
    return aside;
}

std::unique_ptr<Database> OpenOrMend(const std::string& path, const std::function<void(Database&)>& prepare) {
    try {
        return OpenChecked(path, prepare);
    } catch (const DamagedDatabase& damage) {
        LogWarning("{} is damaged and begins anew: {}", path, damage.what());
    }
    const std::string damaged = SetAside(path);
    auto mended = OpenChecked(path, prepare);
    CarryOver(damaged, *mended);
    return mended;
}

}  // namespace

std::unique_ptr<Database> Database::OpenInAnyCase(const std::string& path,
                                                  const std::function<void(Database&)>& prepare) {
    try {
        return OpenOrMend(path, prepare);
    } catch (const std::runtime_error& refusal) {
        // If the file can't be used, for example because the disk is full, the database is kept in memory.
        LogWarning("{}: {}; nothing of it is kept for now", path, refusal.what());
    }
    auto standIn = OpenChecked(kMemory, prepare);
    CarryOver(path, *standIn);
    return standIn;
}

}  // namespace engine
