// Which boxes the bottom bar has for a ship, and where their anchors lie on the 1280x720 frame.
#pragma once

#include "core/ordered_map.h"
#include "core/vec2.h"
#include "ship/system_name.h"

#include <array>
#include <string>
#include <vector>

class ShipState;

struct SystemsBarPlan {
    /// Main systems whose button takes more room.
    static constexpr std::array<SystemName, 4> WIDE_BOXES{"teleporter", "cloaking", "mind", "hacking"};

    /// px for the subsystems' label between the ends of their box, without further room.
    static constexpr int LABEL_ROOM = 140;

    SystemsBarPlan() = default;
    explicit SystemsBarPlan(const ShipState& ship);

    /// Changes with all that moves a box: the ship's systems and its slots for weapons and drones.
    static std::string signature_of(const ShipState& ship);

    std::string signature;
    std::vector<SystemName> main_ids; // from left to right; weapons and drones have panels of their own
    std::vector<SystemName> sub_ids;
    OrderedMap<SystemName, double> box_x; // of the main systems, then "weapons" and "drones"
    Vec2 weapons_loc;
    Vec2 drones_loc;
    bool drones_stacked = false; // they stand above the weapons
    int sub_spacing = 0;         // px more for each subsystem, so that their label has room

    /// Each subsystem has its place, whatever others the ship has.
    Vec2 sub_loc(SystemName subsystem) const;

  private:
    void place_drones(const ShipState& ship);
};
