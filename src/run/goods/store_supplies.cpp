#include "run/goods/store_supplies.h"

#include "gamedata/run_tuning.h"
#include "ship/ship_state.h"

#include <algorithm>

constinit const std::array<Supply, 3> SUPPLIES{
    {{StoreCode::FUEL, "fuel", &StoreTuning::fuel, &ShipState::fuel, &ShipState::set_fuel},
     {StoreCode::MISSILES, "missiles", &StoreTuning::missiles, &ShipState::missiles, &ShipState::set_missiles},
     {StoreCode::DRONES, "drones", &StoreTuning::droneparts, &ShipState::drone_parts, &ShipState::set_drone_parts}}};

namespace {
template <class Test> const Supply* find(Test test) {
    const auto found = std::find_if(SUPPLIES.begin(), SUPPLIES.end(), test);
    return found == SUPPLIES.end() ? nullptr : &*found;
}
}

const Supply* supply_at(int code) {
    return find([&](const Supply& supply) { return supply.code == code; });
}

const Supply* supply_called(std::string_view name) {
    return find([&](const Supply& supply) { return supply.name == name; });
}
