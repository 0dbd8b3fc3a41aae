// A bolt from the guns of a planet or a fleet. It grows as it comes near, passes every shield and cannot be shot down;
// the hazard that fires it decides beforehand whether it will miss.
#pragma once

#include "combat/projectile.h"

class PdsShot : public Projectile {
  public:
    static constexpr double START_SPEED = 60.0; // pixels a tick, for the first step
    static constexpr double SCALE_GROWTH = 7.0; // from its start to its target
    static constexpr double SPEED_BASE = 20.0;
    static constexpr double SPEED_PER_SCALE = 3.0;
    static constexpr int HEADING_MIN = 135;                              // degrees
    static constexpr const char* MISS_IMG = "img/numbers/text_miss.png"; // carried by a shot that `missed`

    class Smoke;

    /// `heading_roll` from 0 to 89 spreads the shots that leave for another space.
    void setup_pds(const std::shared_ptr<ShipSpace>& from, const std::shared_ptr<ShipSpace>& to, Vec2 start,
                   Vec2 target_point, bool is_decoy, bool missed_volley, int heading_roll);

    void step(double ticks, Rng& rng) override;
    /// Seconds that its impact plays, at the target point.
    double hit_time() const;

    Vec2 start_point; // where it began to grow
    double current_scale = 1;
    bool decoy = false; // aimed beside the ship
    bool hit_target = false;
    AnimPtr hit_anim;
    double hit_t = -1; // seconds since the impact, -1 while none plays

  protected:
    void collide(Rng&) override {}
    void enter_target_space(Rng& rng) override;

  private:
    void grow();
    void strike(Rng& rng);
};

/// The puff that its launch leaves.
class PdsShot::Smoke : public Shot {
  public:
    static constexpr const char* IMG = "img/effects/fire_smoke.png"; // frames side by side
    static constexpr int FRAMES = 7;
    static constexpr double FRAME = 34.0; // px
    static constexpr double LENGTH = 1.0; // seconds
    static constexpr double SCALE = 0.5;

    Smoke(const std::shared_ptr<ShipSpace>& space, Vec2 at);
    void step(double ticks, Rng& rng) override;

    double t = 0; // seconds
};

template <class V> void fields(V& v, PdsShot& p) {
    fields(v, static_cast<Projectile&>(p));
    v("start_point", p.start_point);
    v("current_scale", p.current_scale);
    v("decoy", p.decoy);
    v("hit_target", p.hit_target);
    v("_hit_anim", p.hit_anim);
    v("_hit_t", p.hit_t);
}
