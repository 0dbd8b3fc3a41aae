// One firing of a beam: a line that sweeps over the target from one point to another and strikes every room and tile it
// passes.
//
// It lives in the target's space, where the line comes from beyond the shield (a drone's beam: from the drone). In the
// firing ship's space a second line leaves the weapon's `mount` along `heading`. A shield stops it or takes its layers
// off the damage.
#pragma once

#include "combat/shot.h"
#include "core/color.h"
#include "core/hooks.h"
#include "gamedata/animation.h"
#include "gamedata/item_blueprints.h"

#include <optional>
#include <utility>
#include <vector>

class Beam;
struct BeamOutcome;

inline constexpr Event<ShipState&, Beam&, const BeamOutcome&> beam_damage{"beam_damage"};

class Beam : public Shot {
  public:
    static constexpr double DEFAULT_SPEED = 5.0;    // pixels a tick
    static constexpr double SIDE_DISTANCE = 600.0;  // px from the shield's centre to the line's start
    static constexpr double SMOKE_STEP = 5.0;       // px between two puffs
    static constexpr Vec2 CONTACT_OFFSET{24, 33};   // px from the contact picture's corner to the sweeping point
    static constexpr double OUT_LENGTH = 2000.0;    // px, of the line in the firing ship's space
    static constexpr double WOBBLE = 0.125;         // degrees a tick
    static constexpr double WIDTH_PER_DAMAGE = 6.0; // px
    static constexpr double CONTACT_TIME = 0.75;    // seconds of a contact without an animation

    /// What it leaves on the hull.
    struct Puff {
        Vec2 pos;
        double t = 0; // seconds
        AnimPtr anim;
        double scale = 1;
        int first = 0; // the frame it begins with
    };

    /// The sweep goes from `p1` to `p2`, in the target's ship space. Its line comes from a `side` as `side_point` has it.
    void setup(const std::shared_ptr<WeaponState>& gun, const std::shared_ptr<ShipSpace>& from,
               const std::shared_ptr<ShipSpace>& to, Vec2 p1, Vec2 p2, int side, Rng& rng);

    void step(double ticks, Rng& rng) override;
    void abandon() override;

    /// A beam that crosses between two spaces also shows in the firing one.
    bool has_source_line() const { return !dead && started && source_space != current_space; }
    /// Where a line begins that comes from side 0 to 3: left, right, top, bottom.
    static Vec2 side_point(const ShipState& ship, int side, Rng& rng);

    std::shared_ptr<WeaponState> weapon; // without power the beam ends
    WeaponBlueprint bp;
    Damage dmg; // of each room and tile
    Handle<ShipState> owner_ship;
    Handle<ShipState> target_ship;
    Handle<ShipSpace> source_space;
    double length = 0;                  // px, the longest sweep
    double speed_units = DEFAULT_SPEED; // pixels a tick
    Vec2 target1;
    Vec2 target2;
    Vec2 current;       // the sweeping point
    Vec2 sub_start;     // where the line in the target's space begins
    Vec2 mount;         // the weapon's muzzle, in the firing ship's space
    double heading = 0; // degrees
    double dh = 0;      // degrees a tick
    bool started = false;
    bool finished = false;

    // As the last step left it.
    bool pierced = true;   // it reaches the ship
    bool shielded = false; // it crosses a raised shield
    Vec2 shield_point;     // where it meets the shield
    int last_damage = 0;   // what the shield lets through
    int last_room = -1;
    int last_tile = -1;
    bool super_hit = false; // it has struck the super shield

    Color color = Color::bytes(227, 39, 39);
    AnimPtr contact;
    std::vector<double> contacts; // seconds since each began
    double contact_timer = -1;    // seconds until the next one
    std::vector<Puff> smoke;
    std::optional<Vec2> last_smoke;
    AnimPtr smoke_anim = fire_smoke_anim();
    AnimPtr explosion1; // of heavy beams

    static AnimPtr fire_smoke_anim();

  private:
    void sweep(double ticks);
    void collide(Rng& rng);
    void strike_super_shield(ShipState& ship);
    /// What the shield leaves of the damage.
    int damage_through(const ShipState& ship);
    void strike(ShipState& ship, Rng& rng);
    void report(const ShipState& ship, const BeamOutcome& hit) const;
    Vec2 shield_entry(const ShipState& ship) const;
    void age_effects(double seconds);
    void leave_traces();
    void leave_puff();
    void end();
};

template <class V> void fields(V& v, Beam::Puff& p) {
    v("pos", p.pos);
    v("t", p.t);
    v("anim", p.anim);
    v("scale", p.scale);
    v("first", p.first);
}

template <class V> void fields(V& v, Beam& b) {
    v("position", b.position);
    v("depth", b.depth);
    v("weapon", b.weapon);
    v("bp", b.bp);
    v("dmg", b.dmg);
    v("owner_ship", b.owner_ship);
    v("target_ship", b.target_ship);
    v("source_space", b.source_space);
    v("dest_space", b.current_space);
    v("length", b.length);
    v("speed_units", b.speed_units);
    v("target1", b.target1);
    v("target2", b.target2);
    v("current", b.current);
    v("sub_start", b.sub_start);
    v("mount", b.mount);
    v("heading", b.heading);
    v("dh", b.dh);
    v("started", b.started);
    v("finished", b.finished);
    v("dead", b.dead);
    v("pierced", b.pierced);
    v("shielded", b.shielded);
    v("shield_point", b.shield_point);
    v("last_damage", b.last_damage);
    v("last_room", b.last_room);
    v("last_tile", b.last_tile);
    v("_super_hit", b.super_hit);
    v("color", b.color);
    v("_contact", b.contact);
    v("_contacts", b.contacts);
    v("_contact_timer", b.contact_timer);
    v.via(
        "_smoke", [&] { return b.smoke; },
        [&](std::vector<Beam::Puff> puffs) {
            for (Beam::Puff& puff : puffs)
                if (!puff.anim) puff.anim = b.smoke_anim; // it has no name to be saved by
            b.smoke = std::move(puffs);
        });
    v("_last_smoke", b.last_smoke);
    v("_explosion1", b.explosion1);
}
