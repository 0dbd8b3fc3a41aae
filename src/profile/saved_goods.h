// What a saved campaign names of the game data. Another copy of the game, or one mod less, may lack some of it.
#pragma once

#include <string>
#include <vector>

class RunState;
class Value;

/// What the data lacks of both ships, all aboard and the cargo, as players call it: "weapon Burst Lance".
std::vector<std::string> lacked_goods(const Value& saved);
/// The entry of a save for what its own data lacked: game data may well give away what it does not have.
inline constexpr const char* LACKED_GOODS = "lacked_goods";
/// What is lacking since the campaign was saved.
std::vector<std::string> missing_goods(const Value& saved);
/// Stores and ships that were left behind go on without what is lacking, with a line in the log for each.
void drop_missing_goods(RunState& run);
