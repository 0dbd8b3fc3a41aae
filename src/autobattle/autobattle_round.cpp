#include "autobattle/autobattle_round.h"

#include "combat/beam.h"
#include "combat/crew_ai.h"
#include "combat/ship_ai.h"
#include "core/numbers.h"
#include "core/text.h"
#include "gamedata/varn_data.h"
#include "kit/item_text.h"
#include "ship/ship_state.h"
#include "ship/weapon_state.h"

#include <algorithm>
#include <utility>

namespace {
constexpr double DESTROYED_WAIT = 7; // seconds
constexpr double CREW_WAIT = 4;
constexpr double TIMEOUT_WAIT = 3;
constexpr double ENTRY_SPREAD = 22; // degrees to either side
constexpr double BEAM_SPREAD = 160; // px to either side

}

double autobattle_ship_rotation(const ShipState& ship, bool on_left) {
    if (ship.player_art()) return 0;
    return on_left ? -PI / 2 : PI / 2;
}

AutobattleRound::AutobattleRound(Matchup match, uint64_t combat_seed, double round_seconds)
    : left(std::make_shared<ShipSpace>(match.left))
    , right(std::make_shared<ShipSpace>(match.right))
    , matchup(std::move(match))
    , round_time(round_seconds) {
    combat.rng.set_seed(combat_seed);
    combat.add_space(left, right);
    combat.add_space(right, left);
    command_left_ship();
    left_had_crew_ = combat.has_crew(true);
    right_had_crew_ = combat.has_crew(false);
    fired_ = hooks().listen(
        weapon_fired, "autobattle", 0,
        [this](ShipState& shooter, WeaponState& weapon, ShipState& target) { aim_volley(shooter, weapon, target); });
}

void AutobattleRound::command_left_ship() {
    ShipState& ship = *left->ship;
    ShipAI& ai = combat.add_ai(ship);
    combat.fighter_of(&ship)->crew_ai->ai_on = true;
    for (Fighter& fighter : combat.fighters) fighter.crew_ai->all_ai = true;
    if (!ship.player_art() || !ship.sys("teleporter") || ai.boarding_ai != ShipAI::NONE) return;
    const int crew = int(ship.own_crew().size());
    ai.boarding_ai = ShipAI::SABOTAGE;
    ai.crew_needed = crew - crew / 2;
}

void AutobattleRound::step(double seconds) {
    aim_new_beams(); // those of the last combat step
    if (end == End::NONE) {
        round_t += seconds;
        check_end();
    } else {
        end_timer -= seconds;
    }
    combat.step(seconds);
}

bool AutobattleRound::fighting() const {
    return end == End::NONE && !left->ship->is_destroyed() && !right->ship->is_destroyed();
}

// ---- The end -------------------------------------------------------------------------------------------------------

void AutobattleRound::check_end() {
    const auto say = [](const char* id, const ShipState& ship) {
        return filled_text(id, upper(varn_data().ship_class(ship.blueprint.name)));
    };
    for (const SpacePtr& space : {left, right})
        if (space->ship->is_destroyed())
            return finish(End::DESTROYED, say("autobattle_destroyed", *space->ship), DESTROYED_WAIT);
    for (bool players_side : {true, false}) {
        const bool had_crew = players_side ? left_had_crew_ : right_had_crew_;
        if (!had_crew || combat.has_crew(players_side)) continue;
        return finish(End::CREW, say("autobattle_crew_lost", players_side ? *left->ship : *right->ship), CREW_WAIT);
    }
    if (round_t >= round_time) finish(End::TIME, varn_data().tr_id("autobattle_draw"), TIMEOUT_WAIT);
}

void AutobattleRound::finish(End reason, std::string text, double wait_seconds) {
    end = reason;
    end_text = std::move(text);
    end_timer = wait_seconds;
}

// ---- Shots come from where the other ship is seen ------------------------------------------------------------------

double AutobattleRound::toward_opponent(const ShipSpace& space) const {
    const bool on_left = &space == left.get();
    const Vec2 on_screen(on_left ? 1 : -1, 0);
    return degrees(angle(rotated(on_screen, autobattle_ship_rotation(*space.ship, on_left))));
}

void AutobattleRound::aim_volley(const ShipState& shooter, WeaponState& weapon, const ShipState& target) {
    if (&shooter != left->ship.get() && &shooter != right->ship.get()) return;
    const ShipSpace& space = &target == left->ship.get() ? *left : *right;
    const double drawn = wrapped(weapon.volley_entry_angle, 360.0) / 360; // 0 to 1
    weapon.volley_entry_angle = wrapped(toward_opponent(space) + (2 * drawn - 1) * ENTRY_SPREAD, 360.0);
}

void AutobattleRound::aim_new_beams() {
    std::erase_if(aimed_beams_, [](const Handle<Shot>& beam) { return !beam; });
    for (const ShotPtr& shot : combat.projectiles) {
        auto* beam = dynamic_cast<Beam*>(shot.get());
        if (!beam || !beam->current_space || beam->current_space == beam->source_space) continue;
        if (std::count(aimed_beams_.begin(), aimed_beams_.end(), shot.get()) > 0) {
            join_halves(*beam); // its first half sways
            continue;
        }
        const Vec2 away = from_angle(radians(toward_opponent(*beam->current_space)));
        const double aside = combat.rng.real(-BEAM_SPREAD, BEAM_SPREAD);
        beam->sub_start =
            beam->current_space->ship->shield_center + away * Beam::SIDE_DISTANCE + Vec2(-away.y, away.x) * aside;
        aimed_beams_.emplace_back(shot);
        join_halves(*beam);
    }
}

/// The rules see no difference: both starts lie outside the shield.
void AutobattleRound::join_halves(Beam& beam) const {
    if (!seen) return;
    const auto start = seen->across(beam.source_space.get() == left.get(), beam.mount, beam.heading);
    if (start && !beam.current_space->ship->inside_shield(*start)) beam.sub_start = *start;
}
