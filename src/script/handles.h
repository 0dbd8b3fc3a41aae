// What a script holds in place of an object of the game. One object has one handle, so a handle can be the key of a
// table. It outlives its object and knows it.
//
// An object that no `std::shared_ptr` owns is only lent: its handle ends with the call from the game that brought it.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

struct lua_State;

/// How scripts see a class of the game. See `script_class.h`.
struct ScriptClass {
    const char* name;
    /// Puts a field on the stack. False when there is none of that name.
    bool (*read)(lua_State*, void* object, std::string_view field);
    /// Sets a field to the value at index 3. False when there is none of that name.
    bool (*set)(lua_State*, void* object, std::string_view field);
    /// Runs an operation with what follows its object on the stack; how many answers it left there.
    int (*call)(lua_State*, void* object, std::string_view operation);
    std::vector<const char*> (*operations)(void* object);
};

struct ObjectHandle {
    const ScriptClass* type;
    void* object;
    std::weak_ptr<const void> life;
    bool lent;
    int64_t age; // handles made before it

    bool gone() const { return !object || (!lent && life.expired()); }
};

class Handles {
  public:
    /// False when the object has none yet.
    bool push_known(lua_State* lua, const ScriptClass& type, void* object);
    /// Without a life the object is lent.
    void push_new(lua_State* lua, const ScriptClass& type, void* object, std::weak_ptr<const void> life);
    /// None for any other value.
    static ObjectHandle* at(lua_State* lua, int index);

    size_t lent() const { return lent_.size(); }
    /// Of all that were lent after the first `staying`.
    void end_loans(lua_State* lua, size_t staying);

  private:
    struct Key {
        const ScriptClass* type;
        const void* object;
        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        size_t operator()(const Key& key) const { return std::hash<const void*>()(key.object); }
    };
    struct Known {
        ObjectHandle* handle;
        int reference; // keeps the handle in Lua's registry
    };
    void forget_gone(lua_State* lua);

    std::unordered_map<Key, Known, KeyHash> known_;
    std::vector<Key> lent_;
    size_t next_cleaning_ = 64; // handles
    int64_t made_ = 0;
};
