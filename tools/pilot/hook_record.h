// Records what mods are told: for each hook the number of its calls, a hash of all their arguments, and the types that
// the arguments of the first call had. A mod whose script listens to every hook collects this during the game.
#pragma once

#include <cstdint>
#include <map>
#include <string>

class LogCapture;

class HookRecord {
  public:
    /// Loads the mod. Call it once the `Mods` service exists.
    static void load_mod();
    /// Unloads the mod, and adds what it has collected. Its script prints that to the log.
    void add(const LogCapture& log);
    /// A line for each hook: its name, how often it was called, the hash and the arguments.
    std::string text() const;

  private:
    struct Calls {
        int64_t count = 0;
        uint64_t hash = 0;
        std::string arguments; // such as "ship, {x = number, y = number}"
    };
    std::map<std::string, Calls> hooks_;
};
