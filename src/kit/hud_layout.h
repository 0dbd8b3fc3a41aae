// Where every piece of the combat HUD lies on the 1280x720 frame, in pixels from its top left unless said otherwise.
#pragma once

#include "combat/frame_place.h"
#include "core/color.h"
#include "core/ordered_map.h"
#include "core/rect.h"
#include "ship/system_name.h"

#include <array>
#include <string>
#include <vector>

class Node;

/// A warning with a line that leads to it; everything but the anchor is relative to the anchor.
struct WarningSpec {
    Vec2 anchor;
    std::array<Vec2, 3> line;
    Vec2 text; // centre-top
};

namespace HudLayout {
using FramePlace::FRAME;

// Ships.
using FramePlace::PLAYER_SHIP;
inline constexpr double PLAYER_SHIP_X_ENEMY = 200;
inline constexpr double PLAYER_SHIP_X_BOSS = 150;
inline constexpr Vec2 COMBAT_ORIGIN{747, 0};
inline constexpr Vec2 ENEMY_TARGET{328, 130}; // from COMBAT_ORIGIN: centre of the rooms, top of the ship
inline constexpr Vec2 ENEMY_TARGET_BOSS{269, 127};

// The player's status, top left.
inline constexpr Vec2 HULL_FRAME{0, 0};
inline constexpr Vec2 HULL_FILL{11, 0};
inline constexpr double HULL_FILL_W = 360;
inline constexpr Vec2 HULL_TEXT{9, 9};
inline constexpr double HULL_LABEL_END = 121;
inline constexpr Color HULL_GREEN = Color::bytes(120, 255, 120); // from 20 points
inline constexpr Color HULL_YELLOW = Color::bytes(255, 230, 92); // from 10
inline constexpr Color HULL_RED = Color::bytes(255, 92, 92);
inline constexpr Vec2 SHIELDS_FRAME{0, 43};
inline constexpr Vec2 SHIELD_BUBBLE{30, 47};
inline constexpr double SHIELD_STEP = 23;
inline constexpr Vec2 ENERGY_SHIELD{30, 77};
inline constexpr Vec2 EVADE_BOX{1, 89};
inline constexpr double EVADE_TEXT_X = 82;
inline constexpr double EVADE_TEXT_Y = 99;
inline constexpr double O2_TEXT_Y = 121;
inline constexpr Vec2 FUEL{122, 43}, FUEL_TEXT{173, 58};
inline constexpr Vec2 MISSILES{188, 43}, MISSILES_TEXT{240, 58};
inline constexpr Vec2 DRONES{258, 43}, DRONES_TEXT{307, 58};
inline constexpr Vec2 SCRAP{377, 0}, SCRAP_TEXT{460, 23};
inline constexpr Color RESOURCE_TEXT = Color::bytes(243, 255, 230);
inline constexpr WarningSpec HULL_WARNING{{340, 28}, {{{20, 22}, {52, 54}, {142, 54}}}, {97, 33}};
inline constexpr WarningSpec SHIELDS_WARNING{{110, 72}, {{{19, 21}, {40, 42}, {140, 42}}}, {93, 21}};
inline constexpr WarningSpec O2_WARNING{{89, 123}, {{{10, 13}, {27, 47}, {127, 47}}}, {78, 26}};

// Commands, top centre.
inline constexpr Vec2 INTRUDER_MSG{730, 210};
inline constexpr Vec2 VARN_BASE{524, 22};
inline constexpr Rect VARN_HIT{524, 22, 98, 55};
inline constexpr Rect VARN_BARS{536, 35, 74, 29};
inline constexpr Vec2 VARN_LABEL{573, 18};
inline constexpr Vec2 VARN_STATUS{573, 72};
inline constexpr Vec2 VARN_PULLOUT{535, 63};
inline constexpr WarningSpec ENGINES_WARNING{{599, 96}, {{{9, 11}, {64, 66}, {155, 66}}}, {110, 46}};
/// Where a hazard's icons stand on the right.
inline constexpr WarningSpec ENGINES_WARNING_LEFT{{548, 96}, {{{-9, 11}, {-28, 30}, {-155, 30}}}, {-92, 10}};
inline constexpr Color BUTTON_OFF = Color::bytes(164, 171, 160);
inline constexpr Vec2 SHIP_BUTTON{625, 22};
inline constexpr Rect SHIP_HIT{631, 25, 62, 49};
inline constexpr Vec2 MENU_BUTTON{702, 22};
inline constexpr Vec2 IN_DANGER{662, 6};
inline constexpr Vec2 PAUSE_TEXT{640, 558};
inline constexpr Vec2 PAUSE_HINT{640, 580};

// Systems, bottom left.
inline constexpr double SYSTEM_BOX_Y = 651;
inline constexpr double SYSTEM_FIRST_X = 22;
inline constexpr double SYSTEM_STEP = 36;
inline constexpr double SYSTEM_STEP_BUTTON = 54;
inline constexpr Vec2 WIRE_FULL{33, 397};
inline constexpr Vec2 WIRE_MASK{36, 431};
inline constexpr Vec2 BOX_WIRE{31, 31};
inline constexpr double REACTOR_X = 12;
inline constexpr Vec2 REACTOR_BAR{28, 7};
inline constexpr double REACTOR_BAR_TOP = 686; // of the lowest bar
inline constexpr double REACTOR_PITCH = 9;
inline constexpr double REACTOR_BOTTOM = 696;
inline constexpr Vec2 POWER_BAR{16, 6};
inline constexpr double POWER_PITCH = 8;
inline constexpr double POWER_BAR_Y0 = 8;
inline constexpr double SHIELD_PAIR_GAP = 4;
inline constexpr Vec2 SUBSYSTEMS{1015, 633};
inline constexpr Vec2 SUBSYSTEM_BOX{1022, 667};
inline constexpr Vec2 SUBSYSTEM_LABEL{1102, 680};
inline constexpr double SUBSYSTEM_STEP = 36;

// Weapons and drones. "From the holder" where the holder's x follows its system box.
inline constexpr double ARMAMENT_Y = 607;
inline constexpr double HOLDER_X = 32;
inline constexpr Vec2 BOX_ORIGIN{16, 16}; // from the holder
inline constexpr double BOX_STEP = 97;
inline constexpr Vec2 BOX_SIZE{95, 39};
inline constexpr double LABEL_TAB_Y = 61;
inline constexpr Vec2 LABEL_TEXT{22, 60};
inline constexpr double AUTOFIRE_Y = 63;
/// Of the panel around the weapons or drones, which has room for 2 to 4.
constexpr double holder_width(int slots) { return 31 + BOX_STEP * (slots < 2 ? 2 : slots > 4 ? 4 : slots); }
constexpr double autofire_right(int weapon_slots) { return weapon_slots == 3 ? 311 : 408; }

// Colours that pieces share.
inline constexpr Color BUTTON_TEXT = Color::bytes(25, 49, 51);
inline constexpr Color BUTTON_TEXT_LIGHT = Color::bytes(40, 78, 82);
inline constexpr Color BUTTON_ON = Color::bytes(235, 245, 229);
inline constexpr Color RED_WARNING = Color::bytes(253, 84, 70);

// The enemy's window.
inline constexpr Rect ENEMY_FRAME{872, 45, 410, 555};
inline constexpr Rect ENEMY_VIEW{882, 54, 380, 529}; // of the ship in it
inline constexpr const char* ENEMY_MASK = "img/combatUI/box_hostiles_mask.png";
inline constexpr Color ENEMY_TINT{1.0f, 0.7f, 0.7f, 1};
inline constexpr Vec2 ENEMY_STATUS{889, 90};
inline constexpr Vec2 ENEMY_SYSTEMS{912, 515};
inline constexpr double ENEMY_SYSTEM_STEP = 30;
inline constexpr Vec2 ENEMY_INFO{1252, 80};
inline constexpr Rect ENEMY_FRAME_BOSS{752, 7, 523, 598};
inline constexpr Rect ENEMY_VIEW_BOSS{756, 11, 515, 590};
inline constexpr const char* ENEMY_MASK_BOSS = "img/combatUI/box_hostiles_boss_mask.png";
inline constexpr Vec2 ENEMY_STATUS_BOSS{764, 47};
inline constexpr Vec2 ENEMY_SYSTEMS_BOSS{832, 542};
inline constexpr Vec2 ENEMY_INFO_BOSS{1232, 42};

inline constexpr double WARNING_FLASH = 0.66; // seconds: on for the first half

/// Where the frame's top left lies on a larger view: centred, in whole pixels.
Vec2 frame_offset(Vec2 view_size);
/// The same for a node on a touch screen; (0, 0) with a mouse.
Vec2 frame_offset(const Node& node);
/// The whole view in the node's own pixels.
Rect cover_rect(const Node& node);
/// The x of each system's box, then of "weapons" and "drones". There is always one for "weapons": without any, where
/// drones stand or the first box would.
OrderedMap<SystemName, double> system_box_xs(const std::vector<SystemName>& ids,
                                             const std::vector<SystemName>& with_button, bool has_weapons,
                                             int weapon_slots, bool has_drones);
}
