// The damage packet of one hit. Whoever launches a hit fills it; `ShipState` reads it when the hit lands.
#pragma once

struct WeaponBlueprint;

enum class Side { NOBODY = -1, PLAYER = 0, ENEMY = 1 };

struct Damage {
    static constexpr double HEALTH_PER_POINT = 15.0; // crew health that one point of damage takes

    int damage = 0;      // hull; above 0 it also counts for the system and the crew
    int sys_damage = 0;  // in addition; the sum may be negative, which repairs
    int pers_damage = 0; // in addition; a negative sum heals
    int ion = 0;
    bool hull_bust = false; // doubled where the room holds no system
    int fire_chance = 0;    // of 10
    int breach_chance = 0;  // of 10
    int stun_chance = 0;    // of 10
    double stun = 0;        // seconds
    bool lockdown = false;
    int shield_piercing = 0; // layers that it ignores
    Side owner = Side::NOBODY;
    bool friendly_fire = true; // also hurts crew of the owner's side

    static Damage from_weapon(const WeaponBlueprint& weapon);

    int crew_hp_damage() const;
    int system_damage() const;
    /// Health to take from a crew member; negative heals.
    double crew_hp_change(bool players_crew) const;

    bool operator==(const Damage&) const = default;
};

template <class V> void fields(V& v, Damage& d) {
    v("damage", d.damage);
    v("sys_damage", d.sys_damage);
    v("pers_damage", d.pers_damage);
    v("ion", d.ion);
    v("hull_bust", d.hull_bust);
    v("fire_chance", d.fire_chance);
    v("breach_chance", d.breach_chance);
    v("stun_chance", d.stun_chance);
    v("stun", d.stun);
    v("lockdown", d.lockdown);
    v("shield_piercing", d.shield_piercing);
    v("owner", d.owner);
    v("friendly_fire", d.friendly_fire);
}
