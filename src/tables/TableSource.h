#pragma once

// A function that returns the text of the table with this name ("BuildingLevel"), or nothing if there is none.
using TableSource = std::function<std::optional<std::string>(const std::string& name)>;

std::optional<std::string> ReadOwnTable(const std::string& name);  // reads from the game's own files

// Sets the source of all tables that are read from now on. The default is the game's own files.
void SetTableSource(TableSource source);
// Makes all tables load again from the game's own files. For tests, some of which use their own rows.
void ForgetTables();
inline int tableEdition = 1;  // increased to make all tables load again

// Returns the text of a table from the current source. Throws std::runtime_error for an unknown table.
std::string ReadTableText(const std::string& name);
