#include "engine/data/Lua.h"

#include <stdexcept>

#include "engine/data/LuaLibrary.h"

namespace engine {

// Lua's own errors are exceptions that don't derive from std::exception, so they pass through here.
int CallForLua(lua_State* lua, int (*function)(lua_State* lua)) {
    try {
        return function(lua);
    } catch (const std::exception& fault) {
        luaL_where(lua, 1);
        lua_pushstring(lua, fault.what());
        lua_concat(lua, 2);
    }
    return lua_error(lua);
}

std::string TextAt(lua_State* lua, int index) {
    size_t size = 0;
    const char* text = lua_tolstring(lua, index, &size);
    return text ? std::string(text, size) : "";
}

}  // namespace engine
