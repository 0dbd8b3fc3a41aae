#include "script/script.h"

#include "core/format.h"
#include "core/hash.h"
#include "script/sandbox.h"

#include <cstdlib>
#include <utility>

namespace {
/// With which Lua says that `allocate` refused.
constexpr std::string_view NO_MEMORY = "not enough memory";
constexpr size_t LONGEST_PROBLEM = 400; // letters: players read it
}

Script::Script(std::string mod_id, Tell tell)
    : rng(hash64(mod_id))
    , mod_id_(std::move(mod_id))
    , tell_(std::move(tell))
    , lua_(lua_newstate(allocate, this)) {
    *static_cast<Script**>(lua_getextraspace(lua_)) = this;
    attempt(open_sandbox);
}

Script::~Script() { lua_close(lua_); }

void* Script::allocate(void* script, void* block, size_t old_size, size_t new_size) {
    size_t& used = static_cast<Script*>(script)->used_;
    if (!block) old_size = 0; // it said what the block is for
    if (new_size > old_size && used + new_size - old_size > MEMORY) return nullptr;
    used += new_size - old_size;
    if (new_size > 0) return std::realloc(block, new_size);
    std::free(block);
    return nullptr;
}

/// Lua calls this after `STEPS` instructions. What unwinds from here may run code of the script again (`<close>`): that
/// is stopped at its first instruction.
void Script::stop(lua_State* lua, lua_Debug*) {
    of(lua).limit_reached_ = true;
    lua_sethook(lua, stop, LUA_MASKCOUNT, 1);
    luaL_where(lua, 0);
    lua_pushliteral(lua, "ran for too long");
    lua_concat(lua, 2);
    lua_error(lua);
}

void Script::hand_over(size_t bytes) {
    handed_ += bytes;
    if (handed_ <= HANDED) return;
    limit_reached_ = true;
    luaL_error(lua_, "gave the game more than %d MB at once", int(HANDED >> 20));
}

std::string Script::attempt_call(lua_CFunction call, void* body) {
    if (!lua_checkstack(lua_, 4)) return "stack overflow";
    if (depth_++ == 0) lua_sethook(lua_, stop, LUA_MASKCOUNT, STEPS);
    const size_t lent = handles.lent(), handed = std::exchange(handed_, 0);
    lua_pushcfunction(lua_, call);
    lua_pushlightuserdata(lua_, body);
    const int status = lua_pcall(lua_, 1, 0, 0);
    --depth_;
    handed_ = handed;
    handles.end_loans(lua_, lent);
    return status == LUA_OK ? "" : take_problem();
}

std::string Script::take_problem() {
    left_out = nullptr;
    size_t length = 0;
    const char* text = lua_type(lua_, -1) == LUA_TSTRING ? lua_tolstring(lua_, -1, &length) : nullptr;
    const std::string_view whole = text && length > 0 ? std::string_view(text, length) : "an error that is no text";
    const bool no_memory = whole.ends_with(NO_MEMORY);
    limit_reached_ |= no_memory;
    std::string problem = no_memory ? formatted("used more than %d MB of memory", int(MEMORY >> 20))
                                    : std::string(whole.substr(0, LONGEST_PROBLEM));
    lua_pop(lua_, 1);
    return problem;
}

void Script::count(const std::string& problem) {
    off_ = limit_reached_ || ++problems_ >= MOST_PROBLEMS;
    tell_(problem, off_);
}

void Script::tell_left_out(const std::string& place, std::string_view taker) {
    if (const char* field = std::exchange(left_out, nullptr))
        tell_(formatted("%s%s leaves out '%s', for it needs something else", place, taker, field), false);
}

void Script::load(lua_State* lua, std::string_view text, const std::string& path) {
    if (luaL_loadbufferx(lua, text.data(), text.size(), ("@" + path).c_str(), "t") != LUA_OK) lua_error(lua);
    lua_call(lua, 0, 1);
}
