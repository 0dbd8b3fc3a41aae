// The small records that ships, crew, drones, shots and the rules of a fight hand each other.
//
// All are plain values with a sound default for every field; "no record" is an empty `std::optional`.
#pragma once

#include "core/handle.h"
#include "core/vec2.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class CrewMember;
class Drone;
class ShipState;

using CrewList = std::vector<std::shared_ptr<CrewMember>>;

/// What a crew member is busy with; saved by number.
enum class CrewTaskId {
    MAN = 0,
    REPAIR = 1,
    FIRE = 2,
    BREACH = 3,
    IDLE = 4,
    DEAD = 5,
    HEAL = 6,
    FIGHT = 7,
    BOARD = 8, // stand on the teleporter pad
};

struct CrewTask {
    CrewTaskId id = CrewTaskId::IDLE;
    int room = -1;   // -1: none
    std::string sys; // id of the system the task is about, "" for none

    bool operator==(const CrewTask&) const = default;
};

/// What a teleporter is armed for, and what a teleport does; saved by number.
enum class TeleportMode {
    NONE = 0,
    SEND = 1,     // from the own pad to a room of the opponent
    RETRIEVE = 2, // own crew back from a room of the opponent
};

struct TeleportCommand {
    int room = -1; // -1: any room
    TeleportMode mode = TeleportMode::NONE;
};

/// One traveller. The same object stands in the driver's parties and in `teleporting` of the ship where the traveller
/// is.
struct TeleportEntry {
    Handle<CrewMember> crew;
    Handle<ShipState> from; // none for an arrival that an event sent
    Handle<ShipState> to;
    int room = -1;      // the room asked for
    int phase = 0;      // 0 leaving, 1 arriving
    double seconds = 0; // spent in the phase
    bool event = false;
};

/// A shot that a ship lets go without a weapon of its own: a crystal shard, or one of the flagship's barrage.
struct ShardEntry {
    Vec2 from;          // on the ship
    double heading = 0; // degrees
    struct Barrage {
        std::string weapon; // blueprint name
        int damage = 0;
        int owner = 0; // 0 the player's side, 1 the enemy's
    };
    std::optional<Barrage> barrage; // none: a crystal shard
};

/// What a shot or a drone is to a defence drone. Shots that no drone may aim at are `NOT_TARGETABLE`.
enum class TargetClass {
    NOT_TARGETABLE = -1,
    MISSILE = 1,
    ASTEROID = 2,
    DRONE = 3,
    LASER = 4,
    OTHER = 5,
    POD = 6, // a boarding or hacking drone on its way
};

enum class DroneShotKind { NONE, REPAIR, BEAM, LASER };

struct DroneShot {
    DroneShotKind kind = DroneShotKind::NONE;
    Vec2 from;
    Vec2 to;
    Vec2 to2;                 // end of the sweep, beams only
    Handle<ShipState> ship;   // in whose space the shot is shown
    Handle<ShipState> target; // none for a defence drone's shot, which hits what it meets
};

/// A shot from a crew member's hand weapon.
struct CrewShot {
    Vec2 pos;
    Vec2 to;
    double heading = 0; // degrees
    double death = -1;  // seconds since the impact, -1 while it flies
};

enum class ShardPhase { FLYING = 0, GROWING = 1, MELTING = 2 };

/// One crystal of a locked room's outline; positions in ship space.
struct LockdownShard {
    int room = -1;
    Vec2 pos;
    Vec2 goal;
    std::string anim;
    double speed = 1; // px per sixtieth of a second
    double life = 0;  // seconds
    ShardPhase phase = ShardPhase::FLYING;
    double phase_seconds = 0;
    double melt = 0; // seconds of the last phase
};

/// Where a hacking drone lands on a hull, and the direction inwards.
struct Landing {
    Vec2 point;
    Vec2 dir;
};

/// The flagship's clock of surges and of a fight that nobody can leave. Part of the run, saved with it.
struct BossFight {
    int stage = 1;
    double power_time = 0;        // seconds since the last surge
    double power_goal = 30;       // seconds at which the next one comes
    int power_count = 0;          // surges of this stage
    std::vector<int> crew_counts; // living flagship crew by room
    double stalemate = 0;         // seconds
    std::optional<int> last_hull; // at the last look; none before the first
    bool escaping = false;
    double escape_timer = 15; // seconds left
};

struct SuperDroneRecord {
    std::string name;
    bool deployed = false;
    bool dead = false;
    bool powered = false;
    int lifespan = 2; // shots
};
