// Tablets and unfolded screens: the own ship stands upright at the left. At the right the enemy's window has the
// subsystems above it and the weapons below; drones, PAUSE and CANCEL have their places around it.
//
// `split_plan.cpp` searches for the best of these layouts. The other two ways to one are here.
#pragma once

#include "touch/plan/plan.h"

#include <optional>
#include <string>
#include <vector>

struct SplitLayout {
    std::string name;       // for the log
    double enemy_scale = 1; // of his window
    Rect art;               // what nothing may cover of it
    double panel_scale = 1;
    std::optional<Vec2> weapons;
    std::optional<Vec2> drones;
    Vec2 subsystems;
    std::vector<Rect> blocks; // all of these; no room of the ship lies below them
    Rect pause;
    std::optional<ShipFit> ship;

    double zoom() const { return ship ? ship->zoom : 0; }
};

inline constexpr double SPLIT_GAP = 6; // px around the enemy's window

/// From the frame to where the usual window has its art, or in its place the flagship's.
Transform split_window(const Measures& now, const Rect& usual_art);
/// What the ship must keep clear of there: the window, or without an enemy the buttons that stay in its corner.
Rect split_target(const Measures& now, const Rect& usual_art);
/// The own ship, upright and left of `art`, clear of everything.
std::optional<ShipFit> fit_left_of(const Rect& art, const Measures& now, const std::vector<Rect>& hud,
                                   const SplitLayout& layout);

/// The most common unfolded screen has a fixed place for everything. None on all others.
std::optional<SplitLayout> fixed_split(const Measures& now, const std::vector<Rect>& hud);
/// All that stood beside the usual window makes room for the flagship's, which is wider.
SplitLayout beside_flagship(const Measures& now, const std::vector<Rect>& hud, SplitLayout layout);

/// Dangers of the beacon: below the jump button, or beside the warning about the air. They never reach the subsystems.
std::optional<Spot> split_hazard(const Measures& now, double subsystems_left);
/// Left of them. While the air is low both warnings share a heading.
void place_engines_warning(Plan& plan, const Measures& now);
