// What a layout decides: where each piece of the HUD stands, and how large it is. Plans move nothing themselves; see
// `plan_placing.h`.
//
// Each kind of layout has a function from measures to a plan. It needs no screen, so it is tested with plain numbers.
// All places are pixels of the HUD's layer.
#pragma once

#include "core/transform.h"
#include "touch/measure/measures.h"
#include "touch/room/ship_fit.h"

#include <optional>
#include <string>
#include <vector>

/// Where the top left of a piece lies, and how large it is shown.
struct Spot {
    Vec2 at;
    double scale = 1;
};

/// Both ships side by side, in a scene that slides below the HUD.
struct PanScene {
    double range = 0; // px that the scene is wider than the canvas
    Rect left_arrow;
    Rect right_arrow;
};

struct Plan {
    /// None when it fits nowhere: then it stands where the frame has it.
    std::optional<ShipFit> ship;
    bool ship_turned = false; // its bow at the top
    Transform enemy_window;   // from the frame
    std::optional<PanScene> scene;

    // Top.
    double top_scale = 1; // of ship status, crew list and command bar
    Vec2 command_bar;
    std::optional<Spot> hazard; // of what its icons and their line cover
    // In pixels of the command bar; none: the warning stays where it is, with a line to the engines.
    std::optional<Vec2> engines_warning_shift;
    std::optional<Vec2> engines_warning_beside_air; // while the warning about the air shows

    // Bottom. `bottom_scale` is that of the systems bar, which stands in the corner.
    double bottom_scale = 1;
    std::optional<Spot> subsystems; // of their bounds
    std::optional<Spot> power_toggle;
    std::optional<Spot> weapons;
    std::optional<Spot> drones;
    std::vector<Rect> backing; // darker panels below both

    // Buttons for fingers.
    std::vector<Rect> stations; // two: save them, send the crew there
    std::vector<Rect> doors;    // none, or two: close all, open all
    Rect pause;                 // room for PAUSE and CANCEL, above or beside each other
    bool cancel_left = false;   // of PAUSE; else right of it
    Spot pause_text;            // of the whole overlay
    std::optional<Vec2> debug;  // where the developers' small button goes; none: it stays

    std::vector<std::string> notes; // for the log: what was decided, and why
};

Plan band_plan(const Measures& now);
Plan tall_plan(const Measures& now);
Plan split_plan(const Measures& now);
Plan pan_plan(const Measures& now);
Plan phone_pan_plan(const Measures& now);
