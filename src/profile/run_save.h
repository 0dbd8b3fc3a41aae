// What the save of a campaign holds: the run, both ships, and what started it. The file itself is `profile/save_game.h`.
#pragma once

#include "core/hooks.h"
#include "core/value.h"
#include "run/run_setup.h"

#include <memory>
#include <optional>

class RunState;
class ShipState;

/// A saved campaign goes on.
inline constexpr Event<RunState&> run_loaded{"run_loaded"};

namespace RunSave {
inline constexpr int VERSION = 1;
inline constexpr const char* KIND = "halcyra-run";

/// `enemy` is the ship of the current encounter, or none. What the player pays for in the ship screen counts as bought.
Value build(RunState& run, ShipState* enemy = nullptr, const std::optional<RunSetup>& setup = std::nullopt);
/// Whether this program can read it.
bool is_ours(const Value& saved);
/// None, and nothing changed, when the save lacks its run or its ship, or the game data lacks that ship.
std::shared_ptr<RunState> restore(const Value& saved);
std::optional<RunSetup> setup_of(const Value& saved);
/// Like `RunState::build_enemy_ship`; the first time after `restore` the ship is as it was saved.
std::shared_ptr<ShipState> take_enemy_ship(RunState& run);
}
