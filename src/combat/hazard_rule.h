// The hazard of a beacon: asteroids, a sun, a nebula, an ion storm, a pulsar or the guns of a planet, alone or several
// together.
//
// The run makes one on arrival, saves it whole and drops it when the ship leaves. All its draws come from its own
// generator, so a beacon's hazard is the same each time the run is played again. `tick` belongs into each drawn frame,
// not into the fixed step of the fight.
//
// The class is written in three files: hazard_rule.cpp (what there is, and what the interface shows of it),
// hazard_strikes.cpp (flares and pulses) and hazard_shots.cpp (asteroids and the planet's guns).
#pragma once

#include "combat/hazard_env.h"
#include "core/fields.h"
#include "core/random.h"
#include "core/vec2.h"
#include "ship/system_name.h"

#include <algorithm>
#include <array>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Combat;
class ShipState;

class HazardRule {
  public:
    using Target = HazardTarget;
    /// The player's ship, then the enemy's. A place may be none.
    using Ships = std::vector<std::shared_ptr<ShipState>>;
    using Range = std::pair<double, double>;

    static constexpr double WARN_LEAD = 5.0;    // seconds before a strike from which it is announced
    static constexpr double SOUND_LEAD = 1.2;   // seconds before a strike at which it is heard
    static constexpr double FLASH_LEAD = 0.5;   // seconds before a strike at which the screen begins to flash
    static constexpr double FLASH_LENGTH = 1.0; // seconds

    static constexpr int ALLIED_GUNS = 9; // among `hud_effects`, which else are numbered like `Env`

    struct Flare {
        int fires = 0;
        int hits = 0;
    };
    /// A shot of the planet's guns that waits for its turn.
    struct GunShot {
        int ship = 0; // in whose space it arrives, a place in `Ships`
        Vec2 point;   // there
        bool decoy = false;
        bool missed = false; // its target dodged
        int roll = 0;        // degrees, 0 to 89
    };

    HazardRule() = default;
    /// `shield_level` is that of the player's ship: stronger ships meet thicker asteroid fields.
    static std::shared_ptr<HazardRule> create(Env environment, Target at, uint64_t seed, int shield_level);
    /// One more. Numbers that name no environment change nothing.
    void add_environment(Env environment, Target at, int shield_level);
    void set_planetary_defense(Target at);

    /// What lasts for as long as a ship stays here.
    void apply_status(ShipState& ship) const;
    /// One frame. Without a fight there are no shots and no numbers, but fires and damage.
    void tick(double seconds, const Ships& ships, Combat* combat);
    Flare sun_damage(ShipState& ship);
    /// The keys of the systems that were ionized.
    std::vector<SystemName> pulsar_damage(ShipState& ship);

    // What the screens show.
    bool has_env(Env environment) const;
    /// The one that fills the backdrop.
    Env visual_env() const;
    bool is_dangerous() const;
    /// Seconds until the next strike; infinite without one.
    double remaining() const;
    /// The numbers of up to two icons, 0 for none.
    std::array<int, 2> hud_effects() const;
    /// Text ids, or empty.
    std::string_view hud_tooltip(int effect, bool danger_zone = false) const;
    std::string_view warning() const;
    /// How bright the screen flashes, 0 to 1.
    double flash_alpha() const;
    /// True once for each shot that shakes the screen.
    bool take_screen_shake() { return std::exchange(screen_shake_queued, false); }

    Env env = Env::NONE; // the first that was added
    std::set<Env> envs;
    Target target = Target::ALL;
    Range period{28, 34}; // seconds between two strikes
    bool screen_shake_queued = false;
    Rng rng;
    double timer = 0; // seconds since the last flare, pulse or volley
    double goal = 30; // seconds at which the next one comes
    bool sound_done = false;
    double flash = -1; // seconds into the flash, -1 none
    int flares = 0;    // pulses and volleys too

    int ast_state = 0; // 0 calm, 1 and 2 showers
    double ast_state_timer = 0;
    double ast_spawn_timer = -1;
    int ast_level = 0; // 0 to 4
    int ast_next = 0;  // whose turn it is
    int asteroids_spawned = 0;

    double pds_timer = 2;
    bool pds_on = true; // for good off once an enemy, its only target, is gone
    std::vector<GunShot> pds_queue;
    Vec2 pds_origin{664, 311}; // on the frame
    int pds_shots = 0;
    int pds_volley_hits = 0;

  private:
    /// A number that floats up over a ship after a strike.
    struct Message {
        enum class Kind { HULL, ION, RESIST, SUPER };
        ShipState* ship;
        Kind kind;
        int amount;
        int room; // -1: the shield's centre
    };

    double draw(Range range);
    void new_goal();

    void tick_strikes(double seconds, const Ships& ships, Combat* combat);
    void strike(ShipState& ship);
    bool pulse_resisted(ShipState& ship);
    std::vector<SystemName> draw_systems(const ShipState& ship, int count, SystemName before);
    void ionize(ShipState& ship, SystemName key);
    void show_messages(Combat* combat);

    void start_asteroids(int shield_level);
    void tick_asteroids(double seconds, const Ships& ships, Combat* combat);
    void spawn_asteroid(ShipState& ship, bool is_player, Combat& combat);
    void tick_pds(double seconds, const Ships& ships, Combat* combat);
    void queue_salvo(const Ships& ships);
    bool pds_dodged(ShipState& ship);
    void launch_pds(const GunShot& shot, const Ships& ships, Combat* combat);

    std::vector<Message> messages_;
};

template <class V> void fields(V& v, HazardRule::GunShot& s) {
    v("ship", s.ship);
    v("point", s.point);
    v("decoy", s.decoy);
    v("missed", s.missed);
    v("roll", s.roll);
}

template <class V> void fields(V& v, HazardRule& h) {
    const auto clamped = [&](const char* name, int& field, int most) {
        v.via(
            name, [&] { return field; }, [&](int n) { field = std::clamp(n, 0, most); });
    };
    v("env", h.env);
    v.via(
        "envs",
        [&] {
            std::map<Env, bool> present;
            for (const Env e : h.envs) present[e] = true;
            return present;
        },
        [&](const std::map<Env, bool>& saved) {
            h.envs.clear();
            for (const auto& [e, present] : saved)
                if (present) h.envs.insert(e);
        });
    v("target", h.target);
    v("period", h.period);
    v("screen_shake_queued", h.screen_shake_queued);
    v("rng", h.rng);
    v("timer", h.timer);
    v("goal", h.goal);
    v("sound_done", h.sound_done);
    v("flash", h.flash);
    v("flares", h.flares);
    clamped("ast_state", h.ast_state, 2);
    v("ast_state_timer", h.ast_state_timer);
    v("ast_spawn_timer", h.ast_spawn_timer);
    clamped("ast_level", h.ast_level, 4);
    v("ast_next", h.ast_next);
    v("asteroids_spawned", h.asteroids_spawned);
    v("pds_timer", h.pds_timer);
    v("pds_on", h.pds_on);
    v("pds_queue", h.pds_queue);
    v("pds_origin", h.pds_origin);
    v("pds_shots", h.pds_shots);
    v("pds_volley_hits", h.pds_volley_hits);
}
