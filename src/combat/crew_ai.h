// Gives everybody aboard one ship whom no player commands a task, and walks them there: its own crew, boarders, and the
// bodies of its drones. On a ship without a player it works the doors too.
#pragma once

#include "combat/combat_records.h"

#include <vector>

class ShipState;

class CrewAI {
  public:
    explicit CrewAI(ShipState& manned);

    /// Once in each step of the fight, after the ship's own.
    void tick();

    /// Left to the player: it gets no orders here.
    bool controllable(const CrewMember& who) const;

    /// How many crew the ship's commander wants on the teleporter's pad; negative while boarders are to come home.
    void set_teleport_request(int n);
    int teleport_request() const { return teleport_request_; }
    bool ready_for_teleport() const;

    ShipState& ship;
    bool hostile = true; // while false, nobody gets a task
    bool ai_on;          // no player commands the ship: doors, air and the medbay are worked too
    bool all_ai = false; // nobody is left to the player

  private:
    int teleport_request_ = 0;
};
