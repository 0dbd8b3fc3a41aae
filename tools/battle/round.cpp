#include "round.h"

#include "combat/beam.h"
#include "combat/crew_ai.h"
#include "combat/trace.h"
#include "digest.h"
#include "ship/ship_state.h"
#include "witness.h"

namespace {
constexpr double STEP = 1.0 / 60; // seconds

/// Everything that outlives a battle begins anew, so that each can be repeated alone.
uint64_t begin_anew(uint64_t seed) {
    global_rng().set_seed(seed);
    Beam::next_side = 0;
    Trace::game_time = 0;
    return seed;
}

/// Ships made for the player stay as they are; all others change sides.
ShipPtr left_ship(const std::string& name) {
    const bool made_for_player = name.starts_with("PLAYER_SHIP");
    const ShipPtr ship = ShipState::create(name, made_for_player);
    ship->is_player = ship->ai_driven = true;
    ship->enemy_art = !made_for_player;
    for (const CrewPtr& member : ship->crew) member->player_owned = true;
    ship->crew_changed();
    return ship;
}
}

Round::Round(const std::string& left, const std::string& right, uint64_t seed) {
    combat_.rng.set_seed(begin_anew(seed));
    left_ = left_ship(left);
    right_ = ShipState::create(right, false);
    const auto left_space = std::make_shared<ShipSpace>(left_);
    const auto right_space = std::make_shared<ShipSpace>(right_);
    combat_.add_space(left_space, right_space);
    combat_.add_space(right_space, left_space);
    combat_.add_ai(*left_);
    for (Fighter& fighter : combat_.fighters) fighter.crew_ai->ai_on = fighter.crew_ai->all_ai = true;
    left_had_crew_ = !crew_lost(true);
    right_had_crew_ = !crew_lost(false);
}

bool Round::crew_lost(bool players) const {
    if (!(players ? left_ : right_)->clone_queue.empty()) return false;
    for (const Fighter& fighter : combat_.fighters)
        for (const CrewPtr& member : fighter.ship().crew)
            if (member->is_alive() && !member->is_drone() && member->player_owned == players) return false;
    return true;
}

std::string Round::end() const {
    if (left_->destroyed_done() || (left_had_crew_ && crew_lost(true))) return "right wins";
    if (right_->destroyed_done() || (right_had_crew_ && crew_lost(false))) return "left wins";
    return seconds_ >= LONGEST ? "draw" : "";
}

RoundResult Round::play() {
    Witness witness(combat_);
    RoundResult result;
    while ((result.end = end()).empty() && result.fault.empty()) {
        combat_.step(STEP);
        seconds_ += STEP;
        result.fault = witness.look();
    }
    result.seconds = seconds_;
    result.digest = digest_of(combat_);
    return result;
}
