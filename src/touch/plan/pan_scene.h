// The scene of both panning layouts: the player's ship, as large as the HUD allows, and to its right the enemy's
// window. If the scene is wider than the canvas, the player pans it.
#pragma once

#include "touch/plan/plan.h"

#include <vector>

/// The space that the HUD leaves to the scene.
struct SceneSpace {
    std::vector<Rect> hud;     // areas of the HUD, which must cover no room of the player's ship
    std::vector<Rect> above;   // the enemy's window must be below these
    std::vector<Rect> below;   // the enemy's window must be above these
    double right_edge = 0;     // width in px of the HUD at the right edge: the enemy's window can be panned to its left
    double max_enemy_zoom = 1; // largest zoom of the enemy's window
    double usual_zoom = 1;     // zoom of the player's ship if it fits nowhere
};

/// Places the arrows that pan the scene: one at the left and one at the right edge, each in the middle of the longest
/// part of the edge that is free of the HUD. If the left edge has no space, both are at the right edge, one above the
/// other. `left_hud`, `right_hud`: the HUD's areas near each edge.
void place_arrows(const Measures& measures, const std::vector<Rect>& left_hud, const std::vector<Rect>& right_hud,
                  Plan& plan);

/// Places the player's ship and the enemy's window. Must be called after `place_arrows`.
void place_scene(const Measures& measures, const SceneSpace& space, Plan& plan);

/// The largest of `SHIP_ZOOMS` that is at most `limit`; the smallest one if all are larger.
double sharp_zoom(double limit);
