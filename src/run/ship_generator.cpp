#include "run/ship_generator.h"

namespace ShipGenerator {
int start_level(std::string_view, int) { return 0; }
std::string random_race(const RarityTable&, Rng&) { return {}; }
}
