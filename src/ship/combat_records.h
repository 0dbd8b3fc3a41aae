// The small records that ships, crew and the fight hand each other. Plain values; what is saved has its field table
// here.
#pragma once

#include "core/handle.h"
#include "core/vec2.h"
#include "ship/damage.h"
#include "ship/system_name.h"

#include <memory>
#include <string>
#include <vector>

class CrewMember;
class ShipState;

using CrewList = std::vector<std::shared_ptr<CrewMember>>;

/// What the crew AI wants of somebody. Equal when all three agree.
struct CrewTask {
    enum Id { MAN, REPAIR, FIRE, BREACH, IDLE, DEAD, HEAL, FIGHT, BOARD };

    int id = IDLE;
    int room = -1;
    SystemName sys; // the id of the system, not its key

    bool operator==(const CrewTask&) const = default;
};

template <class V> void fields(V& v, CrewTask& t) {
    v("id", t.id);
    v("room", t.room);
    v("sys", t.sys);
}

/// A shot of a hand weapon, in ship space.
struct CrewShot {
    Vec2 pos;
    Vec2 to;
    double heading = 0; // degrees
    double death = -1;  // seconds since it struck, -1 while it flies
};

template <class V> void fields(V& v, CrewShot& s) {
    v("pos", s.pos);
    v("to", s.to);
    v("heading", s.heading);
    v("death", s.death);
}

enum class TeleportMode { NONE = 0, SEND = 1, RETRIEVE = 2 };

struct TeleportCommand {
    int room = -1; // -1: any room of the target
    TeleportMode mode = TeleportMode::NONE;

    explicit operator bool() const { return mode != TeleportMode::NONE; }
};

/// Somebody on the way from ship to ship. One object lies in the list of the ship that sent them and in `teleporting`
/// of the ship they stand on.
struct TeleportEntry {
    std::shared_ptr<CrewMember> crew;
    Handle<ShipState> from; // none for boarders of an event
    Handle<ShipState> to;
    int room = -1;
    int phase = 0; // 0 leaving, 1 arriving
    double t = 0;  // seconds into the phase
    bool event = false;
};

template <class V> void fields(V& v, TeleportEntry& e) {
    v("crew", e.crew);
    v("from", e.from);
    v("to", e.to);
    v("room", e.room);
    v("phase", e.phase);
    v("t", e.t);
    v("event", e.event);
}

/// A shot that leaves a ship without a weapon: a crystal shard, or one of the flagship's barrage.
struct ShardEntry {
    Vec2 from;
    double heading = 0; // degrees
    std::string weapon; // blueprint of a barrage shot; empty for a crystal shard
    int damage = 1;
    Side owner = Side::NOBODY;
};

/// What a drone decided to shoot in this step.
struct DroneShot {
    enum class Kind { NONE, LASER, BEAM, REPAIR };

    Kind kind = Kind::NONE;
    Vec2 from;
    Vec2 to;
    Vec2 to2;                 // where a beam's sweep ends
    Handle<ShipState> ship;   // in whose space it is shown
    Handle<ShipState> target; // none: it hits what it meets

    explicit operator bool() const { return kind != Kind::NONE; }
};

template <class V> void fields(V& v, DroneShot& s) {
    v("kind", s.kind);
    v("from", s.from);
    v("to", s.to);
    v("to2", s.to2);
    v("ship", s.ship);
    v("target", s.target);
}

/// A crystal that grows before a door and melts.
struct LockdownShard {
    enum Phase { FLYING, GROWING, STANDING };

    int room = -1;
    Vec2 pos;
    Vec2 goal;
    std::string anim = "crystal_1";
    double speed = 1; // pixels per sixtieth of a second
    double life = 0;  // seconds
    int phase = FLYING;
    double t = 0;
    double melt = 0; // seconds that it stands
};

template <class V> void fields(V& v, LockdownShard& s) {
    v("room", s.room);
    v("pos", s.pos);
    v("goal", s.goal);
    v("anim", s.anim);
    v("speed", s.speed);
    v("life", s.life);
    v("phase", s.phase);
    v("t", s.t);
    v("melt", s.melt);
}

/// Where a hacking drone lands on a hull, and the direction inwards.
struct Landing {
    Vec2 point;
    Vec2 dir;
};
