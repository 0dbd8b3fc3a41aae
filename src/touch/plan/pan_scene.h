// The scene of both panning layouts: the own ship as large as the HUD allows, and right of it the enemy's window, perhaps
// beyond the edge of the canvas. The player slides it.
#pragma once

#include "touch/plan/plan.h"

#include <vector>

/// What the HUD leaves to the scene.
struct SceneRoom {
    std::vector<Rect> hud;      // no room of the own ship lies below these
    std::vector<Rect> above;    // the enemy's window lies below these,
    std::vector<Rect> below;    // and above these
    double right_edge = 0;      // px that the HUD takes there, so that the scene goes on for as many
    double most_enemy_zoom = 1; // of his window
    double usual_zoom = 1;      // of the own ship if it fits nowhere
};

/// A column at each edge has one arrow, in the middle of its longest part without any of these. If the left one has no
/// room for it, both stand at the right, one above the other.
void place_arrows(const Measures& now, const std::vector<Rect>& left_hud, const std::vector<Rect>& right_hud,
                  Plan& plan);

/// After the arrows: places both ships.
void place_scene(const Measures& now, const SceneRoom& room, Plan& plan);

/// The largest sharp zoom up to a limit; the least if none is.
double sharp_zoom(double limit);
