// A drone: flying around a ship, walking aboard one, or on its way to board or hack.
#pragma once

#include "core/handle.h"
#include "core/keep.h"
#include "core/vec2.h"
#include "gamedata/animation.h"
#include "gamedata/item_blueprints.h"
#include "ship/combat_records.h"
#include "ship/pointers.h"

#include <array>
#include <memory>
#include <string>

class CrewMember;
class Rng;
class ShipState;
class WeaponState;
struct Damage;

class Drone : public std::enable_shared_from_this<Drone> {
  public:
    enum class Kind { DEFENSE, COMBAT, REPAIR, BATTLE, BOARDER, SHIP_REPAIR, HACKING, SHIELD };
    enum PodPhase { LEAVING = 0, FLYING = 1, LANDED = 2 };

    static constexpr double REBUILD_TIME = 10.0; // seconds
    static constexpr double HIT_RADIUS = 10.0;   // pixels
    static constexpr double ION_STUN_PER_ION = 5.0;
    static constexpr double STUN_SPIN = 30.0; // degrees a tick
    static constexpr double DEFENSE_DEPLOY_COOLDOWN = 1.0;
    static constexpr double COMBAT_ELLIPSE = 1.15; // of the shield's size
    static constexpr double COMBAT_SPEED_DIV = 350.0;
    static constexpr double DRIFT_DECAY = 0.1;
    static constexpr double DRIFT_MAX_DIST = 400.0;
    static constexpr double SHIELD_SLOW_FROM = 2.5;
    static constexpr double SHIELD_SLOW_STOP = 1.5;
    static constexpr std::array<double, 5> SUPER_SHIELD_TIME{8.0, 10.0, 13.0, 16.0, 20.0};
    static constexpr int SUPER_SHIELD_MAX = 5;
    static constexpr double POD_EXIT_DX = 600.0;
    static constexpr double POD_ENTRY_RADIUS = 600.0;
    static constexpr double HACK_DESTROY_AFTER = 2.0;
    static constexpr int HACK_DESTROY_CHANCE = 3; // of 20, each whole second
    static constexpr double HACK_EXIT_DIST = 600.0;
    static constexpr double HACK_ENTRY_DIST = 600.0;
    static constexpr double HACK_LOOKAHEAD = 20.0;
    static constexpr double ARRIVAL_PAUSE = 0.5; // seconds at each point of the orbit
    static constexpr double PAUSE_DRIFT_DIV = 1.5;
    static constexpr double BEAM_EXTRA_PAUSE = 0.5;
    static constexpr double TURRET_TURN = 30.0; // degrees a tick
    static constexpr double AIM_BOX_MIN = -350.0;
    static constexpr double AIM_BOX_MAX = 250.0;
    static constexpr double DEFAULT_SHOT_SPEED = 60.0;
    static constexpr double SHIELD_GLOW = 3.0;

    Drone(DroneBlueprint blueprint, const std::shared_ptr<ShipState>& owner_ship, int slot_index);

    static Kind kind_of(std::string_view type);

    int required_power() const { return bp.power; }
    std::string short_name() const;
    bool is_space() const;
    bool is_crew() const { return kind == Kind::REPAIR || kind == Kind::BATTLE; }
    bool rebuilding() const { return destroyed_timer > 0; }
    bool stunned() const { return ion_stun > 0 || hack_level >= 2; }
    bool arrived() const { return kind == Kind::HACKING && pod_phase == LANDED; }
    /// It flies and can be hit.
    bool in_space() const;
    bool can_be_deployed() const;
    bool can_be_recovered() const;
    double super_shield_time() const;
    Vec2 speed_vector(double ticks) const;
    AnimPtr explosion_anim();
    double explosion_time();

    void on_deploy();
    void on_undeploy();
    void on_repowered();
    void on_depowered();
    void step(double ticks);
    void kill(bool rebuild);
    void blow_up();
    void set_hacked(int level, double seconds);
    /// Puts its body aboard; false without a free slot.
    bool spawn_crew();
    void check_crew();
    /// Whether the shot is spent on the drone.
    bool hit_by(const Damage& damage);

    // Shooting and being shot at.
    DroneShot take_shot();
    void offer(int64_t id, TargetClass type, Vec2 at, Vec2 velocity);
    TargetClass targetable_type() const;
    /// Whether the other side's defence drones may shoot at it.
    bool valid_target() const;
    bool in_aim_box(Vec2 point) const;
    /// Ticks until a shot meets a moving target, -1 when it never does.
    static double aim_ahead(Vec2 offset, Vec2 target_velocity, double shot_speed);
    static double turn_toward(double current, double wanted, double largest_step);

    DroneBlueprint bp;
    Kind kind = Kind::COMBAT;
    int slot = 0; // -1: the hacking drone; from 100: those of the flagship's surge
    Handle<ShipState> owner;
    double scramble_goal = 0;
    std::shared_ptr<WeaponState> weapon;
    bool powered = false;
    int bonus_power = 0;
    bool deployed = false;
    bool stays_off = false; // by the player's own hand, for `ShipState::auto_drones`
    bool dead = false;
    bool rebuild_on_death = true;
    double destroyed_timer = 0;
    int hack_level = 0;
    double hack_time = 0;
    Handle<ShipState> space_ship;  // in whose space it flies; none when in no space
    Handle<ShipState> move_ship;   // around whose shield it flies
    Handle<ShipState> target_ship; // at whom it shoots, to whom it flies
    Vec2 pos;
    Vec2 last_pos;
    Vec2 vel; // pixels a tick
    Vec2 destination;
    int theta = 0; // degrees
    double pause = -1;
    double extra_pause = 0;
    bool fire_ready = false;
    int lifespan = -1; // shots left; -1: no end
    double ion_stun = 0;
    double exploding = -1;
    double boom = -1;
    AnimPtr explosion;
    double aim_angle = 0;
    double heading = 0;
    double spin = 0;
    double cooldown = 0;
    bool has_target = false;
    Vec2 target_point;
    Vec2 target_vel;
    int64_t target_id = 0;
    TargetClass target_type = TargetClass::OTHER;
    int64_t shot_at_id = 0;
    Vec2 shot_point;
    bool has_shot_point = false;
    int pod_phase = LEAVING;
    double land_time = -1;
    double glow = 0;
    bool glow_started = false;
    std::shared_ptr<CrewMember> crew;
    DroneShot pending_shot;
    bool bonus_repower = false;

    /// The owner's own generator.
    Rng& rng();

  private:
    void take_place();
    std::shared_ptr<CrewMember> make_body(std::string_view body_kind);

    void step_combat(double ticks);
    void pick_shot_point();
    DroneShot shoot_at(const ShipState& target);

    void step_defense(double ticks);
    void update_shield(double seconds);
    void aim_at_offer(double ticks);
    /// Seconds between two shots of a defence drone.
    double shot_cooldown() const { return bp.cooldown > 0 ? bp.cooldown : 1; }

    bool waits_for(const ShipState* target) const;
    bool approach(const ShipState& target, double speed, double ticks);
    void step_pod(double ticks);
    void deliver(ShipState& target);
    void step_hack(double ticks);
    void enter_for_landing(const std::shared_ptr<ShipState>& target);
};

/// Make the drone from its blueprint first.
template <class V> void fields(V& v, Drone& d) {
    v("powered", d.powered);
    v("deployed", d.deployed);
    v("destroyed_timer", d.destroyed_timer);
    v("stays_off", d.stays_off);
    v("slot", d.slot);

    v("bonus_power", d.bonus_power, Keep::BATTLE);
    v("_scramble_goal", d.scramble_goal, Keep::BATTLE);
    v("dead", d.dead, Keep::BATTLE);
    v("rebuild_on_death", d.rebuild_on_death, Keep::BATTLE);
    v("space_ship", d.space_ship, Keep::BATTLE);
    v("move_ship", d.move_ship, Keep::BATTLE);
    v("target_ship", d.target_ship, Keep::BATTLE);
    v("pos", d.pos, Keep::BATTLE);
    v("last_pos", d.last_pos, Keep::BATTLE);
    v("vel", d.vel, Keep::BATTLE);
    v("destination", d.destination, Keep::BATTLE);
    v("theta", d.theta, Keep::BATTLE);
    v("pause", d.pause, Keep::BATTLE);
    v("extra_pause", d.extra_pause, Keep::BATTLE);
    v("fire_ready", d.fire_ready, Keep::BATTLE);
    v("lifespan", d.lifespan, Keep::BATTLE);
    v("ion_stun", d.ion_stun, Keep::BATTLE);
    v("exploding", d.exploding, Keep::BATTLE);
    v("boom", d.boom, Keep::BATTLE);
    v("_explosion", d.explosion, Keep::BATTLE);
    v("aim_angle", d.aim_angle, Keep::BATTLE);
    v("heading", d.heading, Keep::BATTLE);
    v("spin", d.spin, Keep::BATTLE);
    v("cooldown", d.cooldown, Keep::BATTLE);
    v("target_point", d.target_point, Keep::BATTLE);
    v("target_vel", d.target_vel, Keep::BATTLE);
    v("shot_point", d.shot_point, Keep::BATTLE);
    v("has_shot_point", d.has_shot_point, Keep::BATTLE);
    v("pod_phase", d.pod_phase, Keep::BATTLE);
    v("land_time", d.land_time, Keep::BATTLE);
    v("glow", d.glow, Keep::BATTLE);
    v("_glow_started", d.glow_started, Keep::BATTLE);
    v("pending_shot", d.pending_shot, Keep::BATTLE);

    v("hack_level", d.hack_level, Keep::MEMORY);
    v("hack_time", d.hack_time, Keep::MEMORY);
    v("has_target", d.has_target, Keep::MEMORY);
    v("target_id", d.target_id, Keep::MEMORY);
    v("target_type", d.target_type, Keep::MEMORY);
    v("shot_at_id", d.shot_at_id, Keep::MEMORY);
    v("crew", d.crew, Keep::MEMORY);
    v("bonus_repower", d.bonus_repower, Keep::MEMORY);
}
