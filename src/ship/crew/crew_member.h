// Somebody aboard a ship: crew of either side, or the body of a drone.
//
// A member reserves the slot it walks to (`target_room`, `slot`) while `room` is where it stands now. Whom it counts as
// is asked with `is_intruder(ship)`: mind control turns the answer round. `player_owned` is only who it belongs to.
#pragma once

#include "core/handle.h"
#include "core/keep.h"
#include "core/ordered_map.h"
#include "core/vec2.h"
#include "ship/combat_records.h"
#include "ship/pointers.h"
#include "ship/system_name.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Drone;
class ShipState;

/// The skills, in the order in which they are shown and saved.
enum class Skill { PILOT, ENGINES, SHIELDS, WEAPONS, REPAIR, COMBAT };
inline constexpr int SKILL_COUNT = 6;
std::string_view skill_name(Skill skill);

struct Waypoint {
    Vec2 pos;
    int door = -1; // the door that is crossed on the way to this point
};

template <class V> void fields(V& v, Waypoint& w) {
    v("pos", w.pos);
    v("door", w.door);
}

class CrewMember : public std::enable_shared_from_this<CrewMember> {
  public:
    enum class State { IDLE, WALKING };
    enum class Task { NONE, MAN, REPAIR_SYSTEM, FIRE, BREACH, SABOTAGE };
    enum Stat { EVASIONS, REPAIRS, KILLS, JUMPS, MASTERIES, STAT_COUNT };

    static constexpr double BASE_SPEED = 80.0;    // pixels a second
    static constexpr double REPAIR_RATE = 8.0;    // progress a second
    static constexpr double SNAP = 0.5;           // pixels: near enough
    static constexpr double DOOR_FAKE_OPEN = 1.0; // seconds
    static constexpr double SHOOT_MIN = 1.0;      // seconds between shots
    static constexpr double SHOOT_MAX = 1.3;
    static constexpr double PUNCH_MIN = 0.5;
    static constexpr double PUNCH_MAX = 0.65;
    static constexpr double HIT_MIN = 3.0; // damage of one hit
    static constexpr double HIT_MAX = 7.0;
    static constexpr double DEATH_ANIM = 0.75; // seconds
    static constexpr double DEATH_FADE = 1.0;
    static constexpr double ENERGY_BLAST = 15.0; // health that a dying energy member takes from each foe in its room
    static constexpr double LOCKDOWN_COOLDOWN = 50.0;
    static constexpr double ENEMY_LOCKDOWN_START = 10.0;
    static constexpr double LEVEL_UP_TIME = 2.0;
    static constexpr int LOW_HEALTH_SOUND_BELOW = 26;
    static constexpr double DRONE_POWER_ANIM_TIME = 1.0;

    explicit CrewMember(std::string_view race_id = "human", bool owned_by_player = true);

    // Whose side, and what it can do.
    bool is_alive() const { return hp > 0; }
    bool is_intruder(const ShipState& ship) const;
    bool is_drone() const { return !drone_kind.empty(); }
    bool is_players_crew() const { return player_owned && !is_drone(); }
    bool is_telepathic() const;
    bool can_fight() const;
    bool can_repair() const;
    bool can_sabotage() const;
    bool can_burn() const;
    bool can_suffocate() const;
    /// It leaves no air to whoever stands beside it.
    bool drinks_air() const;
    double suffocation_mult() const;
    double damage_mult() const;
    double hit_multiplier() const;
    double move_speed() const;
    double repair_speed(bool room_on_fire) const;
    bool is_busy() const;

    // Skills.
    int skill_cap(Skill skill) const;
    /// 1 to 3.
    int skill_level(Skill skill) const;
    void add_skill(Skill skill);
    void tick_level_up(double seconds);

    // The power of a race: crystal crew lock a room down.
    bool has_power() const;
    bool power_ready() const;
    void tick_power(double seconds);
    void reset_power();
    double power_fraction() const;
    bool activate_power(ShipState& ship);

    void set_health_boost(double boost);
    /// Warns when a loss of health took the member below the mark.
    void check_low_health_sound(double old_hp) const;

    // Bodies of drones.
    void make_drone(std::string_view kind);
    void set_drone_powered(bool on);
    void tick_drone_power(double seconds);
    void pick_frozen_location(ShipState& ship);
    void reset_ion_anim();
    int block_room() const;

    // Standing and walking.
    void place(ShipState& ship, int room_id, int slot_id);
    bool is_on_slot(const ShipState& ship) const;
    bool is_walking() const { return state == State::WALKING; }
    /// An order; false when it is refused.
    bool move_to_room(ShipState& ship, int room_id);
    bool walk_to_slot(ShipState& ship, int room_id, int new_slot);
    void update_movement(ShipState& ship, double seconds);
    void face(Vec2 direction);

    /// The work of one tick.
    void update_task(ShipState& ship, double seconds);

    // Names and sounds.
    void set_name(std::string_view full);
    std::string display_name() const;
    std::string death_sound() const;
    std::string shooting_sound() const;

    std::string race = "human";
    double hp = 100;
    double max_hp = 100;
    int room = -1;
    int target_room = -1;
    int slot = -1;
    Vec2 pos;
    std::vector<Waypoint> path;
    State state = State::IDLE;
    Task task = Task::NONE;
    int fire_tile = -1;
    double stun = 0; // seconds
    bool selected = false;
    bool hovered = false;
    int saved_room = -1;
    int saved_slot = -1;
    std::array<int, SKILL_COUNT> skills{};
    std::array<double, SKILL_COUNT> skill_up; // seconds since a point was gained, -1 none
    double level_up = -1;
    std::string last_level_up;
    std::string facing = "down";
    CrewTask ai_task;
    SystemName manning_id;
    int crossing_door = -1;
    bool player_owned = true;
    Handle<CrewMember> target;
    int blocking_door = -1; // a sealed door that it stands before and attacks
    bool fighting = false;
    bool shared_spot = false; // on its target's slot: punches
    double shoot_timer = 0;
    double shoot_goal = 0;
    double punch_time = -1;
    double punch_goal = 0;
    bool punch_hit = false;
    std::vector<CrewShot> shots;
    double damage_done = 0;
    Vec2 aim;
    double shoot_anim = 0;
    bool shot_frame_done = false;
    int shots_fired = 0;
    double medbay_rate = 0; // health a second, negative in a hacked medbay
    double dead_time = 0;
    bool death_sound_done = false;
    int last_shots_fired = 0;
    std::string drone_kind; // "repair", "battle", "boarder", "boarder_ion"; empty for crew
    Handle<Drone> drone;
    bool frozen = false; // a body without power
    double power_up = -1;
    bool power_up_rev = false;
    double power_down = 1;
    bool power_down_run = false;
    bool frozen_located = true;
    double ion_timer = 0;
    double ion_charge = -1;
    double ion_effect = 0;
    double ion_explosion = -1;
    Vec2 ion_explosion_pos;
    double ion_door_t = 0;
    bool ion_damaged_door = false;
    int ion_charges = 0;
    int ion_discharges = 0;
    int last_ion_charges = 0;
    int last_ion_discharges = 0;
    int last_ion_room = -1;
    bool mind_controlled = false;
    double health_boost = 0;
    double mind_damage_boost = 1;
    double resisted = 0; // seconds left of the word over somebody who resisted mind control
    std::string name_long;
    std::string name_short;
    bool male = true;
    std::vector<int> color_choices; // one a colour layer of the race
    bool blast_done = false;
    double power_charge = 0;
    double power_max = 0; // 0: no power; infinite: never ready
    std::array<int, STAT_COUNT> crew_stats{};
    int list_number = 0; // orders the player's crew list; 0 until it first shows them
    int targets_destroyed = 0;
    double boarding_health_limit = 0.25;
    bool no_clone = false; // its body is lost for good

    OrderedMap<std::string, int> skills_by_name() const;
    void set_skills_by_name(const OrderedMap<std::string, int>& points);

  private:
    /// Whether it went on; false before a door that stops it.
    bool enter_door(ShipState& ship, const Waypoint& next);
    void fight_fire(ShipState& ship, double seconds);
    void seal_breach(ShipState& ship, double seconds);
    void repair(ShipState& ship, double seconds);
    void sabotage(ShipState& ship, double seconds);
};
template <> inline constexpr bool referred_to<CrewMember> = true;

/// Race and side are part of it: make the member with its constructor, then load the rest.
template <class V> void fields(V& v, CrewMember& c) {
    v("race", c.race);
    v("player_owned", c.player_owned);
    v("drone_kind", c.drone_kind);
    v("hp", c.hp);
    v("max_hp", c.max_hp);
    v("room", c.room);
    v("target_room", c.target_room);
    v("slot", c.slot);
    v("pos", c.pos);
    v("stun", c.stun);
    v("saved_room", c.saved_room);
    v("saved_slot", c.saved_slot);
    v.via(
        "skills", [&] { return c.skills_by_name(); }, [&](const auto& points) { c.set_skills_by_name(points); });
    v("facing", c.facing);
    v("ai_task", c.ai_task);
    v("manning_id", c.manning_id);
    v("dead_time", c.dead_time);
    v("list_number", c.list_number);
    v("power_up", c.power_up);
    v("power_up_rev", c.power_up_rev);
    v("power_down", c.power_down);
    v("power_down_run", c.power_down_run);
    v("frozen_located", c.frozen_located);
    v("ion_timer", c.ion_timer);
    v("ion_charge", c.ion_charge);
    v("ion_effect", c.ion_effect);
    v("ion_explosion", c.ion_explosion);
    v("ion_explosion_pos", c.ion_explosion_pos);
    v("ion_door_t", c.ion_door_t);
    v("ion_damaged_door", c.ion_damaged_door);
    v("ion_charges", c.ion_charges);
    v("ion_discharges", c.ion_discharges);
    v("last_ion_charges", c.last_ion_charges);
    v("last_ion_discharges", c.last_ion_discharges);
    v("last_ion_room", c.last_ion_room);
    v("mind_controlled", c.mind_controlled);
    v("health_boost", c.health_boost);
    v("mind_damage_boost", c.mind_damage_boost);
    v("name_long", c.name_long);
    v("name_short", c.name_short);
    v("male", c.male);
    v("color_choices", c.color_choices);
    v("blast_done", c.blast_done);
    v("power_charge", c.power_charge);
    v("power_max", c.power_max, ANY_NUMBER);
    v("crew_stats", c.crew_stats);
    v("targets_destroyed", c.targets_destroyed);

    v("path", c.path, Keep::MEMORY);
    v("state", c.state, Keep::MEMORY);
    v("task", c.task, Keep::MEMORY);
    v("fire_tile", c.fire_tile, Keep::MEMORY);
    v("selected", c.selected, Keep::MEMORY);
    v("hovered", c.hovered, Keep::MEMORY);
    v("crossing_door", c.crossing_door, Keep::MEMORY);
    v("target", c.target, Keep::MEMORY);
    v("blocking_door", c.blocking_door, Keep::MEMORY);
    v("fighting", c.fighting, Keep::MEMORY);
    v("shared_spot", c.shared_spot, Keep::MEMORY);
    v("shoot_timer", c.shoot_timer, Keep::MEMORY);
    v("shoot_goal", c.shoot_goal, Keep::MEMORY);
    v("punch_time", c.punch_time, Keep::MEMORY);
    v("punch_goal", c.punch_goal, Keep::MEMORY);
    v("punch_hit", c.punch_hit, Keep::MEMORY);
    v("shots", c.shots, Keep::MEMORY);
    v("damage_done", c.damage_done, Keep::MEMORY);
    v("aim", c.aim, Keep::MEMORY);
    v("shoot_anim", c.shoot_anim, Keep::MEMORY);
    v("shot_frame_done", c.shot_frame_done, Keep::MEMORY);
    v("shots_fired", c.shots_fired, Keep::MEMORY);
    v("medbay_rate", c.medbay_rate, Keep::MEMORY);
    v("death_sound_done", c.death_sound_done, Keep::MEMORY);
    v("last_shots_fired", c.last_shots_fired, Keep::MEMORY);
    v("drone", c.drone, Keep::MEMORY);
    v("frozen", c.frozen, Keep::MEMORY);
    v("skill_up", c.skill_up, Keep::MEMORY);
    v("resisted", c.resisted, Keep::MEMORY);
    v("level_up", c.level_up, Keep::MEMORY);
    v("last_level_up", c.last_level_up, Keep::MEMORY);
    v("boarding_health_limit", c.boarding_health_limit, Keep::MEMORY);
    v("no_clone", c.no_clone, Keep::MEMORY);
}
