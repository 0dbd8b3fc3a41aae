// Two small ships in a fight, stepped by the driver.
//
//     Fight fight({.systems = {…}, .more = weapons({"GUN"})}, {…}, gun("GUN", "<damage>1</damage>"));
//     fight.aim(0, 1);
//     fight.run(12);
//     CHECK(fight.enemy().hull == 29);
#pragma once

#include "combat/combat.h"
#include "support/small_ship.h"

#include <initializer_list>
#include <string>
#include <vector>

/// A blueprint of a weapon that is charged after a second and flies straight; `more` comes first, so it holds.
inline std::string gun(const std::string& name, const std::string& more = "") {
    return formatted("<weaponBlueprint name=\"%s\">%s<type>LASER</type><damage>1</damage><cooldown>1</cooldown>"
                     "<power>1</power></weaponBlueprint>",
                     name, more);
}

/// What a ship's drawing says of its weapons, in `more`.
inline std::string weapons(std::initializer_list<std::string> names) {
    std::string list;
    for (const std::string& name : names) list += formatted("<weapon name=\"%s\"/>", name);
    return formatted("<weaponSlots>4</weaponSlots><weaponList count=\"%d\" missiles=\"10\">%s</weaponList>",
                     int(names.size()), list);
}

class Fight {
  public:
    explicit Fight(const ShipDrawing& player, const ShipDrawing& enemy, const std::string& items = "")
        : game_(player, enemy, items)
        , player_space(std::make_shared<ShipSpace>(game_.player()))
        , enemy_space(std::make_shared<ShipSpace>(game_.enemy())) {
        combat.add_space(player_space, enemy_space);
        combat.add_space(enemy_space, player_space);
        for (const SpacePtr& space : {player_space, enemy_space}) space->watched = true;
    }

    ShipState& player() const { return *player_space->ship; }
    ShipState& enemy() const { return *enemy_space->ship; }

    /// Points one of the player's weapons at a room of the enemy; it fires once, as soon as it can.
    void aim(size_t weapon, int room) const {
        WeaponState& gun = *player().weapons.at(weapon);
        player().set_weapon_powered(gun, true);
        gun.set_target(enemy_space->ship, room, enemy().room_rect(room).center(), false);
    }
    void run(double seconds) {
        for (int steps = int(seconds * 60 + 0.5); steps > 0; --steps) combat.step(1.0 / 60);
    }

  private:
    SmallShip game_;

  public:
    SpacePtr player_space;
    SpacePtr enemy_space;
    Combat combat;
};
