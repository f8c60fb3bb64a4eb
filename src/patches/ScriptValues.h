#pragma once

struct lua_State;

// Convert values between the game and Lua. Numbers, texts, lists, vectors (with x, y and z) and functions become values
// of the other side. Anything else stays a value of the game, and scripts access its members.
void RegisterValues(lua_State* lua);
void Push(lua_State* lua, const Value& value);
Value Read(lua_State* lua, int index);
Values ReadFrom(lua_State* lua, int first);  // returns all values from `first` to the top of the stack
