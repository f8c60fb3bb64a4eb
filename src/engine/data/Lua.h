#pragma once
#include <string>

struct lua_State;

namespace engine {

// Functions for scripts, written in C++. Their exceptions become errors of the script, with its file and line.
int CallForLua(lua_State* lua, int (*function)(lua_State* lua));

// Such a function as Lua wants it: lua_register(lua, "log", ForLua<&Log>)
template <auto Function>
int ForLua(lua_State* lua) {
    return CallForLua(lua, Function);
}

std::string TextAt(lua_State* lua, int index);  // empty when it's no text

}  // namespace engine
