// Where the pieces of the HUD lie once they are scaled, and where there is room for more. Layouts share these.
//
// All results are pixels of the HUD's layer.
#pragma once

#include "touch/fingers/touch_buttons.h"
#include "touch/plan/plan.h"

#include <optional>
#include <vector>

inline constexpr double BUTTON_GAP = TouchButtons::GAP; // around PAUSE and CANCEL, too
inline constexpr Rect TOGGLE_BODY{6, 6, 28, 51};        // of the power toggle, in its own pixels
inline constexpr Vec2 MENU_SEEN{47, 49};                // of the menu button's picture, whose edge is clear
inline constexpr double SUBSYSTEM_RATIO = 5.0 / 6;      // of their scale to the bar's, away from it

inline Rect placed(const Rect& piece, const Spot& spot) {
    return {spot.at + piece.pos * spot.scale, piece.size * spot.scale};
}

// What the pause is for: a title and a line below it, on the frame.
inline constexpr Vec2 PAUSE_TEXT_END{640, 592}; // the middle of their lower edge
inline constexpr double PAUSE_TEXT_HEIGHT = 66;

/// Whatever a layout says for the pieces at the top left.
Rect at_top(const Measures& now, const Rect& on_frame);
/// The systems bar is scaled about the bottom left corner.
Rect in_bar(const Measures& now, const Rect& on_frame);
/// What is seen of the menu button.
Rect menu_rect(const Measures& now);
/// Where the boxes of the main systems end.
double boxes_right(const Measures& now);
/// The main systems with their buttons, and the reactor.
std::vector<Rect> bar_rects(const Measures& now);
/// The wires below those boxes.
Rect bar_strip(const Measures& now);
/// Status, supplies and crew; without the command bar.
std::vector<Rect> status_rects(const Measures& now);
/// The boxes of all members.
Rect crew_rect(const Measures& now);
/// All that the player's rooms must not lie below: status, crew, command bar and systems bar.
std::vector<Rect> hud_rects(const Measures& now);
Rect store_rect(const Measures& now);

/// The buttons of the stations, then those of the doors, in the corner of the enemy's window.
std::vector<Rect> corner_squares(const Measures& now, const Transform& enemy_window);
Rect corner_block(const Measures& now, const Transform& enemy_window);

/// The power toggle stands left of the subsystems, on the same line.
Spot toggle_beside(const Rect& subsystems, double scale);
inline Rect toggle_body(const Spot& toggle) {
    return {toggle.at + TOGGLE_BODY.pos * toggle.scale, TOGGLE_BODY.size * toggle.scale};
}

/// Icons of the beacon's dangers beside or below the menu button, left of a column that begins at `column_left`.
std::optional<Spot> hazard_at_top(const Measures& now, double column_left);
/// Empty without one.
Rect hazard_rect(const Measures& now, const std::optional<Spot>& hazard);
/// How far the warning about the engines must move to end left of the column and of the hazard; none: not at all.
std::optional<Vec2> engines_warning_shift(const Measures& now, double column_left, const Rect& hazard);

// Sizes of one of the two buttons PAUSE and CANCEL, of both side by side, and of one above the other.
Vec2 pause_button(const Measures& now);
Vec2 pause_row(const Measures& now);
Vec2 pause_stack(const Measures& now);
/// Room for both side by side: as low as possible, and near the jump button. It covers something when there is none.
Rect pause_pair(const Measures& now, const std::vector<Rect>& hud, const std::vector<Rect>& blocks, double right);
