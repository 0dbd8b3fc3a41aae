// The settings of mods. Each value comes from the command line (`--set=KEY=VALUE`), else from the player, else from a
// default that a mod took from the game data, else from its declaration. A group is off until something switches it on,
// and while it is off its items have their off values.
//
// Gameplay items are frozen when a run starts: what the player changes then holds from the next run on.
#pragma once

#include "core/hooks.h"
#include "mod/setting_item.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The key of an item, or "group:" and the id of a group; the value that is in force now.
inline constexpr Event<std::string_view, const Value&> settings_changed{"settings_changed"};

/// Values by item id or group key, as they are saved and frozen.
using SettingValues = OrderedMap<std::string, Value>;

class Settings {
  public:
    /// Reads the player's file and the command line.
    Settings();

    // Declaring.
    /// A group that is there already only gets the new label and description.
    void declare_group(std::string id, std::string label, std::string desc = "", std::string owner = "");
    /// Refused, with an error in the log, when the group was not declared or the item has no id.
    bool declare(std::string_view group, SettingItem item);
    /// Removes the groups of this owner and their items. Their values stay.
    void undeclare_owner(std::string_view owner);

    // Asking.
    const OrderedMap<std::string, SettingGroup>& groups() const { return groups_; }
    const SettingItem* item(std::string_view id) const { return items_.find(id); }
    std::vector<std::string> group_ids() const { return groups_.keys(); }
    bool group_gameplay(std::string_view group) const;
    /// The value set for an item or group, whatever its group says; null when there is none.
    Value raw(std::string_view key) const;
    bool group_raw(std::string_view group) const;
    /// The value in force: frozen for the run, else by the group's switch. Null for an id that nobody declared.
    Value value(std::string_view id) const;
    bool on(std::string_view id) const;
    bool group_enabled(std::string_view group) const;

    // The player's choices, written to their file at once.
    /// Brought into the item's type and bounds; a word that is no option changes nothing.
    void set_value(std::string_view id, const Value& value);
    /// The same without the file, for a slider that still moves. `save` when it is let go.
    void try_value(std::string_view id, const Value& value);
    void save() const;
    void set_group_enabled(std::string_view group, bool enabled);
    /// Forgets all choices. Whoever calls this also clears the caches of the game data.
    void reset_user();

    void set_mod_default(std::string_view key, Value value) { mod_defaults_[std::string(key)] = std::move(value); }

    // The run.
    /// Freezes all gameplay items and their groups as they are now; what was frozen, for the run's save.
    SettingValues freeze_run();
    void freeze_from(SettingValues frozen) { frozen_ = std::move(frozen); }
    void thaw() { frozen_.reset(); }
    bool is_frozen(std::string_view id) const { return frozen_ && frozen_->contains(id); }

  private:
    void load_file();
    bool keep(std::string_view id, const Value& wanted);
    void read_command_line();
    Value unfrozen_value(const SettingItem& item) const;
    void tell(std::string_view key) const;

    OrderedMap<std::string, SettingGroup> groups_;
    OrderedMap<std::string, SettingItem> items_;
    SettingValues user_;
    SettingValues mod_defaults_;
    SettingValues from_command_line_;
    std::optional<SettingValues> frozen_;
};

/// The settings of the running program (see `core/services.h`).
Settings& settings();
