#include "script/script_function.h"

#include "core/format.h"

/// Keeps the function in Lua's registry, so that it is not freed.
struct ScriptFunction::Kept {
    Kept(lua_State* lua, int index)
        : script(Script::of(lua).shared_from_this()) {
        lua_pushvalue(lua, index);
        reference = luaL_ref(lua, LUA_REGISTRYINDEX);
    }
    ~Kept() { luaL_unref(script->state(), LUA_REGISTRYINDEX, reference); }
    Kept(const Kept&) = delete;

    std::shared_ptr<Script> script;
    int reference = LUA_NOREF;
};

ScriptFunction::ScriptFunction(lua_State* lua, int index)
    : kept_(std::make_shared<const Kept>(lua, index)) {}

Script& ScriptFunction::script() const { return *kept_->script; }

void ScriptFunction::push_self(lua_State* lua) const { lua_rawgeti(lua, LUA_REGISTRYINDEX, kept_->reference); }

std::string ScriptFunction::place() const {
    lua_State* lua = kept_->script->state();
    lua_Debug about;
    push_self(lua);
    lua_getinfo(lua, ">S", &about); // S: where the function is defined; >: takes it from the stack
    return formatted("%s:%d", about.short_src, about.linedefined);
}
