// Finds mods, starts them, and lets the game data choose defaults for their settings.
//
// A mod is a folder with a "mod.json" below the program's own `mods` or the player's. Its code is part of the program, or
// a script in that folder, which `make_script` runs.
#pragma once

#include "core/hooks.h"
#include "mod/mod_context.h"
#include "mod/mod_entry.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// All mods were tried; the ids of those that run. The defaults of the game data come after this.
inline constexpr Event<const std::vector<std::string>&> mods_loaded{"mods_loaded"};

struct LoadedMod {
    std::unique_ptr<ModEntry> entry;
    std::shared_ptr<ModContext> context;
};

class Mods {
  public:
    Mods();
    explicit Mods(BuiltInMods built_in);
    /// Looks for the mods of the program in another folder than its own. For tests.
    Mods(BuiltInMods built_in, std::string own_folder);

    /// Loads all mods, then applies the game data's defaults, now and whenever the data is reloaded. With `--no-mods`
    /// it does nothing at all.
    void start();
    void load_all();
    /// False, with a reason in `errors()` unless the folder is no mod at all.
    bool load_mod(const std::string& dir);
    void unload(std::string_view id);

    /// None: scripts are refused. Set it before the start.
    MakeScript make_script;

    /// None when the mod is not loaded.
    const LoadedMod* find(std::string_view id) const { return loaded_.find(id); }
    /// In the order in which they were loaded.
    std::vector<std::string> order() const { return loaded_.keys(); }
    /// All that `mod_failed` told.
    const std::vector<std::string>& errors() const { return errors_; }

    /// Sets the defaults that mods take from such a file; what was set.
    SettingValues apply_hyperspace_xml(std::string_view text);

  private:
    /// Whether the folder of a mod is one of the program's.
    bool is_own(const std::string& dir) const { return dir.starts_with(own_folder_ + "/"); }
    std::string load_problem(const std::string& dir);
    /// Otherwise `problem` says why there is none.
    std::unique_ptr<ModEntry> make_entry(const std::string& dir, const std::string& entry, std::string& problem) const;
    /// Takes back all that the mod registered.
    void forget(const std::string& id);
    void apply_hyperspace_file(const std::string& path);
    void apply_game_data();

    BuiltInMods built_in_;
    std::string own_folder_;
    OrderedMap<std::string, LoadedMod> loaded_;
    std::vector<std::string> errors_;
    std::vector<HyperspaceMapping> mappings_;
    Subscription failures_;
};

/// The mods of the running program (see `core/services.h`).
Mods& mods();
