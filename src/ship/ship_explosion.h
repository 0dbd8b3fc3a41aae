// The end of a ship: small explosions, the big one, and the pieces of the hull that drift apart.
//
// A step moves it by game ticks; views draw `anims`, and once `final_boom` has come the `gibs` in place of the hull.
#pragma once

#include "core/random.h"
#include "core/rect.h"
#include "core/texture.h"
#include "gamedata/animation.h"

#include <string>
#include <string_view>
#include <vector>

class ShipExplosion {
  public:
    static constexpr double ENEMY_TIME = 3.0; // seconds
    static constexpr double PLAYER_TIME = 6.0;
    static constexpr double BOOM_AT = 1.5;
    static constexpr double ANIMS_UNTIL = 3.0; // small explosions are drawn only before
    static constexpr int MAX_SMALL = 25;
    static constexpr int SMALL_MARGIN = 32; // px taken off the width
    static constexpr int BOOM_MARGIN = 128;
    static constexpr double BOOM_SCALE = 2.0;
    static constexpr double BOOM_MIN_DIST = 64.0;
    static constexpr double CRACKLE_VOLUME = 0.25;
    static constexpr double JUMP_OUT_TIME = 4.0;
    static constexpr double JUMP_OUT_FROM = 0.75; // progress at which the ship starts to jump away

    /// A piece of the hull; places are relative to the hull picture.
    struct Gib {
        int index = 1;
        TexturePtr tex;
        Vec2 start;
        Vec2 pos;
        Vec2 vel;             // px a tick
        double rot = 0;       // degrees
        double rot_speed = 0; // degrees a tick
    };
    struct Blast {
        AnimPtr anim;
        Vec2 pos; // ship space, top left of the frame
        double t = 0;
        double scale = 1;

        double time() const;
    };

    ShipExplosion(std::string_view image, std::string_view layout, bool player);

    void start();
    /// `box` is where it bursts: the bounds of the ship's rooms.
    void step(double ticks, const Rect& box);
    /// 0 to 1.
    double progress() const;
    void set_jump_out(bool on);
    /// Of the jump away, 0 to 1; -1 before it begins.
    double jump_out_progress() const;
    const Gib* final_gib() const { return gibs.empty() ? nullptr : &gibs.back(); }

    double duration = ENEMY_TIME;
    double time = 0;
    bool running = false;
    bool done = false;
    bool final_boom = false;
    double sound_timer = -1;
    double explosion_timer = 0;
    std::vector<Gib> gibs;
    std::vector<Blast> anims;
    bool jump_out = false;

  private:
    void crackle(double seconds, const Rect& box);
    void boom(const Rect& box);
    Vec2 random_point(const Rect& box, int margin);
    void add_blast(std::string_view anim, Vec2 at, double scale);

    Rng rng_;
};
