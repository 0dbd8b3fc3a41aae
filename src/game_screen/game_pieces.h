// What one build of the game screen made: the fight, its views and the whole HUD. All of it goes at once when the ship
// arrives at another beacon or meets another enemy, and the next build begins with a fresh set.
//
// Any piece may be missing. Nodes belong to the tree below the screen; their order there says who covers whom.
#pragma once

#include "game_screen/built_for.h"

#include <memory>

class AimCursor;
class AsteroidLayers;
class Combat;
class CommandHud;
class ConfirmWindow;
class CrewControl;
class CrewRosterHud;
class DebugBar;
class DronePanel;
class EndBox;
class EnemyWindow;
class EventBox;
class FlagshipHud;
class HazardHud;
class InputProfile;
class Layer;
class ModOptionsWindow;
class OptionsWindow;
class PauseMenuView;
class PauseOverlay;
class RunEndBox;
class ScreenShake;
class SectorMapView;
class ShipScreen;
class ShipState;
class ShipStatusHud;
class Space;
class SpaceBackdrop;
class StarMapView;
class StatsView;
class StoreView;
class SystemsBar;
class WeaponControl;
class WeaponPanel;
class Widget;

struct GamePieces {
    // The fight.
    std::shared_ptr<Combat> combat;
    std::shared_ptr<ShipState> ship;
    /// Without an enemy an empty hull stands in for it, hidden and outside the fight.
    std::shared_ptr<ShipState> enemy;
    std::shared_ptr<CrewControl> crew_control;
    std::shared_ptr<WeaponControl> weapon_control;
    bool has_enemy = true;
    bool victory_shown = false; // the enemy is gone, destroyed or escaped
    bool game_over_shown = false;
    BuiltFor built_for; // in a run

    // Both sides, from back to front.
    Widget* hud_root = nullptr; // the 1280x720 frame on the layer of the HUD
    SpaceBackdrop* space_backdrop = nullptr;
    AsteroidLayers* asteroid_layers = nullptr;
    Space* player_space = nullptr;
    AsteroidLayers* asteroid_front = nullptr;
    EnemyWindow* enemy_window_back = nullptr;
    Space* enemy_space = nullptr;

    // The HUD.
    CommandHud* command_hud = nullptr;
    EnemyWindow* enemy_window = nullptr;
    CrewRosterHud* crew_list = nullptr;
    SystemsBar* systems_bar = nullptr;
    WeaponPanel* weapon_panel = nullptr;
    DronePanel* drone_panel = nullptr;
    PauseOverlay* pause_overlay = nullptr;
    ShipStatusHud* ship_status = nullptr;

    // Windows over it. Those in the second row are there in a run only.
    EndBox* end_box = nullptr;
    ConfirmWindow* leave_crew = nullptr;

    std::shared_ptr<InputProfile> input_profile; // the player's way to the run
    HazardHud* hazard_hud = nullptr;
    FlagshipHud* flagship_hud = nullptr;
    Widget* focus_dim = nullptr; // darkens the ships below a window
    EventBox* event_box = nullptr;
    StarMapView* star_map_view = nullptr;
    SectorMapView* sector_map_view = nullptr;
    StoreView* store_view = nullptr;
    ShipScreen* ship_screen = nullptr;
    RunEndBox* run_end_box = nullptr;
    StatsView* records = nullptr;

    // Beside the HUD.
    ScreenShake* screen_shake = nullptr;
    AimCursor* aim_cursor = nullptr;
    Layer* debug_layer = nullptr;
    DebugBar* debug_bar = nullptr;
    PauseMenuView* pause_menu = nullptr;
    OptionsWindow* game_options_window = nullptr;
    ModOptionsWindow* mod_options = nullptr;
};
