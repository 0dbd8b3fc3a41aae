// One round of the autobattle without a screen: both ships, their commanders, and how the round ends.
//
// It has no rules of its own. It only gives the left ship a commander, lets shots arrive from the side where the other
// ship is seen, and measures the end. Once decided, the fight goes on until `over()`.
#pragma once

#include "autobattle/autobattle_layout.h"
#include "autobattle/autobattle_matchup.h"
#include "combat/combat.h"
#include "core/hooks.h"

#include <optional>
#include <string>
#include <vector>

class Beam;

/// How far a ship is shown turned, anticlockwise, in radians: ships of the enemy's look face each other.
double autobattle_ship_rotation(const ShipState& ship, bool on_left);

class AutobattleRound {
  public:
    enum class End { NONE, DESTROYED, CREW, TIME };

    AutobattleRound(Matchup matchup, uint64_t combat_seed, double round_seconds);

    /// One fixed step.
    void step(double seconds);
    bool fighting() const;
    bool over() const { return end != End::NONE && end_timer <= 0; }

    Combat combat;
    SpacePtr left;
    SpacePtr right;
    Matchup matchup;
    double round_time;  // seconds
    double round_t = 0; // seconds since it began, until it is decided
    End end = End::NONE;
    std::string end_text;
    double end_timer = 0; // seconds until the next round
    /// How both ships are seen, so that a beam goes on where it leaves the first one's view; none without a screen.
    std::optional<AutobattleLayout> seen;

  private:
    void command_left_ship();
    void check_end();
    void finish(End reason, std::string text, double wait_seconds);
    /// Degrees in ship space from which the other ship's shots should come.
    double toward_opponent(const ShipSpace& space) const;
    void aim_volley(const ShipState& shooter, WeaponState& weapon, const ShipState& target);
    void aim_new_beams();
    void join_halves(Beam& beam) const;

    bool left_had_crew_ = false;
    bool right_had_crew_ = false;
    std::vector<Handle<Shot>> aimed_beams_;
    Subscription fired_;
};
