/*
 * Runs the Lua scripts of a folder and collects the table rows they describe as text cells, which
 * can then be written out as tab-separated lines. Each table becomes a global Lua function; a call
 * to it checks the values against the table's columns and appends one row. The scripts share one
 * Lua state, so a script can use the result of another, and each is run through the same
 * `require`. A row also remembers the script line it came from, which inside a loop over records
 * is the line of the current record. Anything that doesn't fit a column is refused with an
 * exception that says where it belongs.
 */
#include "TableScripts.h"

#include <charconv>
#include <filesystem>

#include "engine/data/Lua.h"
#include "engine/data/LuaLibrary.h"
#include "engine/device/Files.h"

namespace {

[[noreturn]] void Refuse(const std::string& fault) { throw std::runtime_error(fault); }

// ---- Values as cells ----

std::string Integer(lua_State* lua, int index, bool isLong) {
    int isWhole = 0;
    const lua_Integer number = lua_tointegerx(lua, index, &isWhole);
    // lua_tointegerx also accepts a string such as "5", so the type is checked as well. 3.0 passes
    // as 3, but 3.5 is refused.
    if (lua_type(lua, index) != LUA_TNUMBER || !isWhole) Refuse("a whole number is expected");
    // The cast wraps a number outside 32 bits, so it no longer equals the original: 2147483648 is
    // refused for an int, but is fine for a long.
    if (!isLong && number != static_cast<int32_t>(number)) Refuse(fmt::format("{} is too large", number));
    return std::to_string(number);
}

// A value of the wrong type falls through the tests to the refusal for text, which names the
// expected type.
std::string Element(lua_State* lua, int index, std::string_view type) {
    if (type == "int" || type == "long") return Integer(lua, index, type == "long");
    // Narrowed to float first, so that 0.1 is written as "0.1" with only the digits a float needs.
    if (type == "float" && lua_type(lua, index) == LUA_TNUMBER)
        return fmt::format("{}", static_cast<float>(lua_tonumber(lua, index)));
    if (type == "bool" && lua_isboolean(lua, index)) return lua_toboolean(lua, index) ? "1" : "0";
    if (type != "text" || lua_type(lua, index) != LUA_TSTRING) Refuse(fmt::format("a {} is expected", type));
    std::string text = TextAt(lua, index);
    if (text.empty()) Refuse("a text is never empty; \"na\" stands for none");
    // Tabs part the cells and line breaks part the rows in TextOf, so either one within a text
    // would shift the columns.
    if (text.find_first_of("\t\r\n") != std::string::npos) Refuse("a text is one line without tabs");
    return text;
}

constexpr std::string_view kList = "[]";

// Returns a Lua value as the text of a cell. A list of lists has "@" between the inner elements, and "," between the
// lists.
std::string Cell(lua_State* lua, int index, std::string_view type, char separator = ',') {
    // Each call strips one "[]" from the type and handles the elements by recursion. For
    // "int[][]", {{1, 2}, {3}} gives "1@2" and "3" from the inner calls, which the outer one joins
    // to "1@2,3".
    if (!type.ends_with(kList)) return Element(lua, index, type);
    const std::string_view elements = type.substr(0, type.size() - kList.size());
    if (!lua_istable(lua, index)) Refuse("a list is expected");
    const bool isNested = elements.ends_with(kList);
    std::string cell;
    for (lua_Integer place = 1, count = luaL_len(lua, index); place <= count; ++place) {
        lua_geti(lua, index, place);
        // The element is addressed by its absolute position, because a relative index such as -1
        // would shift once the nested call pushes values of its own.
        const std::string element = Cell(lua, lua_gettop(lua), elements, isNested ? '@' : separator);
        lua_pop(lua, 1);
        // These characters shape the list itself, so a text that holds one could not be told apart
        // from several elements.
        if (elements == "text" && element.find_first_of(",@[]") != std::string::npos)
            Refuse(fmt::format("\"{}\" can't stand in a list", element));
        if (place > 1) cell += separator;
        cell += element;
    }
    // No element gives an empty text, so the cell is empty only if the list has no elements.
    if (cell.empty()) Refuse("a list is never empty; leave the column out");
    return cell;
}

// Returns the value of a column that a row leaves out.
std::string Nothing(std::string_view type) {
    if (type.starts_with("text")) return "na";
    return type.ends_with("[][]") ? "0@0" : "0";
}

// ---- The scripts ----

class TableScripts {
public:
    explicit TableScripts(std::string folder) : folder_(std::move(folder)), lua_(luaL_newstate()) {
        // Goes first, and needs no library: it registers its own function and removes it again.
        FindLineOfLongCalls();
        for (const TableInfo* table : AllTables()) tables_.push_back({table->name, table->columns, {}});
        tables_.push_back({"ServerConfig", ConfigKeys(), {}});
        *static_cast<TableScripts**>(lua_getextraspace(lua_)) = this;
        // Only these four libraries are opened. The package library is not among them, so
        // `require` below is the only one the scripts see.
        for (const auto& [name, open] : std::initializer_list<luaL_Reg>{{LUA_GNAME, luaopen_base},
                                                                        {LUA_TABLIBNAME, luaopen_table},
                                                                        {LUA_STRLIBNAME, luaopen_string},
                                                                        {LUA_MATHLIBNAME, luaopen_math}})
            luaL_requiref(lua_, name, open, true);
        lua_register(lua_, "require", ForLua<&Require>);
        lua_register(lua_, "records", ForLua<&Records>);
        for (size_t table = 0; table < tables_.size(); ++table) AddTable(table);
    }
    ~TableScripts() { lua_close(lua_); }

    // Can be called only once, since it moves the tables out. Rows stand in the order in which the
    // scripts ran, so a script that another one requires adds its rows first.
    std::vector<DescribedTable> RunAll() {
        for (const std::string& file : engine::Files::List(folder_)) {
            if (!file.ends_with(".lua")) continue;
            // Going through `require` keeps a script from running a second time if an earlier one
            // has already required it.
            lua_getglobal(lua_, "require");
            lua_pushstring(lua_, file.substr(0, file.size() - 4).c_str());
            if (lua_pcall(lua_, 1, 0, 0) != LUA_OK) Refuse(TextAt(lua_, -1));
        }
        return std::move(tables_);
    }

private:
    static TableScripts& Of(lua_State* lua) { return **static_cast<TableScripts**>(lua_getextraspace(lua)); }

    // Finds out where this release of Lua reports a call that goes over several lines: some name its first line, others
    // its last.
    void FindLineOfLongCalls() {
        lua_register(lua_, "line", [](lua_State* lua) {
            lua_pushinteger(lua, CallerOf(lua).currentline);
            return 1;
        });
        luaL_loadstring(lua_, "local found = line [[\n]] line = nil return found");
        lua_call(lua_, 0, 1);
        isOnLastLine_ = lua_tointeger(lua_, -1) == 2;
        lua_pop(lua_, 1);
    }

    // Level 0 is the running C function, level 1 the function that called it.
    static lua_Debug CallerOf(lua_State* lua) {
        lua_Debug caller;
        lua_getstack(lua, 1, &caller);
        lua_getinfo(lua, "Sl", &caller);
        return caller;
    }

    // Registers a Lua function that adds a row to the table: Tips{20, Content = "Tips.Duty1"}. The value without a name
    // belongs to the first column.
    void AddTable(size_t table) {
        // The closure carries the table's index in tables_ as its upvalue, which AddRow reads to
        // find its table.
        lua_pushinteger(lua_, static_cast<lua_Integer>(table));
        lua_pushcclosure(lua_, ForLua<&AddRow>, 1);
        lua_setglobal(lua_, tables_[table].name.c_str());
    }

    static int AddRow(lua_State* lua) {
        TableScripts& scripts = Of(lua);
        DescribedTable& table = scripts.tables_[lua_tointeger(lua, lua_upvalueindex(1))];
        if (!lua_istable(lua, 1)) Refuse(fmt::format("{} takes a row in braces", table.name));
        DescribedRow row{scripts.Place(), {}};
        lua_Integer named = 0;
        for (const TableColumn& column : table.columns) {
            lua_getfield(lua, 1, column.name);
            // Only the first column may come without a name: for Tips{20, Content = "Tips.Duty1"}
            // its name gives nil, so the value 20 at place 1 is taken.
            if (lua_isnil(lua, -1) && &column == table.columns.data()) {
                lua_pop(lua, 1);
                lua_geti(lua, 1, 1);
            }
            // Settings have no default. In other tables a column that is left out gets the cell of
            // Nothing.
            if (lua_isnil(lua, -1) && table.name == "ServerConfig")
                Refuse(fmt::format("ServerConfig needs a value for {}", column.name));
            // Adds the table, the row's first cell and the column to the message, because Cell
            // knows only the value.
            try {
                row.cells.push_back(lua_isnil(lua, -1) ? Nothing(column.type)
                                                       : Cell(lua, lua_gettop(lua), column.type));
            } catch (const std::exception& fault) {
                Refuse(fmt::format("{} {}, {}: {}", table.name, row.cells.empty() ? "" : row.cells[0], column.name,
                                   fault.what()));
            }
            // Counts the entries of the Lua table that a column has used, for the comparison in
            // RefuseUnknownColumns.
            if (!lua_isnil(lua, -1)) ++named;
            lua_pop(lua, 1);
        }
        RefuseUnknownColumns(lua, table, named);
        table.rows.push_back(std::move(row));
        return 0;
    }

    static void RefuseUnknownColumns(lua_State* lua, const DescribedTable& table, lua_Integer known) {
        // Takes one off for each entry of the row, so 0 means that every entry belongs to a
        // column. Tips{20, Contnt = "x"} has two entries but only one used, which leaves -1, and
        // the second pass looks for the culprit.
        for (lua_pushnil(lua); lua_next(lua, 1); lua_pop(lua, 1)) --known;
        if (known == 0) return;
        for (lua_pushnil(lua); lua_next(lua, 1); lua_pop(lua, 1)) {
            if (lua_isinteger(lua, -2) && lua_tointeger(lua, -2) == 1) continue;  // the first column
            // Only a string key is read as text, since turning a number key into a string in place
            // would confuse lua_next.
            const std::string name = lua_type(lua, -2) == LUA_TSTRING ? TextAt(lua, -2) : "without a name";
            if (std::ranges::none_of(table.columns, [&](const TableColumn& column) { return column.name == name; }))
                Refuse(fmt::format("{} has no column {}", table.name, name));
        }
        // Every name is known, so the surplus entry is the value at place 1, given beside the
        // first column's own name.
        Refuse(fmt::format("{} has its first column twice", table.name));
    }

    // The Lua function `require`: returns the result of another script of the folder, which runs only at the first
    // call.
    static int Require(lua_State* lua) {
        TableScripts& scripts = Of(lua);
        const std::string name = TextAt(lua, 1), file = name + ".lua";
        // Results are kept in the registry under the file name, for example "Heroes.lua".
        lua_getfield(lua, LUA_REGISTRYINDEX, file.c_str());
        if (!lua_isnil(lua, -1)) return 1;
        const std::string text = engine::Files::ReadText(scripts.folder_ + "/" + file);
        // A loop over records may be under way in the calling script. Its line must not be given
        // to rows of this one, so it is set aside and put back afterwards.
        const int outerLine = std::exchange(scripts.recordLine_, 0);
        // The "@" marks the chunk name as a file name, so that Lua shows it plainly in messages
        // and in short_src.
        if (luaL_loadbuffer(lua, text.data(), text.size(), ("@" + file).c_str()) != LUA_OK ||
            lua_pcall(lua, 0, 1, 0) != LUA_OK) {
            // The message already names the line in the script.
            const std::string fault = TextAt(lua, -1);
            throw std::runtime_error("\n" + fault);
        }
        scripts.recordLine_ = outerLine;
        // A script without a result counts as true; a stored nil would look as if it had never
        // run.
        if (lua_isnil(lua, -1)) lua_pushboolean(lua, true);
        lua_pushvalue(lua, -1);
        lua_setfield(lua, LUA_REGISTRYINDEX, file.c_str());
        return 1;
    }

    // for hero in records [[
    //     id     name    skills
    //     20001  Kaelith 3,5,8
    // ]] do … end
    //
    // gives a Lua table for each line below the first, whose words are the keys. "-" stands for nil, "3,5" for a list.
    static int Records(lua_State* lua) {
        const std::string text = TextAt(lua, 1);
        lua_newtable(lua);
        std::vector<std::string> names;
        const lua_Debug caller = CallerOf(lua);
        int line = caller.currentline;  // the text begins below it
        if (Of(lua).isOnLastLine_) line -= static_cast<int>(std::ranges::count(text, '\n')) + 1;
        lua_Integer count = 0;
        std::istringstream lines(text);
        // The line is counted before each read, so blank lines and comments, skipped below, still
        // count.
        for (std::string content; ++line, std::getline(lines, content);) {
            std::istringstream words(content);
            std::vector<std::string> cells(std::istream_iterator<std::string>(words), {});
            if (cells.empty() || cells[0].starts_with("--")) continue;
            if (names.empty()) {
                names = std::move(cells);
                continue;
            }
            if (cells.size() != names.size()) {
                const auto fault =
                    fmt::format("{}:{}: {} values for {} names", caller.short_src, line, cells.size(), names.size());
                lua_pushstring(lua, fault.c_str());
                return lua_error(lua);
            }
            lua_newtable(lua);
            for (size_t cell = 0; cell < cells.size(); ++cell) {
                PushValue(lua, cells[cell]);
                lua_setfield(lua, -2, names[cell].c_str());
            }
            lua_seti(lua, -2, ++count);
            // The record is at place n and its line number at -n of the same table, so the two
            // can't collide.
            lua_pushinteger(lua, line);
            lua_seti(lua, -2, -count);
        }
        // The iterator keeps the table and the number of the last record given, 0 at the start, as
        // its two upvalues.
        lua_pushinteger(lua, 0);
        lua_pushcclosure(lua, NextRecord, 2);
        return 1;
    }

    static int NextRecord(lua_State* lua) {
        const lua_Integer next = lua_tointeger(lua, lua_upvalueindex(2)) + 1;
        lua_pushinteger(lua, next);
        lua_replace(lua, lua_upvalueindex(2));
        lua_geti(lua, lua_upvalueindex(1), -next);
        // Past the last record both places are nil. lua_tointeger then gives 0, so rows after a
        // finished loop use their own line again, and the nil returned ends the loop.
        Of(lua).recordLine_ = static_cast<int>(lua_tointeger(lua, -1));
        lua_geti(lua, lua_upvalueindex(1), next);
        return 1;
    }

    static void PushValue(lua_State* lua, const std::string& word) {
        // A comma at the end makes a list of one: "3," gives {3}, while "3" is a plain number.
        if (word.find(',') != std::string::npos) {
            lua_newtable(lua);
            std::istringstream elements(word);
            lua_Integer count = 0;
            for (std::string element; std::getline(elements, element, ',');) {
                PushValue(lua, element);
                lua_seti(lua, -2, ++count);
            }
        } else if (word == "-") {
            // Setting a field to nil leaves it out of the record, so a row built from it gets the
            // column's default.
            lua_pushnil(lua);
        } else if (!lua_stringtonumber(lua, word.c_str())) {
            lua_pushlstring(lua, word.data(), word.size());
        }
    }

    // Returns the line that the script has reached, not a line of a function that it calls.
    std::string Place() const {
        lua_Debug frame;
        // Climbs past helper functions to the nearest main chunk, so a row added by a helper is
        // placed where the script called it. The line of a current record takes precedence.
        for (int level = 1; lua_getstack(lua_, level, &frame); ++level) {
            lua_getinfo(lua_, "Sl", &frame);
            if (std::string_view(frame.what) == "main")
                return fmt::format("{}:{}", frame.short_src, recordLine_ ? recordLine_ : frame.currentline);
        }
        return "?";
    }

    std::string folder_;
    lua_State* lua_;
    // The order must stay as the constructor made it, since the Lua functions hold indices into
    // it.
    std::vector<DescribedTable> tables_;
    int recordLine_ = 0;         // line of the record that a loop is reading
    bool isOnLastLine_ = false;  // Lua reports a call over several lines at its last line
};

}  // namespace

std::vector<DescribedTable> RunTableScripts(const std::string& folder) { return TableScripts(folder).RunAll(); }

// Returns the text of ServerConfig. Each value has a row: a number, the key, the type ("Int[]") and the value.
static std::string ConfigText(const DescribedTable& table) {
    std::string text;
    // The columns are the settings, and only the first row supplies their values. Without a row
    // the text is empty.
    for (size_t value = 0; !table.rows.empty() && value < table.columns.size(); ++value) {
        const TableColumn& column = table.columns[value];
        // "text[]" becomes "String[]" and "int" becomes "Int".
        std::string type = std::string_view(column.type).starts_with("text") ? "string" : column.type;
        if (type == "string" && std::string_view(column.type).ends_with("[]")) type += "[]";
        type[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(type[0])));
        text += fmt::format("{}\t{}\t{}\t{}\n", value + 1, column.name, type, table.rows[0].cells[value]);
    }
    return text;
}

std::string TextOf(const DescribedTable& table) {
    if (table.name == "ServerConfig") return ConfigText(table);
    std::string text;
    for (const DescribedRow& row : table.rows) text += fmt::format("{}\n", fmt::join(row.cells, "\t"));
    return text;
}
