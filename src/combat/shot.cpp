#include "combat/shot.h"

#include "ship/ship_state.h"
#include "ship/weapon_state.h"

Damage Shot::damage_of(const WeaponState& weapon, const ShipState& firing) {
    Damage packet = weapon.make_damage();
    packet.owner = firing.is_player ? Side::PLAYER : Side::ENEMY;
    return packet;
}

bool Shot::at_peace(const Handle<ShipState>& owner, const ShipState& target) {
    return owner && !(owner->hostile && target.hostile);
}
