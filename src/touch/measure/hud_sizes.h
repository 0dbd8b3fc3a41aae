// How large the pieces of the HUD are shown to a finger: what the command line says, else what the player calibrated,
// else what suits the canvas.
#pragma once

#include "profile/game_options.h"
#include "touch/measure/layout_kind.h"

#include <optional>
#include <string>
#include <vector>

struct HudSizes {
    double top = 1.2;    // of all at the top left: status, crew, command bar. PAUSE and CANCEL grow with it
    double bottom = 1.2; // of the systems bar
    // Of weapons and drones, in the order in which a layout tries them.
    std::vector<double> column_scales{1.5, 1.25, 1.0};
    std::vector<double> band_column_scales{2.0, 1.875, 1.75, 1.625, 1.5, 1.25, 1.0};
    std::vector<double> panel_scales{1.25, 1.0}; // of the split layout

    double wanted = 1.2;               // of the whole HUD
    bool given = false;                // by the command line, or because the option for foldables holds
    GameOptions::HudScales calibrated; // by the player; what is missing follows from the others

    std::optional<double> calibration(const std::string& group) const {
        const auto found = calibrated.find(group);
        return found == calibrated.end() ? std::nullopt : std::optional(found->second);
    }
    /// Nobody said how wide a column is.
    bool free_column() const { return !given && !calibration("weapons"); }
};

/// While the player is calibrating, what is not saved yet counts: see `GameOptions::tried_hud_scales`.
HudSizes hud_sizes(Vec2 canvas);
/// The command line has a size for everything, and no calibration counts.
bool hud_scale_switched();

// Buttons made for fingers only.
/// Of PAUSE and CANCEL, in multiples of `HudSizes::top`.
double pause_scale(LayoutKind kind);
/// Side of the squares that save stations, send the crew there, and work all doors.
double station_size(LayoutKind kind);
