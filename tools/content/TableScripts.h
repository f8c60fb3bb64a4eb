#pragma once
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

// Returns the table's text as the game reads it from its package.
std::string TextOf(const DescribedTable& table);

// Runs the scripts in assets/tables and returns all tables of the game. ServerConfig has a column for each of its
// values and a single row. docs/messages-and-tables.md describes the scripts.
//
// Throws std::runtime_error if a script is wrong; the text begins with the file and line.
std::vector<DescribedTable> RunTableScripts(const std::string& folder);
