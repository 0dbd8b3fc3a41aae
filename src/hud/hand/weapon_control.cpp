#include "hud/hand/weapon_control.h"

#include "gamedata/varn_data.h"
#include "ship/ship_state.h"
#include "ship/weapon_state.h"

WeaponPtr WeaponControl::weapon(int slot) const {
    return slot >= 0 && slot < int(ship.weapons.size()) ? ship.weapons[size_t(slot)] : nullptr;
}

bool WeaponControl::armed_is_beam() const {
    const WeaponPtr weapon = armed_weapon();
    return weapon && weapon->is_beam();
}

bool WeaponControl::armed_can_target_self() const {
    const WeaponPtr weapon = armed_weapon();
    return weapon && weapon->is_bomb();
}

void WeaponControl::notify(WeaponAnswer answer, std::string_view sound) const {
    if (message) message(answer, sound);
}

// ---- Power and slots -----------------------------------------------------------------------------------------------

void WeaponControl::select(int slot) {
    const WeaponPtr chosen = weapon(slot);
    if (!chosen) return;
    beam_ship.reset(); // gives up a beam whose start the player has already chosen
    if (chosen->powered) {
        armed = slot;
        chosen->clear_target(); // it must not fire at its old target while the player chooses a new one
        return;
    }
    armed = -1;
    const WeaponAnswer answer = ship.try_power_weapon(*chosen);
    const bool powered = answer == WeaponAnswer::OK;
    failed_weapon = powered ? nullptr : chosen;
    notify(answer, powered ? "powerUpSystem" : "powerUpFail");
}

void WeaponControl::depower(int slot) {
    const WeaponPtr chosen = weapon(slot);
    if (chosen && chosen->powered) {
        ship.depower_weapon(*chosen);
        chosen->clear_target(); // needed because weapons keep their power while their system is hacked
        notify(WeaponAnswer::OK, "powerDownSystem");
    }
    if (armed == slot) armed = -1;
}

void WeaponControl::disarm() {
    armed = -1;
    beam_ship.reset();
}

void WeaponControl::swap(int slot_a, int slot_b) {
    const bool swapped = ship.swap_weapons(slot_a, slot_b);
    if (!swapped) return;
    if (armed == slot_a) {
        armed = slot_b;
    } else if (armed == slot_b) {
        armed = slot_a;
    }
}

void WeaponControl::toggle_autofire() {
    ship.set_autofire(!ship.autofire);
    if (ship.autofire) disarm();
    varn_data().play(ship.autofire ? "autofireOn" : "autofireOff");
}

// ---- Aiming --------------------------------------------------------------------------------------------------------

bool WeaponControl::may_aim_at(const ShipState& target) const {
    return !target.is_destroyed() && (&target == &ship || target.hostile);
}

bool WeaponControl::aim_at(ShipState& target, int room, bool invert_auto) {
    const WeaponPtr weapon = armed_weapon();
    if (!weapon || room < 0 || !may_aim_at(target)) return false;
    if (&target == &ship && !weapon->is_bomb()) return false;
    const Vec2 center = target.room_rect(room).center();
    if (weapon->is_beam()) {
        // The beam begins in the room and runs towards the middle of the ship or, if the room is there, to the right.
        const Vec2 inwards = target.rooms_bounds().center() - center;
        const Vec2 direction = length(inwards) > 1 ? normalized(inwards) : Vec2(1, 0);
        return aim_beam(target, center, center + direction * weapon->bp.length, invert_auto);
    }
    const bool autofire = ship.autofire != invert_auto;
    weapon->set_target(target.shared_from_this(), room, center, autofire);
    disarm();
    return true;
}

bool WeaponControl::begin_beam(ShipState& target, Vec2 at) {
    if (!armed_is_beam() || target.is_destroyed() || target.room_at(at) < 0) return false;
    beam_ship = target.shared_from_this();
    beam_start = at;
    return true;
}

std::optional<Vec2> WeaponControl::beam_end_for(Vec2 pointer) const {
    const WeaponPtr weapon = armed_weapon();
    if (!weapon || !beam_ship || distance(beam_start, pointer) <= BEAM_MIN_DRAG) return std::nullopt;
    return beam_start + normalized(pointer - beam_start) * weapon->bp.length;
}

bool WeaponControl::finish_beam(Vec2 pointer, bool invert_auto) {
    const std::optional<Vec2> end = beam_end_for(pointer);
    return end && aim_beam(*beam_ship, beam_start, *end, invert_auto);
}

bool WeaponControl::aim_beam(ShipState& target, Vec2 start, Vec2 end, bool invert_auto) {
    if (!armed_is_beam() || !may_aim_at(target)) return false;
    const bool autofire = ship.autofire != invert_auto;
    armed_weapon()->set_target(target.shared_from_this(), target.room_at(start), start, autofire, end);
    disarm();
    return true;
}
