#pragma once
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Value.h"

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// The database refused a statement; the message is its own.
class DatabaseError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The file itself is damaged.
class DamagedDatabase : public DatabaseError {
public:
    using DatabaseError::DatabaseError;
};

// A row that a query found: its values by the names of their columns.
class DatabaseRow {
public:
    const Value& operator[](std::string_view column) const;  // nothing when it is empty or there is no such column
    const std::vector<std::pair<std::string, Value>>& Columns() const { return columns_; }

private:
    friend class Database;
    std::vector<std::pair<std::string, Value>> columns_;
};

// One SQLite file. Values always go beside the statement, in place of its question marks:
//
//     database.Run("DELETE FROM Mail WHERE Sender = ? AND Time < ?", {name, time});
class Database {
public:
    explicit Database(const std::string& path);  // makes the file when it is missing
    ~Database();
    Database(const Database&) = delete;

    // For files that must never keep the game from going on. `prepare` makes the tables. A damaged file is set aside as
    // "PATH.damaged"; what can still be read of it is carried over into a new one. While the disk refuses, the same
    // goes on in memory, and nothing of it is kept.
    static std::unique_ptr<Database> OpenInAnyCase(const std::string& path,
                                                   const std::function<void(Database&)>& prepare);
    bool IsInMemory() const { return isInMemory_; }

    void Run(std::string_view statement, const Values& values = {});
    std::vector<DatabaseRow> Select(std::string_view query, const Values& values = {});
    // The same row by row. Those before a damaged place are seen before it throws.
    void ForEach(std::string_view query, const Values& values, const std::function<void(const DatabaseRow&)>& see);
    int64_t LastRowId() const;  // of the row that was inserted last
    int ChangedRows() const;    // by the last statement

    // Keeps all changes that the steps make, or none if they throw.
    void Together(const std::function<void()>& steps);

private:
    sqlite3_stmt* Take(std::string_view statement);
    void GiveBack(std::string_view text, sqlite3_stmt* statement);

    sqlite3* connection_ = nullptr;
    bool isInMemory_;
    std::map<std::string, sqlite3_stmt*, std::less<>> idle_;  // prepared, by their texts, until they are needed again
};

}  // namespace engine
