// A bomb that is beamed aboard: it appears on its point, waits and explodes. One that was dodged appears beside the
// ship. A bomb may also be meant for the ship that fires it.
#pragma once

#include "combat/shot.h"
#include "gamedata/animation.h"
#include "gamedata/item_blueprints.h"

struct HitOutcome;

class Bomb : public Shot {
  public:
    static constexpr double EXPLOSIVE_DELAY = 0.4; // seconds
    static constexpr double MISS_STEP = 117.0;     // px, of the walk out of the ship
    enum class Phase { APPEARING = 0, WAITING = 1, EXPLODING = 2 };

    void setup(const WeaponState& gun, const std::shared_ptr<ShipSpace>& from, const std::shared_ptr<ShipSpace>& to,
               Vec2 point, Rng& rng);

    void step(double ticks, Rng& rng) override;

    /// Seconds of the phases that an animation fills.
    double materialise_time() const;
    double explosion_time() const;
    /// The first point outside the ship; `direction` 0 to 3: up, down, left, right.
    static Vec2 miss_position(const ShipState& ship, Vec2 from, int direction);

    WeaponBlueprint bp;
    Damage dmg;
    Handle<ShipState> owner_ship;
    Handle<ShipState> target_ship;
    Vec2 target;
    bool missed = false;
    bool self_target = false; // meant for the firing ship
    Phase phase = Phase::APPEARING;
    double timer = 0; // seconds left of the phase
    AnimPtr anim;
    AnimPtr explosion;

  private:
    void explode(Rng& rng);
    void strike_super_shield(ShipState& ship);
    void strike(ShipState& ship, Rng& rng);
};

template <class V> void fields(V& v, Bomb& b) {
    v("position", b.position);
    v("depth", b.depth);
    v("bp", b.bp);
    v("dmg", b.dmg);
    v("owner_ship", b.owner_ship);
    v("target_ship", b.target_ship);
    v("dest_space", b.current_space);
    v("target", b.target);
    v("missed", b.missed);
    v("self_target", b.self_target);
    v("dead", b.dead);
    v("phase", b.phase);
    v("timer", b.timer);
    v("_anim", b.anim);
    v("_explosion", b.explosion);
}
