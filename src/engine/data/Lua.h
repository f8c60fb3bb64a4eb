#pragma once

struct lua_State;

namespace engine {

// Calls a C++ function for a Lua script. If the function throws, the script gets a Lua error that names the script's
// file and line.
int CallForLua(lua_State* lua, int (*function)(lua_State* lua));

// Wraps a C++ function in the form that Lua expects: lua_register(lua, "log", ForLua<&Log>)
template <auto Function>
int ForLua(lua_State* lua) {
    return CallForLua(lua, Function);
}

// Returns the text or number at this index of the stack as text; empty for other values.
std::string TextAt(lua_State* lua, int index);

}  // namespace engine
