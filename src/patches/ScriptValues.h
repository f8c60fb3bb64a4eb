#pragma once

struct lua_State;

// Between the game's loose values and Lua's. Numbers, texts, lists, vectors (with x, y and z) and functions change
// their form; anything else stays what it is, and scripts reach its members.
void RegisterValues(lua_State* lua);
void Push(lua_State* lua, const Value& value);
Value Read(lua_State* lua, int index);
Values ReadFrom(lua_State* lua, int first);  // all from there to the top of the stack
