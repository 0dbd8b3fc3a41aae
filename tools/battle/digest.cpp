#include "digest.h"

#include "combat/combat.h"
#include "core/hash.h"
#include "ship/crew/crew_member.h"
#include "ship/drone.h"
#include "ship/ship_environment.h"
#include "ship/ship_state.h"
#include "ship/system_state.h"
#include "ship/weapon_state.h"

#include <string>

namespace {
class Digest {
  public:
    template <class T> void add(const T& value) {
        static_assert(std::is_arithmetic_v<T>);
        bytes_.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void add(Vec2 point) {
        add(point.x);
        add(point.y);
    }
    void add(const Rng& rng) { add(rng.state()); }
    void add(const ShipState& ship);
    uint64_t number() const { return hash64(bytes_); }

  private:
    std::string bytes_;
};

void Digest::add(const ShipState& ship) {
    for (int n : {ship.hull, ship.shield_layers, ship.super_shield, ship.missiles(), ship.drone_parts()}) add(n);
    add(ship.rng);
    for (const auto& [key, system] : ship.systems)
        for (int n : {system->power, system->battery, system->damage}) add(n);
    for (const WeaponPtr& weapon : ship.weapons) add(weapon->charge);
    for (const DronePtr& drone : ship.drones) add(drone->pos);
    for (const CrewPtr& member : ship.crew) {
        add(member->pos);
        add(member->hp);
    }
    for (const auto& [room, air] : ship.env->oxygen) add(air);
}
}

uint64_t digest_of(const Combat& combat) {
    Digest digest;
    digest.add(combat.rng);
    for (const Fighter& fighter : combat.fighters) digest.add(fighter.ship());
    for (const ShotPtr& shot : combat.projectiles) digest.add(shot->position);
    return digest.number();
}
