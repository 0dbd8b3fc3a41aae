// A door on the edge between two tiles, or between a room and space (an airlock).
#pragma once

#include <optional>

struct ShipDoor {
    int x = 0; // grid tile: vertical joins (x - 1, y) and (x, y), else (x, y - 1) and (x, y)
    int y = 0;
    int left = -1; // room ids; -1 is space
    int right = -1;
    bool vertical = false;
    bool open = false;
    bool airlock = false;
    double crew_pass = 0; // seconds that a closed door still shows open behind somebody who passed
    int health = 4;       // hits until boarders break it
    int base = 4;         // full health at its present strength
    double forced = 0;    // seconds that a broken door stays open
    int hacked = 0;
    double lockdown = 0;                      // seconds
    int lock_base = 0;                        // `base` when the lockdown began
    std::optional<bool> shown = std::nullopt; // drawn open at the last sound update; none: makes no sound at the next

    bool looks_open() const { return open || crew_pass > 0 || forced > 0; }
};

template <class V> void fields(V& v, ShipDoor& d) {
    v("x", d.x);
    v("y", d.y);
    v("left", d.left);
    v("right", d.right);
    v("vertical", d.vertical);
    v("open", d.open);
    v("airlock", d.airlock);
    v("crew_pass", d.crew_pass);
    v("health", d.health);
    v("base", d.base);
    v("forced", d.forced);
    v("hacked", d.hacked);
    v("lockdown", d.lockdown);
    v("lock_base", d.lock_base);
    v("shown", d.shown);
}
