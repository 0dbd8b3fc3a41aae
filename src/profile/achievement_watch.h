// Watches the run in play for what earns achievements. It counts in `RunTrack::ach`, which is saved with the run, and on
// each occasion asks the `achievement_checks` that are still open.
#pragma once

#include "core/hooks.h"
#include "profile/achievement_checks.h"

#include <string>
#include <utility>
#include <vector>

class AchievementTracker;
class CrewMember;
struct BeamOutcome;
struct ChoiceView;

class AchievementWatch {
  public:
    explicit AchievementWatch(AchievementTracker& tracker);

  private:
    /// Statistics, at priority 0, have counted before.
    template <class Hook, class What> void listen(const Hook& hook, What what) {
        listens_.push_back(hooks().listen(hook, "achievements", 1, std::move(what)));
    }
    void listen_to_run();
    void listen_to_ships();
    void listen_to_fight();

    // The run.
    void begin(RunState& run);
    void follow(const RunState& run);
    /// Of what the next fight begins with.
    void take_stock(RunState& run);
    void arrive(RunState& run);
    void count_choice(RunState& run, const ChoiceView& choice);
    void end_fight(RunState& run, const std::string& outcome);

    // The ships.
    void step(RunState& run);
    void count_volley(const ShipState& ship, const WeaponState& weapon);
    void count_drone(const ShipState& ship, const Drone& drone);
    void count_death(const ShipState& ship, const CrewMember& who);
    void count_dodge(const ShipState& ship, bool dodged);
    void count_beam(ShipState& ship, Beam& beam, const BeamOutcome& hit);

    /// Awards what this occasion brings.
    void look(const RunState& run, Occasion occasion);

    AchievementTracker& tracker_;
    std::vector<const AchievementCheck*> open_; // what the run can still earn: nothing else is asked 60 times a second
    FightRecord fight_;
    std::vector<Subscription> listens_;
};
