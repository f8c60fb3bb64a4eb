/*
 * Cuts a table's text into lines and each line into cells, and writes the cells into a record
 * through the offsets and read functions of the column descriptions. Next takes lines until one
 * fills the record; ReadCells and Complain work on the line that TakeLine took last. The lines are
 * views into the caller's text, which must outlive the reader.
 */
#include "tables/TableRows.h"

#include <unicode/utf8.h>

// Returns whether the character is removed from the ends of a line, such as a blank or tab.
static bool IsSpace(UChar32 character) {
    if (character < 0x80) return character == ' ' || (character >= '\t' && character <= '\r');
    if (character >= 0x2000 && character <= 0x200B) return true;
    static constexpr UChar32 others[] = {0x85, 0xA0, 0x1680, 0x2028, 0x2029, 0x202F, 0x205F, 0x3000, 0xFEFF};
    return std::ranges::find(others, character) != std::end(others);
}

static std::string_view Trim(std::string_view line) {
    int32_t start = 0, end = static_cast<int32_t>(line.size());
    UChar32 character;
    for (int32_t next = start; next < end; start = next) {
        // A malformed byte comes out negative, so it is no space and ends the trimming.
        U8_NEXT(line.data(), next, end, character);
        if (!IsSpace(character)) break;
    }
    for (int32_t previous = end; previous > start; end = previous) {
        U8_PREV(line.data(), start, previous, character);
        if (!IsSpace(character)) break;
    }
    return line.substr(start, end - start);
}

bool TableRows::TakeLine() {
    if (rest_.empty()) return false;
    const size_t end = rest_.find('\n');
    line_ = Trim(rest_.substr(0, end));
    rest_ = end == std::string_view::npos ? "" : rest_.substr(end + 1);
    ++lineNumber_;
    return true;
}

// A bad row may have set some fields before it failed. The next good row overwrites them, as it
// sets every column.
bool TableRows::Next(void* record) {
    while (TakeLine())
        if (!line_.empty() && ReadCells(record)) return true;
    return false;
}

bool TableRows::ReadCells(void* record) const {
    size_t start = 0;
    for (const TableColumn& column : table_.columns) {
        const size_t index = &column - table_.columns.data();
        // After the last cell, start is one past the line's size: for "5" it is 2. Surplus cells
        // are ignored.
        if (start > line_.size()) {
            Complain(index, "the row ends before it");
            return false;
        }
        const size_t end = std::min(line_.find('\t', start), line_.size());
        try {
            column.read(line_.substr(start, end - start), static_cast<char*>(record) + column.offset);
        } catch (const BadCell& fault) {
            Complain(index, fault.what());
            return false;
        }
        start = end + 1;
    }
    return true;
}

void TableRows::Complain(size_t column, std::string_view fault) const {
    LogError("table {}, line {}, column {}: {}; the row is left out", table_.name, lineNumber_,
             table_.columns[column].name, fault);
}
