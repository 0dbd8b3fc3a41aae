// The boss flagship: its three ships, the surges of its power, and how it leaves a fight that nobody can leave.
#pragma once

#include "ship/difficulty.h"
#include "ship/varn_drive.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class Drone;
class Rng;
class ShipState;

/// The flagship's clock of surges and of a fight that nobody can leave. Part of the run, saved with it.
struct BossFight {
    int stage = 1;
    double power_time = 0;        // seconds since the last surge
    double power_goal = 30;       // seconds at which the next one comes
    int power_count = 0;          // surges of this stage
    std::vector<int> crew_counts; // living flagship crew by room
    double stalemate = 0;         // seconds
    std::optional<int> last_hull; // at the last look; none before the first
    bool escaping = false;
    double escape_timer = VarnDrive::ESCAPE_SECONDS; // left
};

template <class V> void fields(V& v, BossFight& f) {
    v("stage", f.stage);
    v("power_time", f.power_time);
    v("power_goal", f.power_goal);
    v("power_count", f.power_count);
    v("crew_counts", f.crew_counts);
    v("stalemate", f.stalemate);
    v("last_hull", f.last_hull);
    v("escaping", f.escaping);
    v("escape_timer", f.escape_timer);
}

struct SuperDroneRecord {
    std::string name;
    bool deployed = false;
    bool dead = false;
    bool powered = false;
    int lifespan = 2; // shots
};

template <class V> void fields(V& v, SuperDroneRecord& r) {
    v("name", r.name);
    v("deployed", r.deployed);
    v("dead", r.dead);
    v("powered", r.powered);
    v("lifespan", r.lifespan);
}

namespace FlagshipRule {
inline constexpr int SUPER_DRONES = 7;

/// Name of the ship blueprint of a stage (1 to 3); `qe` is the extended content set.
std::string blueprint_name(int stage, Difficulty difficulty, bool qe);
/// Crew by room number: fixed in the first stage, later the survivors of the one before.
std::vector<int> stage_crew(int stage, const std::vector<int>& counts, int room_numbers);
/// None when the data lacks every ship of the stage.
std::shared_ptr<ShipState> build(int stage, Difficulty difficulty, bool qe, const std::vector<int>& counts);
/// 0 for none and for ships that are no flagship.
int stage_of(const ShipState* ship);
/// The first two stages jump away instead of exploding.
bool invincible(const ShipState* ship);

/// What a surge of its power brings.
enum class Surge { NONE, DRONES, SHIELD, BARRAGE };

void start_timer(BossFight& fight, Rng& rng);
/// A surge comes within seconds.
bool incoming_fire(const BossFight& fight);
/// One live step, and the surge that came in it.
Surge loop(BossFight& fight, ShipState& flagship, double seconds, Rng& rng, Difficulty difficulty);
std::vector<int> crew_counts(const ShipState& flagship);
void prepare_super_barrage(ShipState& flagship, Rng& rng);
void prepare_super_drones(ShipState& flagship, Difficulty difficulty, Rng& rng);

std::vector<std::shared_ptr<Drone>> super_drones(const ShipState* ship);
std::vector<std::shared_ptr<Drone>> deployed_super_drones(const ShipState* ship);
std::vector<SuperDroneRecord> save_super_drones(const ShipState& ship);
void load_super_drones(ShipState& ship, const std::vector<SuperDroneRecord>& saved);
/// Clears away those that are spent.
void tick_super_drones(ShipState& flagship);

/// True when the flagship should jump away.
bool stalemate(BossFight& fight, ShipState& flagship, ShipState* player, double seconds);
}
