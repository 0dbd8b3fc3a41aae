#include "game_screen/debug_bar.h"

#include "combat/combat.h"
#include "core/format.h"
#include "game_screen/debug_tests.h"
#include "game_screen/game_screen.h"
#include "game_screen/scenario.h"
#include "game_screen/test_actions.h"
#include "game_screen/view_placement.h"
#include "kit/hud_layout.h"
#include "kit/plain_button.h"
#include "kit/plain_menu.h"
#include "ship/ship_state.h"
#include "title/game_start.h"

namespace {
constexpr double MARGIN = 4, GAP = 10, HEIGHT = 44; // pixels
constexpr double TEXT_PX = 18;
constexpr double USUAL = 130, WIDE = 220;
constexpr Rect OPEN{1226, 2, 50, 18};
constexpr double OPEN_ALPHA = 0.45;
constexpr int SHIELD_STEPS = 5, SENSOR_STEPS = 4; // shields begin at 0, sensors at 1

/// The dark ground of the buttons.
class Row : public Widget {
    void draw(Canvas& canvas) override { canvas.fill({{}, size()}, BLACK.with_alpha(0.8)); }
};

int sensors_of(const ShipState& ship) {
    const SystemState* sensors = ship.sys("sensors");
    return sensors ? sensors->get_level() : 0;
}
}

DebugBar::DebugBar(GameScreen& screen)
    : screen_(screen)
    , row_(&add<Row>())
    , open_(&add<PlainButton>("DEBUG"))
    , menu_(&add<PlainMenu>()) {
    mouse = Mouse::IGNORE;
    set_size(HudLayout::FRAME);
    row_->visible = game_start().debug_visible;
    open_->place(OPEN);
    open_->tint = WHITE.with_alpha(OPEN_ALPHA);
    open_->clicked.connect(*this, [this] { toggle(); });
    menu_->set_size(HudLayout::FRAME);
    add_buttons();
}

PlainButton& DebugBar::add_button(double width, std::function<void()> act) {
    PlainButton& button = row_->add<PlainButton>("");
    button.set_size({width, HEIGHT});
    button.text_px = TEXT_PX;
    button.clicked.connect(*this, std::move(act));
    return button;
}

void DebugBar::add_buttons() {
    const auto look_at = [this](bool enemy) {
        screen_.showing_enemy = enemy;
        apply_view(screen_);
    };
    pause_ = &add_button(USUAL, [this] { screen_.toggle_pause(); });
    view_ = &add_button(180, [this] {
        screen_.single_view = !screen_.single_view;
        apply_view(screen_);
    });
    ours_ = &add_button(USUAL, [look_at] { look_at(false); });
    theirs_ = &add_button(USUAL, [look_at] { look_at(true); });
    add_button(USUAL, [this] { screen_.restart(); }).label = "Restart";
    shields_ = &add_button(WIDE, [this] {
        int& layers = scenario().enemy_shield_layers;
        layers = (layers + 1) % SHIELD_STEPS;
        screen_.enemy->set_shield_layers_max(layers);
    });
    sensors_ = &add_button(150, [this] {
        scenario().sensors_level = sensors_of(*screen_.ship) % SENSOR_STEPS + 1;
        TestActions::force_sensors(*screen_.ship, scenario().sensors_level);
    });
    tests_ = &add_button(110, [this] { menu_->open({tests_->position.x, HEIGHT + 2 * MARGIN}, test_items(screen_)); });
    ours_->label = "My ship";
    theirs_->label = "Enemy";
    tests_->label = "Tests ▾";
}

void DebugBar::update(double) {
    pause_->label = screen_.combat->paused ? "Resume" : "Pause";
    view_->label = screen_.single_view ? "View: one at a time" : "View: side by side";
    ours_->visible = theirs_->visible = screen_.single_view;
    shields_->label =
        screen_.run ? "Enemy shields: ship" : formatted("Enemy shields: %d", scenario().enemy_shield_layers);
    sensors_->label = formatted("Sensors: %d", sensors_of(*screen_.ship));
    line_up();
}

void DebugBar::line_up() {
    Vec2 at(MARGIN, MARGIN);
    for (const std::shared_ptr<Node>& button : row_->children()) {
        if (!button->visible) continue;
        button->position = at;
        at.x += button->as_widget()->size().x + GAP;
    }
    row_->set_size({at.x - GAP + MARGIN, HEIGHT + 2 * MARGIN});
}

void DebugBar::show(bool on) { game_start().debug_visible = row_->visible = on; }

bool DebugBar::hit(Vec2 canvas_point) const {
    const Vec2 at = canvas_transform().inverse() * canvas_point;
    return menu_->visible || open_->rect().contains(at) || (row_->visible && row_->rect().contains(at));
}
