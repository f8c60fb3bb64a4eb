#pragma once
#include "tables/TableUtil.h"

struct TableColumn {
    const char* name;
    const char* type;        // type of the cells, written as in columns.txt: "int[]"
    const char* references;  // the tables whose keys its cells contain, as in columns.txt: "ItemNew, -"
    uint16_t offset;         // offset of the field in the record
    void (*read)(std::string_view cell, void* field);
};

struct TableInfo {
    const char* name;
    std::span<const TableColumn> columns;
    engine::Ref<void> (*make)();  // creates an empty record
};

// Returns descriptions of all tables except ServerConfig.
std::span<const TableInfo* const> AllTables();
// Returns descriptions of the values that ServerConfig holds.
std::span<const TableColumn> ConfigKeys();

// Reads the rows of a table's text. Each line is a row, with a tab between two cells.
class TableRows {
public:
    TableRows(const TableInfo& table, std::string_view text) : table_(table), rest_(text) {}

    // Fills the record from the next good row. Returns false after the last row. Bad rows are logged and left out.
    bool Next(void* record);
    // Logs what is wrong with the row that was read last.
    void Complain(size_t column, std::string_view fault) const;

private:
    bool TakeLine();
    bool ReadCells(void* record) const;

    const TableInfo& table_;
    std::string_view rest_;
    std::string_view line_;
    int lineNumber_ = 0;
};

inline void ReadCell(std::string_view cell, int32_t& value) { value = TableUtil::LoadInt(cell); }
inline void ReadCell(std::string_view cell, int64_t& value) { value = TableUtil::LoadLong(cell); }
inline void ReadCell(std::string_view cell, float& value) { value = TableUtil::LoadFloat(cell); }
inline void ReadCell(std::string_view cell, bool& value) { value = TableUtil::LoadInt(cell) != 0; }
inline void ReadCell(std::string_view cell, std::string& value) { value = cell; }
inline void ReadCell(std::string_view cell, std::vector<int32_t>& value) { value = TableUtil::LoadInts(cell); }
inline void ReadCell(std::string_view cell, std::vector<int64_t>& value) { value = TableUtil::LoadLongs(cell); }
inline void ReadCell(std::string_view cell, std::vector<float>& value) { value = TableUtil::LoadFloats(cell); }
inline void ReadCell(std::string_view cell, std::vector<std::string>& value) { value = TableUtil::LoadStrings(cell); }
inline void ReadCell(std::string_view cell, std::vector<std::vector<int32_t>>& value) {
    value = TableUtil::LoadIntsArray(cell);
}
inline void ReadCell(std::string_view cell, std::vector<std::vector<float>>& value) {
    value = TableUtil::LoadFloatsArray(cell);
}

template <class Record>
engine::Ref<void> MakeRecord() {
    return engine::MakeRef<Record>();
}

// Reads a cell into a field of this type.
template <class T>
void ReadField(std::string_view cell, void* field) {
    ReadCell(cell, *static_cast<T*>(field));
}
