#pragma once
#include <string>
#include <vector>

#include "tables/TableRows.h"

// A row with the line of the scripts that describes it.
struct DescribedRow {
    std::string place;               // "heroes.lua:42"
    std::vector<std::string> cells;  // one text for each column, in the form that the game reads
};

struct DescribedTable {
    std::string name;
    std::span<const TableColumn> columns;
    std::vector<DescribedRow> rows;
};

// As the game reads it from its package.
std::string TextOf(const DescribedTable& table);

// All tables of the game, from the scripts in assets/tables. ServerConfig has a column for each of its values and
// a single row. How the scripts are written stands in docs/messages-and-tables.md.
//
// Throws std::runtime_error with file and line where a script is wrong.
std::vector<DescribedTable> RunTableScripts(const std::string& folder);
