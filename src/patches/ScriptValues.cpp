/*
 * Translates values between the game and Lua over the Lua stack. Push turns simple values into
 * plain Lua ones and wraps a copy of the rest in a userdata; Read goes the other way.
 * RegisterValues has to run before a value is wrapped, because wrapping looks up the metatable
 * that it creates. The handlers in that metatable lead scripts to the members of a wrapped value,
 * and use Push and Read themselves.
 */
#include "patches/ScriptValues.h"

#include "engine/data/Lua.h"
#include "engine/data/LuaLibrary.h"
#include "patches/Interpreter.h"
#include "patches/Members.h"

using engine::ForLua;
using engine::TextAt;

namespace {

constexpr const char* kValue = "Value";
constexpr const char* kAxes[] = {"x", "y", "z"};
constexpr int kMaxNested = 100;  // maximum number of lists inside each other

// ---- Values of the game in scripts ----

Value& ValueAt(lua_State* lua, int index) { return *static_cast<Value*>(luaL_checkudata(lua, index, kValue)); }

int GetForScript(lua_State* lua) { return Push(lua, GetMember(ValueAt(lua, 1), TextAt(lua, 2))), 1; }
int SetForScript(lua_State* lua) { return SetMember(ValueAt(lua, 1), TextAt(lua, 2), Read(lua, 3)), 0; }
// The called value itself is argument 1. In self:SetActive(true), __index first yields the
// function, and the call then passes self as argument 2 and true as argument 3.
int CallForScript(lua_State* lua) {
    return Push(lua, Interpreter::CallGame(lua, ValueAt(lua, 1).As<LooseFunction>(), ReadFrom(lua, 2))), 1;
}
// Push wraps an object anew each time, so without this two userdata of the same object would count
// as different.
int AreEqual(lua_State* lua) { return lua_pushboolean(lua, ValueAt(lua, 1) == ValueAt(lua, 2)), 1; }
int End(lua_State* lua) { return std::destroy_at(&ValueAt(lua, 1)), 0; }

// ---- Converted values ----

void PushVector(lua_State* lua, Vector3 vector) {
    lua_createtable(lua, 0, 3);
    for (int axis = 0; axis < 3; ++axis) {
        lua_pushnumber(lua, vector[axis]);
        lua_setfield(lua, -2, kAxes[axis]);
    }
}

void PushList(lua_State* lua, const Values& list) {
    lua_createtable(lua, static_cast<int>(list.size()), 0);
    lua_Integer place = 0;
    for (const Value& element : list) {
        Push(lua, element);
        lua_seti(lua, -2, ++place);
    }
}

Value ReadTable(lua_State* lua, int table) {
    // Each list being read keeps its current element on the stack, so the stack's height stands
    // for the depth. A list that contains itself would otherwise never end.
    if (lua_gettop(lua) > kMaxNested) throw WrongValue("lists stand too deep in each other");
    luaL_checkstack(lua, 2, nullptr);
    Vector3 vector;
    bool isVector = true;
    for (int axis = 0; axis < 3; ++axis) {
        isVector &= lua_getfield(lua, table, kAxes[axis]) == LUA_TNUMBER;
        vector[axis] = static_cast<float>(lua_tonumber(lua, -1));
        lua_pop(lua, 1);
    }
    // {x=1, y=2, z=3} becomes a vector, while {x=1, y=2} is read as a list and comes out empty,
    // since only the places from 1 on count.
    if (isVector) return vector;
    Values list;
    for (lua_Integer place = 1, count = luaL_len(lua, table); place <= count; ++place) {
        lua_geti(lua, table, place);
        list.push_back(Read(lua, -1));
        lua_pop(lua, 1);
    }
    return list;
}

}  // namespace

void RegisterValues(lua_State* lua) {
    luaL_newmetatable(lua, kValue);
    constexpr luaL_Reg kFunctions[] = {{"__index", ForLua<&GetForScript>},
                                       {"__newindex", ForLua<&SetForScript>},
                                       {"__call", ForLua<&CallForScript>},
                                       {"__eq", ForLua<&AreEqual>},
                                       {"__gc", ForLua<&End>},
                                       {nullptr, nullptr}};
    luaL_setfuncs(lua, kFunctions, 0);
    lua_pop(lua, 1);
}

void Push(lua_State* lua, const Value& value) {
    luaL_checkstack(lua, 3, "too many values");
    if (value.IsNothing()) return lua_pushnil(lua);
    if (value.Is<bool>()) return lua_pushboolean(lua, value.As<bool>());
    // Whole numbers stay whole, because 3 as a double would join a text as "3.0".
    if (value.Is<int32_t>() || value.Is<int64_t>()) return lua_pushinteger(lua, value.As<int64_t>());
    if (value.IsNumber()) return lua_pushnumber(lua, value.As<double>());
    if (value.Is<Vector3>()) return PushVector(lua, value.As<Vector3>());
    if (value.Is<Values>()) return PushList(lua, value.As<Values>());
    if (value.Is<std::string>()) {
        const auto text = value.As<std::string>();
        lua_pushlstring(lua, text.data(), text.size());
        return;
    }
    // The Value is built before the userdata gets its metatable, so __gc can't meet memory without
    // a Value.
    new (lua_newuserdatauv(lua, sizeof(Value), 0)) Value(value);
    luaL_setmetatable(lua, kValue);
}

Value Read(lua_State* lua, int index) {
    switch (lua_type(lua, index)) {
        case LUA_TNIL: return {};
        case LUA_TBOOLEAN: return lua_toboolean(lua, index) != 0;
        case LUA_TSTRING: return TextAt(lua, index);
        // Reading the table pushes its fields, which would shift a relative index such as -1.
        case LUA_TTABLE: return ReadTable(lua, lua_absindex(lua, index));
        case LUA_TFUNCTION: return Interpreter::Keep(lua, index);
        case LUA_TUSERDATA: return ValueAt(lua, index);
        default: break;
    }
    if (lua_isinteger(lua, index)) return static_cast<int64_t>(lua_tointeger(lua, index));
    return lua_tonumber(lua, index);
}

Values ReadFrom(lua_State* lua, int first) {
    Values values;
    for (int index = first; index <= lua_gettop(lua); ++index) values.push_back(Read(lua, index));
    return values;
}
