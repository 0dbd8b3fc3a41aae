// How large the player's ship can be drawn between the pieces of the HUD, and where.
#pragma once

#include "core/rect.h"

#include <array>
#include <limits>
#include <optional>
#include <vector>

struct ShipShape;

/// Where the ship's point (0, 0) lies on the HUD's layer, and how large the ship is drawn.
struct ShipFit {
    Vec2 origin;
    double zoom = 1;
};

/// At which pictures stay sharp, from the largest.
inline constexpr std::array SHIP_ZOOMS = {2.5, 7.0 / 3, 2.25,    2.0,  1.875, 1.75, 5.0 / 3, 1.625,
                                          1.5, 1.375,   4.0 / 3, 1.25, 1.125, 1.0,  0.875,   0.75};
/// The next one of them; the largest has none and stays.
double next_larger_zoom(double zoom);

/// What a ship must keep clear of.
struct FreeSpace {
    double right = 0;         // the hull ends left of it
    double height = 0;        // the rooms lie above it
    std::vector<Rect> blocks; // the hull stays left of these, and no room lies below them
    std::vector<Rect> hud;    // only rooms may not lie below these
    double most_zoom = std::numeric_limits<double>::infinity();
    bool whole_hull = false; // the hull too stays within the height
};

/// None when it fits nowhere, however small.
std::optional<ShipFit> fit_ship(const ShipShape& ship, const FreeSpace& space);

/// The same for a ship that stands upright, its bow at the top: `blocks` and `hud` count alike, and only rooms avoid
/// them. It is drawn no larger than its sister would be; there may be none.
std::optional<ShipFit> fit_turned_ship(const ShipShape& ship, const ShipShape* sister, const FreeSpace& space);
