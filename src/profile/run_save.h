// What the save of a campaign holds: the run, both ships, and what started it. The file itself is `profile/save_game.h`.
#pragma once

#include "core/hooks.h"
#include "core/value.h"
#include "run/run_setup.h"

#include <memory>
#include <optional>
#include <string>

class Combat;
class RunState;

/// A saved campaign goes on.
inline constexpr Event<RunState&> run_loaded{"run_loaded"};

namespace RunSave {
inline constexpr int VERSION = 1;
inline constexpr const char* KIND = "halcyra-run";

/// `fight` is that of the run's place, as `begin_fight` made it, or none. What the player pays for in the ship screen
/// counts as bought.
Value build(RunState& run, Combat* fight = nullptr, const std::optional<RunSetup>& setup = std::nullopt);
/// Why it cannot go on, for the player: this program cannot read it, it is damaged, or the game data lacks something of
/// it. Empty when it can.
std::string problem_of(const Value& saved);
/// None, with the reason in the log, and nothing changed when there is such a problem.
std::shared_ptr<RunState> restore(const Value& saved);
/// The run and its ship, only to be counted: the campaign of a save without such a problem is given up.
std::shared_ptr<RunState> read_to_close(const Value& saved);
std::optional<RunSetup> setup_of(const Value& saved);
/// The player's ship, and whoever is met here, join a new fight. The first one after `restore` goes on as it was saved.
void begin_fight(RunState& run, Combat& fight);
}
