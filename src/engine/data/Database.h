#pragma once
#include <stdexcept>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// Thrown when the database refuses a statement. The message comes from the database.
class DatabaseError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Thrown when the database's file is damaged.
class DamagedDatabase : public DatabaseError {
public:
    using DatabaseError::DatabaseError;
};

// A row that a query found: its values by the names of their columns.
class DatabaseRow {
public:
    // Returns the value in this column; an empty value if the cell is empty or there is no such column.
    const Value& operator[](std::string_view column) const;
    const std::vector<std::pair<std::string, Value>>& Columns() const { return columns_; }

private:
    friend class Database;
    std::vector<std::pair<std::string, Value>> columns_;
};

// An SQLite file. Values are always passed beside the statement, where they replace its question marks:
//
//     database.Run("DELETE FROM Mail WHERE Sender = ? AND Time < ?", {name, time});
class Database {
public:
    explicit Database(const std::string& path);  // creates the file if it is missing
    ~Database();
    Database(const Database&) = delete;

    // Opens a database without which the game must still run. `prepare` creates the tables. A damaged file is renamed
    // to "PATH.damaged", and its readable rows are copied to a new one. If the disk can't be written, the database is
    // kept in memory, and its changes are lost when the game ends.
    static std::unique_ptr<Database> OpenInAnyCase(const std::string& path,
                                                   const std::function<void(Database&)>& prepare);
    bool IsInMemory() const { return isInMemory_; }

    void Run(std::string_view statement, const Values& values = {});
    std::vector<DatabaseRow> Select(std::string_view query, const Values& values = {});
    // Calls `see` for each row. If the file is damaged, the rows before the damage are passed on before the exception.
    void ForEach(std::string_view query, const Values& values, const std::function<void(const DatabaseRow&)>& see);
    int64_t LastRowId() const;  // id of the row that was inserted last

    // Inserts the rows that a query finds in another database into a table, up to the first damaged row. Leaves out
    // rows whose key is already there. Returns whether no row was damaged.
    bool TakeRows(Database& from, std::string_view query, const std::string& table);

    // Runs `steps` as one transaction: if it throws, none of its changes are kept.
    void InTransaction(const std::function<void()>& steps);

private:
    sqlite3_stmt* Take(std::string_view statement);
    void GiveBack(std::string_view text, sqlite3_stmt* statement);

    sqlite3* connection_ = nullptr;
    bool isInMemory_;
    std::map<std::string, sqlite3_stmt*, std::less<>> idle_;  // prepared statements that aren't in use, by their text
};

}  // namespace engine
