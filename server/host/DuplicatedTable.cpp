#include "server/host/DuplicatedTable.h"

namespace server {

// Runs an SQL statement. Names in braces, such as {table}, are replaced by the texts that the layout gives for them.
std::vector<DatabaseRow> DuplicatedTable::Run(std::string_view statement) {
    const auto& [name, definition, columns, isSound, label] = layout_;
    return file_.Select(fmt::format(fmt::runtime(statement), fmt::arg("table", name),
                                    fmt::arg("duplicates", name + "Duplicates"), fmt::arg("definition", definition),
                                    fmt::arg("columns", columns), fmt::arg("isSound", "(" + isSound + ")"),
                                    fmt::arg("label", label + " AS label")));
}

void DuplicatedTable::Create() {
    Run("CREATE TABLE IF NOT EXISTS {table}({definition})");
    // The column `row` holds the id of the original row. Without such a column, SQLite's VACUUM would give the
    // duplicates new ids, and they would belong to other rows.
    Run("CREATE TABLE IF NOT EXISTS {duplicates}(row INTEGER PRIMARY KEY, {columns})");
    Run("CREATE TRIGGER IF NOT EXISTS {table}Inserted AFTER INSERT ON {table} BEGIN "
        "INSERT OR REPLACE INTO {duplicates}(rowid, {columns}) "
        "SELECT rowid, {columns} FROM {table} WHERE rowid = NEW.rowid; END");
    Run("CREATE TRIGGER IF NOT EXISTS {table}Deleted AFTER DELETE ON {table} BEGIN "
        "DELETE FROM {duplicates} WHERE rowid = OLD.rowid; END");
}

void DuplicatedTable::Check() {
    // Deletes duplicates whose row no longer exists. If another program replaces a row, SQLite doesn't run the trigger
    // that deletes the old row's duplicate.
    Run("DELETE FROM {duplicates} WHERE rowid NOT IN (SELECT rowid FROM {table})");
    // IGNORE skips a row that can't be restored, because another row already has one of its unique values. For example,
    // an operator may have given the player a new account.
    for (const DatabaseRow& row :
         Run("UPDATE OR IGNORE {table} SET ({columns}) = "
             "(SELECT {columns} FROM {duplicates} AS duplicate WHERE duplicate.rowid = {table}.rowid) "
             "WHERE {isSound} IS NOT TRUE AND "
             "EXISTS (SELECT 1 FROM {duplicates} AS duplicate WHERE duplicate.rowid = {table}.rowid AND {isSound}) "
             "RETURNING {label}"))
        LogError("{} is restored from its duplicate", row["label"].ToText());
    for (const DatabaseRow& row : Run("SELECT {label} FROM {table} WHERE {isSound} IS NOT TRUE"))
        LogError("{} is damaged or belongs to another version, and is left out", row["label"].ToText());
    Run("INSERT OR IGNORE INTO {duplicates}(rowid, {columns}) SELECT rowid, {columns} FROM {table}");
    for (const DatabaseRow& row :
         Run("INSERT OR REPLACE INTO {duplicates}(rowid, {columns}) SELECT rowid, {columns} FROM {table} "
             "WHERE {isSound} EXCEPT SELECT rowid, {columns} FROM {duplicates} RETURNING {label}"))
        LogWarning("{} has been changed by another program", row["label"].ToText());
}

std::vector<DatabaseRow> DuplicatedTable::Find(std::string_view condition, const Values& values) {
    return file_.Select(
        fmt::format("SELECT rowid, * FROM {} WHERE {} AND {}", layout_.name, layout_.isSound, condition), values);
}

}  // namespace server
