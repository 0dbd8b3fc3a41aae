// A shot that flies: from a weapon, a drone or an asteroid field, or as a crystal shard.
//
// A weapon's shot leaves its own ship's space along the ship's fire heading and enters the target's space from a side
// that its whole volley shares; all others fly in one space only. At the edge of the target's shield it is dodged or
// absorbed, at its target point it damages the room there. One that was dodged flies on through the ship.
#pragma once

#include "combat/shot.h"
#include "core/hooks.h"
#include "core/texture.h"
#include "gamedata/animation.h"
#include "gamedata/item_blueprints.h"

#include <string>

struct HitOutcome;
struct ShieldHit;

inline constexpr Event<ShipState&, const WeaponBlueprint&, Vec2> projectile_dodged{"projectile_dodged"};
/// The word of a `ShieldAnswer`.
inline constexpr Event<ShipState&, const WeaponBlueprint&, const std::string&> projectile_absorbed{
    "projectile_absorbed"};
inline constexpr Event<ShipState&, const WeaponBlueprint&, int, const HitOutcome&> projectile_hit{
    "projectile_hit"}; // room

class Projectile : public Shot {
  public:
    static constexpr double ENTRY_RADIUS = 600.0;   // px from the shield's centre where it enters the target's space
    static constexpr double EXIT_RADIUS = 700.0;    // px from the shield's centre where it leaves a space
    static constexpr double PLAIN_DEATH_TIME = 0.4; // seconds, without an animation
    static constexpr double ASTEROID_SPEED = 35.0;  // pixels a tick
    static constexpr double ASTEROID_SPIN = 160.0;  // degrees a second

    /// `piece`: the part of a burst that this shot is.
    void setup(const WeaponState& gun, const std::shared_ptr<ShipSpace>& from, const std::shared_ptr<ShipSpace>& to,
               Vec2 start, Vec2 target_point, const MiniProjectile& piece = {});
    /// Without a target ship it only hits what it meets.
    void setup_drone(const WeaponState& gun, ShipState& owner, const std::shared_ptr<ShipSpace>& space, Vec2 start,
                     Vec2 target_point, const Handle<ShipState>& target);
    /// `image` is the number of its picture, `angle` how far that is turned at first, in degrees.
    void setup_asteroid(const std::shared_ptr<ShipSpace>& space, Vec2 start, Vec2 target_point, int image,
                        double angle);

    void step(double ticks, Rng& rng) override;
    TargetClass targetable_type() const override;
    /// Shot down, or spent on a drone.
    void destroy();

    bool in_destination() const { return current_space == destination_space; }
    /// Its picture trails behind its nose.
    bool is_missile() const;
    /// Seconds from its end until it is dead.
    double death_time() const;

    Handle<ShipState> owner_ship;  // none: it belongs to nobody
    Handle<ShipState> target_ship; // whose rooms and shield it may meet
    Handle<ShipSpace> destination_space;
    WeaponBlueprint weapon;
    Damage dmg;
    double speed_units = 60; // pixels a tick
    double heading = -1;     // degrees
    double entry_angle = -1; // degrees around the target's shield; below 0: not drawn yet
    Vec2 target;
    Vec2 last_position;
    bool inside_shield = false; // at the last look
    bool missed = false;        // it no longer hits anything
    bool passed_target = false;
    double dying = 0; // seconds left of its death animation, 0 before
    bool crystal_shard = false;
    bool fake = false; // a piece of a burst that is only for show

    double spin = 0;       // degrees a second
    double spin_angle = 0; // degrees
    int fixed_frame = -1;  // the frame shown for the whole flight; -1: all in turn
    AnimPtr anim;
    AnimPtr explosion;
    double anim_time = 0;  // seconds
    TexturePtr static_tex; // of an asteroid

  protected:
    /// What it meets in the target's space.
    virtual void collide(Rng& rng);
    virtual void enter_target_space(Rng& rng);
    HitOutcome damage_room(ShipState& ship, int room, Rng& rng);

  private:
    void fly(double px);
    bool is_leaving() const;
    /// Whether the shield stopped it.
    bool cross_shield(ShipState& ship, Rng& rng);
    void show_absorbed(ShipState& ship, const ShieldHit& hit);
    void strike(ShipState& ship, Rng& rng);
    void start_death();
};

std::string picture_path(const TexturePtr& picture);
TexturePtr picture_at(const std::string& path);

template <class V> void fields(V& v, Projectile& p) {
    v("position", p.position);
    v("depth", p.depth);
    v("owner_ship", p.owner_ship);
    v("target_ship", p.target_ship);
    v("current_space", p.current_space);
    v("destination_space", p.destination_space);
    v("weapon", p.weapon);
    v("dmg", p.dmg);
    v("speed_units", p.speed_units);
    v("heading", p.heading);
    v("entry_angle", p.entry_angle);
    v("target", p.target);
    v("last_position", p.last_position);
    v("inside_shield", p.inside_shield);
    v("missed", p.missed);
    v("passed_target", p.passed_target);
    v("dead", p.dead);
    v("dying", p.dying);
    v("crystal_shard", p.crystal_shard);
    v("fake", p.fake);
    v("spin", p.spin);
    v("_spin_angle", p.spin_angle);
    v("_fixed_frame", p.fixed_frame);
    v("_anim", p.anim);
    v("_explosion", p.explosion);
    v("_anim_time", p.anim_time);
    v.via(
        "static_tex", [&] { return picture_path(p.static_tex); },
        [&](const std::string& path) { p.static_tex = picture_at(path); });
}
