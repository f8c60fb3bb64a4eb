#pragma once
#include <functional>
#include <optional>
#include <string>

// Gives the text of a table by its name ("BuildingLevel"), or nothing if there is none.
using TableSource = std::function<std::optional<std::string>(const std::string& name)>;

std::optional<std::string> ReadOwnTable(const std::string& name);  // of the game's own files

// Tables that are read from now on come from there. At first they come from the game's own files.
void SetTableSource(TableSource source);
// All are read anew, from the game's own files. For tests, some of which bring rows of their own.
void ForgetTables();
inline int tableEdition = 1;  // how often they have been begun

// Throws std::runtime_error for an unknown table.
std::string ReadTableText(const std::string& name);
