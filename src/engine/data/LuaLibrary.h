#pragma once
// Lua compiled as C++, so that its errors are exceptions. Its own header lua.hpp declares the functions with C linkage,
// which newer releases of the C++ library no longer have.
#include <lauxlib.h>
#include <lualib.h>
