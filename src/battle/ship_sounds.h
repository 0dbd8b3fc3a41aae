// The sounds that go on aboard for as long as somebody makes them: repairs, fires, fists. Each is a loop whose loudness
// follows how many there are (see `SoundBoard::update_sound_loop`).
#pragma once

#include <string_view>
#include <vector>

class CrewMember;
class ShipState;

struct CrewLoopCounts {
    int extinguish = 0, healing = 0, repair = 0, shrike_repair = 0;
    bool operator==(const CrewLoopCounts&) const = default;
};

/// All 0 unless it is the player's ship.
CrewLoopCounts crew_loop_counts(const ShipState& ship);
/// The loop that this member feeds while it repairs; empty for races that do so in silence.
std::string_view unique_repairing(const CrewMember& who);
/// 0 unless it is the player's ship.
int fire_count(const ShipState& ship);
int brawl_count(const std::vector<const ShipState*>& ships);

/// Every frame. While the battle pauses, all but the distress call wait. Any of the ships may be none.
void update_loops(const ShipState* player, const std::vector<const ShipState*>& ships, bool paused);
/// When the battle is left.
void stop_loops();
