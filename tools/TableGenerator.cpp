// Writes the classes of the game's tables from src/tables/columns.txt: for each table the header
// gds/NAME.h, and sources with the columns of all.
//
//     table_generator columns.txt OUTPUT_FOLDER
#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <vector>

namespace {

struct Column {
    std::string type, name, comment;
    std::vector<std::string> references;
    int line;
};

struct Table {
    std::string name, comment;
    std::vector<Column> columns;
};

// This table holds single values, with a row for each in place of a column.
constexpr const char* kConfigTable = "ServerConfig";
constexpr int kSources = 4;

const std::map<std::string, std::string> kTypes{
    {"int", "int32_t"},
    {"long", "int64_t"},
    {"float", "float"},
    {"bool", "bool"},
    {"text", "std::string"},
    {"int[]", "std::vector<int32_t>"},
    {"long[]", "std::vector<int64_t>"},
    {"float[]", "std::vector<float>"},
    {"text[]", "std::vector<std::string>"},
    {"int[][]", "std::vector<std::vector<int32_t>>"},
    {"float[][]", "std::vector<std::vector<float>>"},
};
const std::set<std::string> kContent{"words", "picture", "sound", "model", "figure", "film", "effect", "window", "-"};

[[noreturn]] void Fail(int line, const std::string& fault) {
    throw std::runtime_error(fmt::format("columns.txt:{}: {}", line, fault));
}

Column ReadColumn(const std::string& line, int number) {
    Column column;
    column.line = number;
    const size_t comment = line.find('#');
    if (comment != std::string::npos) column.comment = line.substr(comment + 1);
    std::istringstream words(line.substr(0, comment));
    words >> column.type >> column.name;
    if (!kTypes.count(column.type)) Fail(number, "unknown type " + column.type);
    if (column.name.empty()) Fail(number, "a column without a name");
    std::string word;
    if (words >> word && word != "->") Fail(number, "\"->\" expected before " + word);
    while (words >> word) {
        if (word.back() == ',') word.pop_back();
        column.references.push_back(word);
    }
    return column;
}

std::vector<Table> ReadTables(std::istream& file) {
    std::vector<Table> tables;
    std::string line, comment;
    for (int number = 1; std::getline(file, line); ++number) {
        if (line.empty()) {
            comment.clear();
        } else if (line[0] == '#') {
            comment += "//" + line.substr(1) + "\n";
        } else if (line[0] == ' ') {
            if (tables.empty()) Fail(number, "a column without a table");
            tables.back().columns.push_back(ReadColumn(line, number));
        } else {
            tables.push_back({line, comment, {}});
        }
    }
    return tables;
}

void CheckReferences(const std::vector<Table>& tables) {
    std::set<std::string> known = kContent;
    for (const Table& table : tables) known.insert(table.name);
    for (const Table& table : tables)
        for (const Column& column : table.columns)
            for (const std::string& reference : column.references) {
                std::istringstream choices(reference.substr(0, reference.find(':')));
                for (std::string name; std::getline(choices, name, '|');)
                    if (!known.count(name)) Fail(column.line, "there is no table " + name);
            }
}

// Returns the type that the column's getter returns: numbers by value, everything else by reference.
std::string ResultType(const Column& column) {
    const std::string& type = kTypes.at(column.type);
    return type.rfind("std::", 0) == 0 ? "const " + type + "&" : type;
}

std::string CommentBehind(const Column& column) {
    return column.comment.empty() ? "\n" : "  //" + column.comment + "\n";
}

std::string RecordHeader(const Table& table) {
    std::string getters, fields;
    for (const Column& column : table.columns) {
        const bool isNumber = ResultType(column) == kTypes.at(column.type);
        getters += fmt::format("    {0} Get{1}() const {{ return {1}; }}{2}", ResultType(column), column.name,
                               CommentBehind(column));
        fields += fmt::format("    {} {}{};\n", kTypes.at(column.type), column.name, isNumber ? " = 0" : "");
    }
    return fmt::format(
        "// Made from src/tables/columns.txt. Change that one.\n#pragma once\n#include \"tables/TableManager.h\"\n\n"
        "namespace Ovren::GDS {{\n\n{1}class {0} {{\npublic:\n{2}    static const TableInfo kTable;\n\n"
        "private:\n{3}    static const TableColumn kColumns[];\n}};\n\n}}  // namespace Ovren::GDS\n\n"
        "using {0}Manager = TableManager<Ovren::GDS::{0}, &Ovren::GDS::{0}::Get{4}>;\n"
        "extern template class TableManager<Ovren::GDS::{0}, &Ovren::GDS::{0}::Get{4}>;\n",
        table.name, table.comment, getters, fields, table.columns.front().name);
}

std::string ConfigHeader(const Table& table) {
    std::string getters;
    for (const Column& column : table.columns) {
        const std::string type = column.type == "text" ? "std::string" : ResultType(column);
        getters += fmt::format("    {0} Get{1}();{2}", type, column.name, CommentBehind(column));
    }
    return fmt::format(
        "// Made from src/tables/columns.txt. Change that one.\n#pragma once\n#include \"tables/ConfigTable.h\"\n\n"
        "{}class {}Manager : public ConfigTable {{\npublic:\n    static {}Manager* Instance();\n\n{}}};\n",
        table.comment, table.name, table.name, getters);
}

std::string RecordSource(const Table& table) {
    std::string columns;
    for (const Column& column : table.columns)
        columns += fmt::format("    {{\"{0}\", \"{2}\", \"{3}\", offsetof({1}, {0}), ReadField<decltype({0})>}},\n",
                               column.name, table.name, column.type, fmt::join(column.references, ", "));
    return fmt::format(
        "namespace Ovren::GDS {{\nconstinit const TableColumn {0}::kColumns[] = {{\n{1}}};\n"
        "constinit const TableInfo {0}::kTable{{\"{0}\", kColumns, MakeRecord<{0}>}};\n}}\n"
        "template class TableManager<Ovren::GDS::{0}, &Ovren::GDS::{0}::Get{2}>;\n\n",
        table.name, columns, table.columns.front().name);
}

std::string ListOfAll(const std::vector<Table>& tables) {
    std::string includes, list, keys;
    for (const Table& table : tables) {
        if (table.name == kConfigTable) {
            for (const Column& key : table.columns)
                keys += fmt::format("        {{\"{}\", \"{}\", \"{}\", 0, nullptr}},\n", key.name, key.type,
                                    fmt::join(key.references, ", "));
            continue;
        }
        includes += fmt::format("#include \"gds/{}.h\"\n", table.name);
        list += fmt::format("        &Ovren::GDS::{}::kTable,\n", table.name);
    }
    return fmt::format(
        "{}\nstd::span<const TableInfo* const> AllTables() {{\n    static constexpr const TableInfo* tables[] = {{\n{}"
        "    }};\n    return tables;\n}}\n\n"
        "std::span<const TableColumn> ConfigKeys() {{\n    static constexpr TableColumn keys[] = {{\n{}"
        "    }};\n    return keys;\n}}\n",
        includes, list, keys);
}

std::string ConfigSource(const Table& table) {
    std::string text =
        fmt::format("{0}Manager* {0}Manager::Instance() {{\n    static {0}Manager manager;\n    return &manager;\n}}\n",
                    table.name);
    for (const Column& column : table.columns) {
        const std::string type = column.type == "text" ? "std::string" : ResultType(column);
        text +=
            fmt::format("{0} {1}Manager::Get{2}() {{ return Get<{0}>(\"{2}\"); }}\n", type, table.name, column.name);
    }
    return text;
}

// Writes the file only if its text has changed, so that nothing is compiled again without need.
void Write(const std::filesystem::path& path, const std::string& text) {
    std::ostringstream old;
    old << std::ifstream(path).rdbuf();
    if (old.str() != text) std::ofstream(path) << text;
}

void WriteAll(const std::vector<Table>& tables, const std::filesystem::path& folder) {
    std::string includes[kSources], sources[kSources];
    for (size_t index = 0; index < tables.size(); ++index) {
        const Table& table = tables[index];
        const bool isConfig = table.name == kConfigTable;
        Write(folder / (table.name + ".h"), isConfig ? ConfigHeader(table) : RecordHeader(table));
        includes[index % kSources] += fmt::format("#include \"gds/{}.h\"\n", table.name);
        sources[index % kSources] += isConfig ? ConfigSource(table) : RecordSource(table);
    }
    for (int index = 0; index < kSources; ++index)
        Write(folder / fmt::format("tables{}.cpp", index + 1), includes[index] + "\n" + sources[index]);
    Write(folder / "all.cpp", ListOfAll(tables));
}

}  // namespace

int main(int, char* arguments[]) {
    try {
        std::ifstream file(arguments[1]);
        const std::vector<Table> tables = ReadTables(file);
        CheckReferences(tables);
        std::filesystem::create_directories(arguments[2]);
        WriteAll(tables, arguments[2]);
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
