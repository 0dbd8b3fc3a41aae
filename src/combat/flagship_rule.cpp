#include "combat/flagship_rule.h"

namespace FlagshipRule {
std::string blueprint_name(int, int, bool) { return {}; }
std::vector<int> stage_crew(int, const std::vector<int>&, int) { return {}; }
std::shared_ptr<ShipState> build(int, int, bool, const std::vector<int>&) { return {}; }
int stage_of(const ShipState*) { return 0; }
bool invincible(const ShipState*) { return false; }
void start_timer(BossFight&, Rng&) {}
bool incoming_fire(const BossFight&) { return false; }
std::string loop(BossFight&, ShipState&, double, Rng&, int) { return {}; }
std::vector<int> crew_counts(ShipState&) { return {}; }
void prepare_super_barrage(ShipState&, Rng&) {}
void prepare_super_drones(ShipState&, int, Rng&) {}
std::vector<std::shared_ptr<Drone>> super_drones(const ShipState*) { return {}; }
std::vector<std::shared_ptr<Drone>> deployed_super_drones(const ShipState*) { return {}; }
std::vector<SuperDroneRecord> save_super_drones(ShipState&) { return {}; }
void load_super_drones(ShipState&, const std::vector<SuperDroneRecord>&) {}
void tick_super_drones(ShipState&) {}
bool stalemate(BossFight&, ShipState&, ShipState*, double) { return false; }
}
