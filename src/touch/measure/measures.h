// All that a plan knows of the screen: plain rectangles and numbers, read from the widgets before any of them moves.
//
//     const Measures now = measure(screen, hud_sizes(canvas));
//     const Plan plan = band_plan(now);
//
// "Frame" means pixels of the 1280x720 frame, before any scale. Everything else counts in pixels of the HUD's layer,
// from its top left. An empty rectangle stands for a piece that is not there.
#pragma once

#include "core/transform.h"
#include "touch/measure/hud_sizes.h"
#include "touch/measure/ship_shape.h"

#include <memory>
#include <optional>
#include <vector>

class GameScreen;

/// Where the top left of a lying panel's power column is, from its own.
inline constexpr Vec2 POWER_COLUMN{-32, -146};

/// Weapons or drones, in the panel's own pixels.
struct PanelMeasures {
    bool upright = false;
    Vec2 size;
    std::vector<Rect> blocks; // what it covers: an upright one is narrower above its frame
    Rect power_column;        // of one that lies: bars and symbol, left of its boxes
    Rect unit;                // all of it with that column
    Rect autofire;            // the button, while it is shown
};

/// The subsystems' box with their columns and buttons, in pixels of the frame. Buttons that the layout puts elsewhere
/// do not count.
struct SubsystemMeasures {
    Rect bounds;
    std::vector<Rect> pieces; // what lies in there, with gaps between
};

struct Measures {
    LayoutKind kind = LayoutKind::BAND;
    Vec2 canvas{1280, 720};
    double height = 720; // of it that layouts use
    HudSizes sizes;

    // Both ships.
    ShipShape ship;
    std::shared_ptr<const ShipShape> sister; // that limits the size of the turned ship; mostly none
    Rect ship_extent;                        // with its shield, in ship space
    Vec2 ship_place;                         // of its point (0, 0) on the frame
    bool enemy = true;                       // there is one, and he has not left
    bool large_flagship = false;             // he has the larger window
    Transform enemy_window;                  // from the frame to where his window usually stands
    Rect enemy_art{878, 50, 388, 537};       // what nothing may cover of it, on the frame
    // On the frame too.
    Rect enemy_status;             // his name, hull and shields
    Rect enemy_systems;            // their symbols with the highest column of power
    std::vector<Rect> enemy_rooms; // none of one who leaves the buttons in his corner free himself

    // Pieces of the HUD, on the frame.
    std::optional<PanelMeasures> weapons;
    std::optional<PanelMeasures> drones;
    std::optional<SubsystemMeasures> subsystems;
    std::vector<Rect> system_boxes;   // of the main systems, with their power
    std::vector<Rect> system_buttons; // that some of them have
    Rect reactor;
    double bar_right = 90; // where the bar's columns and buttons end
    bool doors = false;    // has a button that works all doors: it stands with those of the stations
    Rect crew;             // the boxes of all members
    Rect menu{702, 22, 55, 55};
    Rect mod_buttons; // below evasion and air, or below the scrap
    Rect store;       // its button, while it lies below the others
    Rect hazard;      // icons of the beacon's dangers, and the line below them

    // Texts, in pixels of their fonts.
    Vec2 air_warning;
    Vec2 engines_warning;
    double pause_text = 0; // the widest that may be shown

    // On the frame: evasion and air stand beside the supplies, and the crew moves up to where they were. Where one ship
    // has a tall screen for itself, all stay.
    Vec2 air_shift() const { return kind == LayoutKind::PAN ? Vec2() : Vec2(391, -49); }
    double crew_shift() const { return kind == LayoutKind::PAN ? 0 : -66; }
};

Measures measure(const GameScreen& screen, HudSizes sizes);
