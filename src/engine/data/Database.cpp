#include "engine/data/Database.h"

#include <sqlite3.h>

#include <memory>

namespace engine {

namespace {

constexpr int kPatience = 2000;  // milliseconds to wait while another process writes

[[noreturn]] void Fail(sqlite3* connection, std::string_view statement) {
    throw DatabaseError(fmt::format("{} in: {}", sqlite3_errmsg(connection), statement));
}

struct Finalizer {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, Finalizer>;

int Bind(sqlite3_stmt* statement, int place, const Value& value) {
    if (value.IsNothing()) return sqlite3_bind_null(statement, place);
    if (value.Is<std::string>()) {
        const auto text = value.As<std::string>();
        return sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
    if (value.Is<float>() || value.Is<double>()) return sqlite3_bind_double(statement, place, value.As<double>());
    return sqlite3_bind_int64(statement, place, value.As<int64_t>());
}

Statement Prepare(sqlite3* connection, std::string_view text, const Values& values) {
    sqlite3_stmt* prepared = nullptr;
    if (sqlite3_prepare_v2(connection, text.data(), static_cast<int>(text.size()), &prepared, nullptr) != SQLITE_OK)
        Fail(connection, text);
    Statement statement(prepared);
    if (sqlite3_bind_parameter_count(prepared) != static_cast<int>(values.size()))
        throw DatabaseError(fmt::format("{} values do not fit: {}", values.size(), text));
    for (size_t i = 0; i < values.size(); ++i)
        if (Bind(prepared, static_cast<int>(i) + 1, values[i]) != SQLITE_OK) Fail(connection, text);
    return statement;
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

Database::Database(const std::string& path) {
    if (sqlite3_open_v2(path.c_str(), &connection_, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr) != SQLITE_OK) {
        const std::string reason = connection_ ? sqlite3_errmsg(connection_) : "out of memory";
        sqlite3_close(connection_);
        throw DatabaseError(path + ": " + reason);
    }
    sqlite3_busy_timeout(connection_, kPatience);
}

Database::~Database() { sqlite3_close(connection_); }

void Database::Run(std::string_view statement, const Values& values) { Select(statement, values); }

std::vector<DatabaseRow> Database::Select(std::string_view query, const Values& values) {
    const Statement statement = Prepare(connection_, query, values);
    std::vector<DatabaseRow> rows;
    int result;
    while ((result = sqlite3_step(statement.get())) == SQLITE_ROW) {
        auto& columns = rows.emplace_back().columns_;
        for (int i = 0; i < sqlite3_column_count(statement.get()); ++i)
            columns.emplace_back(sqlite3_column_name(statement.get(), i), ReadColumn(statement.get(), i));
    }
    if (result != SQLITE_DONE) Fail(connection_, query);
    return rows;
}

int64_t Database::LastRowId() const { return sqlite3_last_insert_rowid(connection_); }
int Database::ChangedRows() const { return sqlite3_changes(connection_); }

void Database::Together(const std::function<void()>& steps) {
    Run("BEGIN IMMEDIATE");
    try {
        steps();
        Run("COMMIT");
    } catch (...) {
        // Some errors have already rolled everything back.
        if (!sqlite3_get_autocommit(connection_)) Run("ROLLBACK");
        throw;
    }
}

}  // namespace engine
