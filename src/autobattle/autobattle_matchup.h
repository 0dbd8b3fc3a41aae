// Who fights whom in a round of the autobattle, where, and how strong both are. One generator gives one row of rounds.
#pragma once

#include "run/map/space_record.h"
#include "ship/difficulty.h"

#include <memory>
#include <string>
#include <string_view>

class Rng;
class ShipState;

struct Matchup {
    int level = 0; // sector, from 0
    Difficulty difficulty = Difficulty::NORMAL;
    std::shared_ptr<ShipState> left; // on the player's side
    std::string left_fleet;          // "PLAYER" for a ship that players fly
    std::shared_ptr<ShipState> right;
    std::string right_fleet;
    std::shared_ptr<SpaceRecord> space;
};

namespace AutobattleMatchup {
inline constexpr double PLAYER_CHANCE = 0.25;

/// Also sets the game's difficulty to the one drawn.
Matchup roll(Rng& rng, double player_chance = PLAYER_CHANCE);

std::string player_blueprint(Rng& rng);
/// A player's ship, grown as it might have on the way to that sector.
std::shared_ptr<ShipState> build_player_ship(std::string_view blueprint, int level, Rng& rng);
std::shared_ptr<ShipState> build_enemy(const std::string& blueprint, int level, Difficulty difficulty, Rng& rng);
/// It keeps the look and the habits of an enemy.
void to_player_side(ShipState& ship);
std::shared_ptr<SpaceRecord> backdrop(Rng& rng);
}
