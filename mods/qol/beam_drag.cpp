#include "beam_drag.h"

#include "battle/space.h"
#include "engine/canvas.h"
#include "engine/tree.h"
#include "game_screen/game_screen.h"
#include "hud/armament/weapon_box.h"
#include "hud/hand/crew_control.h"
#include "hud/hand/weapon_control.h"
#include "kit/input_mode.h"
#include "mod/settings.h"
#include "run/run_state.h"
#include "settings_list.h"
#include "ship/ship_state.h"

#include <algorithm>
#include <utility>

namespace {
// Pixels of the canvas, for mouse and finger.
double reach() { return by_touch() ? 32 : 12; }
double slop() { return by_touch() ? 10 : 3; }
constexpr float FAINT = 0.35f; // opacity at the end of a line
constexpr double HALF_LINE = 9;

double distance_to_line(Vec2 p, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const double square = dot(way, way);
    const double share = square > 0 ? std::clamp(dot(p - from, way) / square, 0.0, 1.0) : 0;
    return distance(p, from + way * share);
}

/// A finger on the enemy's ship sends there whoever is selected.
bool sends_crew(const GameScreen& screen) { return by_touch() && !screen.crew_control->selected_crew().empty(); }

/// Whether the point lies on the enemy's ship and nothing else wants it.
bool on_enemy(const GameScreen& screen, Vec2 at) {
    return !sends_crew(screen) && screen.has_enemy && !screen.weapons_armed() && !screen.weapon_control->beam_ship &&
           !screen.enemy->is_destroyed() && screen.enemy_hostile() && screen.enemy_space->shown() &&
           screen.tree()->input().widget_at(at) == screen.enemy_space;
}

/// The slot of the aimed beam whose line lies nearest; -1 when none is in reach.
int line_at(const GameScreen& screen, Vec2 at) {
    if (!on_enemy(screen, at)) return -1;
    int slot = -1;
    double nearest = reach();
    for (int i = 0; i < int(screen.ship->weapons.size()); ++i) {
        const WeaponState& weapon = *screen.ship->weapons[size_t(i)];
        if (!weapon.is_beam() || !weapon.has_target() || weapon.target_ship != screen.enemy.get()) continue;
        const double away = distance_to_line(at, screen.world_to_screen(*screen.enemy, weapon.target_point),
                                             screen.world_to_screen(*screen.enemy, weapon.target_point2));
        if (away > nearest) continue;
        nearest = away;
        slot = i;
    }
    return slot;
}
}

FilterAnswer<InputEvent> BeamDrag::use_input(const InputEvent& event, GameScreen& screen, const InputEvent& raw) {
    if (playing_again_) return {};
    if (!held_) return begin(screen, event, raw) ? FilterAnswer<InputEvent>(CANCEL) : FilterAnswer<InputEvent>();
    if (held_->screen != &screen) {
        cancel();
        return {};
    }
    switch (event.kind) {
    case InputKind::MOTION: move_to(event.at); return CANCEL;
    case InputKind::BUTTON:
        if (event.is_release(MouseButton::LEFT)) release(event, raw);
        if (event.is_press(MouseButton::RIGHT)) cancel();
        return CANCEL;
    case InputKind::TOUCH:
    case InputKind::DRAG:
        if (event.finger > 0) return CANCEL; // the first one comes again, as the mouse
        return {};
    case InputKind::KEY: return {};
    }
    return {};
}

bool BeamDrag::begin(GameScreen& screen, const InputEvent& event, const InputEvent& raw) {
    if (!event.is_press(MouseButton::LEFT) || !settings().on(DRAG_ON)) return false;
    const int slot = line_at(screen, event.at);
    if (slot < 0) return false;
    const WeaponState& weapon = *screen.ship->weapons[size_t(slot)];
    held_ = Held{.screen = Handle<GameScreen>(&screen),
                 .slot = slot,
                 .target = weapon.target_ship,
                 .line = {weapon.target_point, weapon.target_point2},
                 .press = event.at,
                 .grab = screen.screen_to_world(*screen.enemy, event.at),
                 .event = raw};
    return true;
}

void BeamDrag::move_to(Vec2 at) {
    held_->moved |= distance(at, held_->press) > slop();
    if (held_->moved && is_valid()) held_->offset = held_->screen->screen_to_world(*held_->target, at) - held_->grab;
}

void BeamDrag::release(const InputEvent& event, const InputEvent& raw) {
    move_to(event.at);
    if (!held_->moved) return play_again(raw);
    if (is_valid() && held_->target->room_at(line().start) >= 0) aim();
    cancel();
}

void BeamDrag::aim() const {
    WeaponControl& weapons = *held_->screen->weapon_control;
    const bool other_than_usual = weapons.ship.autofire != weapons.weapon(held_->slot)->autofire;
    weapons.armed = held_->slot;
    if (!weapons.aim_beam(*held_->target, line().start, line().end, other_than_usual)) weapons.armed = -1;
}

void BeamDrag::play_again(const InputEvent& release) {
    const Handle<GameScreen> screen = held_->screen;
    const InputEvent press = held_->event;
    cancel();
    if (!screen || !screen->tree()) return;
    screen->tree()->defer([this, screen, press, release] {
        if (!screen || !screen->tree()) return;
        playing_again_ = true;
        for (InputEvent event : {press, release}) {
            event.handled = event.stopped = false;
            if (screen && screen->tree()) screen->tree()->input().push(event);
        }
        playing_again_ = false;
    });
}

bool BeamDrag::is_valid() const {
    const GameScreen* screen = held_->screen.get();
    const ShipState* target = held_->target.get();
    if (!screen || !screen->weapon_control || !target || target != screen->enemy.get()) return false;
    const auto weapon = screen->weapon_control->weapon(held_->slot);
    return weapon && weapon->is_beam() && weapon->powered && !target->is_destroyed() && screen->enemy_hostile() &&
           !screen->menu_open() && !(screen->run && screen->run->modal());
}

void BeamDrag::preview(GameScreen& screen, Space& enemy_view) {
    if (!held_ || held_->screen != &screen) return;
    if (!settings().on(DRAG_ON) || !is_valid()) return cancel();
    const auto weapon = screen.weapon_control->weapon(held_->slot);
    enemy_view.beam_preview = {line().start, line().end};
    enemy_view.beam_preview_color = weapon->bp.color;
    enemy_view.beam_preview_auto = weapon->autofire;
    std::erase_if(enemy_view.aim_marks, [this](const AimMark& mark) { return mark.slot == held_->slot; });
}

FilterAnswer<ArmedLook> BeamDrag::box_look(const WeaponBox& box, const WeaponControl& weapons) const {
    if (!held_ || !held_->screen || box.index != held_->slot) return {};
    if (held_->screen->weapon_control.get() != &weapons) return {};
    const auto weapon = weapons.weapon(held_->slot);
    return ArmedLook{true, weapon && weapon->autofire};
}

FilterAnswer<bool> BeamDrag::draw_line(Canvas& canvas, const std::shared_ptr<const Texture>& picture, int length,
                                       bool reversed) {
    if (!settings().group_enabled(G_BEAM_DRAG)) return {};
    Color start = WHITE, end = WHITE.with_alpha(FAINT);
    if (reversed) std::swap(start, end);
    const Corner corners[] = {{{-1, -HALF_LINE}, start, {0, 0}},
                              {{length - 1.0, -HALF_LINE}, end, {1, 0}},
                              {{length - 1.0, HALF_LINE}, end, {1, 1}},
                              {{-1, HALF_LINE}, start, {0, 1}}};
    canvas.polygon(corners, picture);
    return true;
}
