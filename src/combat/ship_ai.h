// The commander of a ship that no player commands: shares out its power, aims its weapons, cloaks, sends boarders over
// and calls them home.
//
// It never fires: it gives charged weapons a target, and the driver fires them in the same step. Every draw comes from
// the driver's generator, in a fixed order: the weapons by slot, then the cloak, then hacking.
#pragma once

#include "combat/gunner.h"
#include "combat/power_plan.h"
#include "core/handle.h"
#include "ship/combat_records.h"

class CrewAI;
class Rng;
class ShipState;

class ShipAI {
  public:
    /// How its crew board: not at all, to wreck systems and come home hurt, or to the last.
    enum Boarding { NONE = 0, SABOTAGE = 1, INVASION = 2 };

    static constexpr int MAX_BOARDINGS = 2; // parties sent in one battle

    /// `rng` is the driver's own generator.
    ShipAI(ShipState& commanded, Rng& draws);

    /// One step. The driver sets `target` before it.
    void tick();
    /// The party to send or to take back now, if any. Asked before `tick`; taking it counts as carried out.
    TeleportCommand get_teleport_command();

    /// Its boarders must come home, hurt or not.
    bool required_evac() const;
    /// The room on that ship from which a boarder wants to be taken home, or with `force` any boarder's; -1 for none.
    static int evac_room(const ShipState& on, bool force);

    ShipState& ship;
    Handle<ShipState> target; // none at a beacon without an opponent
    Rng& rng;
    CrewAI* crew_ai = nullptr; // of the same ship; both belong to the driver

    // In a run the encounter decides these.
    bool hostile = true;
    bool escaping = false;        // shields and engines get their power before the guns
    bool boarders_return = false; // hurt or not

    int boarding_ai = NONE;
    int crew_needed = 0;      // never leave the ship
    int times_teleported = 0; // parties sent
    int teleport_request = 0; // crew still to send; -1: boarders are to come home
    int teleport_target = -1; // the room where they are

  private:
    void stand_down();
    void update_boarding();

    PowerPlan power_plan_;
    Gunner gunner_;
};

template <class V> void fields(V& v, ShipAI& ai) {
    v("escaping", ai.escaping);
    v("boarders_return", ai.boarders_return);
    v("times_teleported", ai.times_teleported);
    v("crew_needed", ai.crew_needed);
}
