#pragma once
// Lua as a C++ library, whose errors are exceptions. Its own lua.hpp is for the one in C: newer releases have nothing
// of what that declares.
#include <lauxlib.h>
#include <lualib.h>
