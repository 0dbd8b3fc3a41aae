// What the plans of several layouts decide alike.
#pragma once

#include "touch/plan/plan.h"
#include "touch/room/free_places.h"

#include <functional>

/// With all that follows from where the enemy's window stands: the squares for stations and doors in its corner.
Plan begin_plan(const Measures& now, const Transform& enemy_window);
/// Dangers of the beacon, and the warning about the engines: left of a column that begins at `column_left`.
void place_top_warnings(Plan& plan, const Measures& now, double column_left);
/// Their top left, with the power toggle beside it. Nothing for a ship without any.
void place_subsystems(Plan& plan, const Measures& now, Vec2 at);
/// What the two cover there.
std::vector<Rect> subsystem_blocks(const Measures& now, Vec2 at);
/// What nothing may cover of the enemy's window.
Rect enemy_art(const Measures& now, const Transform& enemy_window);
/// His window as it usually stands, or smaller in the lower right corner, until `is_clear` takes its art.
Transform fitting_window(const Measures& now, const std::function<bool(const Rect& art)>& is_clear);
/// It does not reach below the buttons at the top.
bool clear_of_buttons(const Measures& now, const Rect& art);

/// Whether something that begins at `left` can stand at the top of the canvas, right of all buttons.
bool right_of_buttons(const Measures& now, double left);
/// Where something between these x may begin that cannot.
double below_buttons(const Measures& now, Span columns);
