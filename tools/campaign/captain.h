// A middling captain: looks for something new while the fleet is far, goes to stores with a full purse, buys what his
// ship lacks, and upgrades in a sensible order. Everything he does goes through `RunState::apply`, like a player's
// clicks.
//
// The class is written in three files: captain.cpp (events and upgrades), captain_shopping.cpp (stores and equipment) and
// captain_travel.cpp. How he fights: battle_plan.h.
#pragma once

#include "core/random.h"

#include <vector>

class RunState;
class ShipState;
struct Beacon;
struct StoreOffer;

class Captain {
  public:
    Captain(RunState& commanded, uint64_t seed)
        : run_(commanded)
        , rng_(seed) {}

    /// Takes one of the open choices.
    void answer();
    void shop();
    /// Mounts the best weapons, buys upgrades, and sends away whoever is too many.
    void manage_ship();
    /// Leaves, or waits for fuel. False when the run lets him do neither.
    bool travel();

  private:
    const ShipState& ship() const;

    void dismiss_surplus();
    void upgrade();
    int weapon_bars() const;
    /// Damage that his weapons do in ten seconds, about.
    double firepower() const;
    bool needs_power() const;
    /// Scrap that he keeps for the next store.
    int savings() const;

    void buy_best_offers();
    int appeal(const StoreOffer& offer) const;
    void sell_spares();
    void mount_best_weapons();

    int way_to(int from, int to) const;
    int jumps_until_taken(const Beacon& beacon) const;
    int prospect(const Beacon& beacon, int jump) const;
    int best_way(int from, int jump, std::vector<bool>& seen, int* first) const;
    int next_beacon() const;
    int next_against_flagship() const;
    bool choose_sector();

    RunState& run_;
    Rng rng_;
};
