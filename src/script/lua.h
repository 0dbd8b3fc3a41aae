// Lua, built for C++. In some systems the library's functions have names of C, in newer ones those of C++, and its own
// header asks for the former only.
#pragma once

#ifdef OMBREL_LUA_CPP_NAMES
#include <lua5.4/lauxlib.h>
#include <lua5.4/lua.h>
#include <lua5.4/lualib.h>
#else
#include <lua5.4/lua.hpp>
#endif
