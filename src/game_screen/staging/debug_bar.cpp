#include "game_screen/staging/debug_bar.h"

#include "combat/combat.h"
#include "core/format.h"
#include "game_screen/fight_setup.h"
#include "game_screen/game_menus.h"
#include "game_screen/game_screen.h"
#include "game_screen/staging/debug_actions.h"
#include "game_screen/staging/debug_tests.h"
#include "game_screen/staging/scenario.h"
#include "game_screen/view_placement.h"
#include "kit/hud_layout.h"
#include "kit/plain_button.h"
#include "kit/plain_menu.h"
#include "ship/ship_state.h"
#include "ship/system_state.h"

namespace {
constexpr double USUAL = 100, WIDE = 220; // widths of buttons in pixels
constexpr double BELOW_BAR = 52;          // y of the menu in pixels
constexpr int SHIELD_STEPS = 5;           // the button for shields sets 0 to 4 layers
constexpr int SENSOR_STEPS = 4;           // the button for sensors sets the levels 1 to 4

int sensors_of(const ShipState& ship) {
    const SystemState* sensors = ship.sys("sensors");
    return sensors ? sensors->get_level() : 0;
}
}

DebugBar::DebugBar(GameScreen& screen)
    : screen_(screen)
    , menu_(&add<PlainMenu>()) {
    menu_->set_size(HudLayout::FRAME);
    add_buttons();
}

/// `add_button` gets the button's width, its label (empty if `update` sets it) and what a click does.
void DebugBar::add_buttons() {
    const auto show_ship = [this](bool enemy) {
        screen_.showing_enemy = enemy;
        apply_view(screen_);
    };
    pause_ = &add_button(USUAL, "", [this] { screen_.toggle_pause(); });
    view_ = &add_button(180, "", [this] {
        screen_.single_view = !screen_.single_view;
        apply_view(screen_);
    });
    ours_ = &add_button(USUAL, "My ship", [show_ship] { show_ship(/*enemy=*/false); });
    theirs_ = &add_button(USUAL, "Enemy", [show_ship] { show_ship(/*enemy=*/true); });
    add_button(USUAL, "Restart", [this] { screen_.restart(); });
    shields_ = &add_button(WIDE, "", [this] {
        int& layers = scenario().enemy_shield_layers;
        layers = (layers + 1) % SHIELD_STEPS; // 0 after the highest number
        screen_.enemy->set_shield_layers_max(layers);
        shields_changed_ = true;
    });
    sensors_ = &add_button(150, "", [this] {
        scenario().sensors_level = sensors_of(*screen_.ship) % SENSOR_STEPS + 1; // 1 after the highest level
        DebugActions::force_sensors(*screen_.ship, scenario().sensors_level);
    });
    tests_ = &add_button(110, "Tests ▾", [this] { menu_->open({tests_->position.x, BELOW_BAR}, test_items(screen_)); });
    add_button(USUAL, "Options", [this] { open_mod_options(screen_); });
}

void DebugBar::update(double seconds) {
    pause_->label = screen_.combat->paused ? "Resume" : "Pause";
    view_->label = screen_.single_view ? "View: one at a time" : "View: side by side";
    ours_->visible = theirs_->visible = screen_.single_view;
    // Enemies of runs, and of battles that the title started, keep their own shields until this button is used.
    const bool own_shields = (screen_.run || is_title_battle(screen_)) && !shields_changed_;
    shields_->label =
        own_shields ? "Enemy shields: ship" : formatted("Enemy shields: %d", scenario().enemy_shield_layers);
    sensors_->label = formatted("Sensors: %d", sensors_of(*screen_.ship));
    DeveloperBar::update(seconds);
}

bool DebugBar::hit(Vec2 canvas_point) const { return menu_->visible || DeveloperBar::hit(canvas_point); }
