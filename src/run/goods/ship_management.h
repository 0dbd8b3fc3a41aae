// The ship screen of a run: open or not, its tab, and everything that the player does there.
#pragma once

#include "core/handle.h"
#include "run/goods/ship_inventory.h"
#include "run/goods/upgrade_session.h"
#include "ship/crew/crew_member.h"

#include <string>
#include <string_view>
#include <vector>

class RunState;
struct RunIntent;

class ShipManagement {
  public:
    enum Tab { UPGRADES, CREW, EQUIPMENT };

    /// Not in danger, and nothing else is open.
    bool can_open(const RunState& run) const;
    /// The player must first answer, or send somebody away.
    bool locked(const RunState& run) const;
    /// The store's sell tab shows the equipment.
    bool store_mode(const RunState& run) const;
    bool equipment_active(const RunState& run) const;

    // These answer whether it was done. A tab outside the three becomes the nearest one.
    bool open_screen(RunState& run, int new_tab);
    bool set_tab(RunState& run, int new_tab);
    /// `force` closes a locked screen too.
    bool close(RunState& run, bool force = false);

    /// Once in each frame: shows the equipment or the crew when there is too much aboard.
    void update(RunState& run);
    /// The run leaves its beacon.
    void on_jump(RunState& run);
    /// An intent of the ship screen; false when it is refused, or none of these.
    bool apply(RunState& run, const RunIntent& intent);

    // Editing a name.
    void start_rename(const CrewPtr& who);
    void type_rename(std::string_view text);
    void commit_rename();
    void cancel_rename();

    bool open = false;
    Tab tab = UPGRADES;
    ShipInventory inv;
    UpgradeSession upgrades;
    Handle<CrewMember> renaming;
    std::string rename_text;
    Handle<CrewMember> dismiss_pending;  // until the player has answered
    std::vector<std::string> last_flags; // what the last stay on the upgrades tab upgraded

  private:
    void enter_tab(Tab new_tab);
    void leave_tab(RunState& run);
    bool show_equipment(RunState& run);
    bool apply_upgrade(RunState& run, const RunIntent& intent);
    bool ask_dismissal(RunState& run, const CrewPtr& who);
    bool answer_dismissal(RunState& run, bool yes);

    std::string rename_from_; // as the edit began
};
