// The ship that the player meets. Its `ShipState` is built from this record whenever a battle is built.
#pragma once

#include "core/value.h"
#include "run/events/event_record.h"
#include "ship/varn_drive.h"

#include <optional>
#include <string>
#include <vector>

class ShipState;

struct Encounter {
    static constexpr int NEVER = -100; // a threshold that no hull reaches

    std::optional<ShipEvent> ship_ev; // none for the flagship
    std::string blueprint;
    std::optional<ShipPlan> plan; // none for the flagship
    bool hostile = false;
    bool surrendered = false; // or would have, if it could
    bool done = false;
    bool has_surrender = false;
    int surrender_threshold = NEVER; // hull points at which it gives up
    int escape_threshold = NEVER;    // hull points at which it runs
    bool has_escape = false;
    double escape_timer = VarnDrive::ESCAPE_SECONDS; // seconds left
    bool escaping = false;
    bool escaped = false;
    std::vector<EventStatus> status;   // what events aim at it, for each time it is built
    std::optional<KeptShipState> kept; // it was met before
    double jump_left = 0;              // seconds until it is gone
    bool boss = false;
    int stage = 0;    // of the flagship
    Value saved_ship; // from a save, until it is laid on the next ship built
};

/// Nobody of the enemy's side lives on either ship. Never so for one that flies without crew.
bool lost_its_crew(const ShipState& enemy, const ShipState& player);
/// A ship whose hull is gone jumps no more: it explodes where it is.
void keep_wreck(Encounter& encounter, ShipState& ship);

template <class V> void fields(V& v, Encounter& e) {
    v("ship_ev", e.ship_ev);
    v("blueprint", e.blueprint);
    v("plan", e.plan);
    v("hostile", e.hostile);
    v("surrendered", e.surrendered);
    v("done", e.done);
    v("has_surrender", e.has_surrender);
    v("surrender_threshold", e.surrender_threshold);
    v("escape_threshold", e.escape_threshold);
    v("has_escape", e.has_escape);
    v("escape_timer", e.escape_timer);
    v("escaping", e.escaping);
    v("escaped", e.escaped);
    v("status", e.status);
    v("kept", e.kept);
    v("jump_left", e.jump_left);
    v("boss", e.boss);
    v("stage", e.stage);
    v("saved_ship", e.saved_ship);
}
