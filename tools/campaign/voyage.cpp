#include "voyage.h"

#include "captain.h"
#include "core/format.h"
#include "core/hash.h"
#include "place.h"
#include "run/run_hooks.h"
#include "run/run_log.h"
#include "run/run_state_fields.h"
#include "ship/crew/crew_identity.h"
#include "ship/ship_state.h"
#include "ship/trace.h"

#include <cmath>
#include <memory>

namespace {
constexpr int LONGEST = 400;          // arrivals: more, and the captain goes round in circles
constexpr double LONGEST_FIGHT = 300; // game seconds, then he leaves
constexpr double LONGEST_REPAIR = 60; // game seconds of peace at a beacon
constexpr double BETWEEN_ORDERS = 15; // seconds, so that the crew get where they are sent
constexpr double LONGEST_STAY = 1000;
constexpr double HURT = 0.5; // of the hull: from there on he thinks of leaving

/// Everything that outlives a campaign begins anew, so that each can be repeated alone.
void begin_anew(uint64_t seed) {
    CrewIdentity::rng(); // takes its first seed from the generator below
    global_rng().set_seed(seed);
}

std::string troubles(const ShipState& ship) {
    std::string text;
    for (const auto& [key, system] : ship.systems)
        text += formatted("%s %d/%d-%d ", key, system->power, system->level, system->damage);
    for (const CrewPtr& member : ship.crew)
        text +=
            formatted("%s%s %.0f in %d ", member->player_owned ? "" : "enemy ", member->race, member->hp, member->room);
    return text;
}

/// At this pace the ship falls before the enemy does. `hull`: what it had when the fight began.
bool is_losing(const ShipState& ship, int hull, const ShipState& enemy) {
    const int taken = hull - ship.hull;
    const int dealt = enemy.max_hull - enemy.hull;
    return ship.hull < HURT * ship.max_hull && ship.hull * dealt < enemy.hull * taken;
}

class Voyage {
  public:
    Voyage(const std::string& ship, Difficulty difficulty, uint64_t seed)
        : run_(RunState::new_run(int64_t(seed), {.ship = ship, .difficulty = difficulty}))
        , captain_(*run_, seed) {
        RunState::current() = run_;
    }
    ~Voyage() { RunState::current() = nullptr; }

    void play() {
        while (going_on()) {
            if (run_->phase == RunState::Phase::DIALOG)
                captain_.answer();
            else
                stay();
        }
        tell_fight();
        run_log("in the end: %s", troubles(*run_->ship));
    }
    RunState& run() { return *run_; }
    std::string fault;
    std::vector<FightResult> fights;
    double seconds = 0;

  private:
    bool going_on() {
        if (run_->arrival_serial > LONGEST) fault = "the campaign does not end";
        if (since_ > LONGEST_STAY) give_up();
        return run_->over.empty() && fault.empty();
    }

    /// Without fuel nobody leaves an enemy, and some enemies cannot be beaten; and a backup of the dead is of no use where
    /// nobody repairs the clone bay. Else he should have got away.
    void give_up() {
        if ((run_->has_hostile() && run_->ship->fuel() < 1) || run_->ship->own_crew().empty())
            run_->game_over("adrift");
        else
            fault = "the ship can no longer leave: " + troubles(*run_->ship);
    }

    /// At one place, until an event is shown or the ship leaves.
    void stay() {
        if (!place_ || !place_->is_current()) {
            tell_fight();
            place_.reset(); // one battle at a time
            place_ = std::make_unique<Place>(*run_);
            hull_ = run_->ship->hull;
            sector_ = run_->sector + 1;
            fought_ = false;
            since_ = 0;
        }
        while (going_on() && run_->phase == RunState::Phase::IDLE && place_->is_current() && !wants_to_leave()) {
            const double patience = run_->has_hostile() ? LONGEST_FIGHT : LONGEST_REPAIR;
            if (since_ > patience && std::fmod(since_, BETWEEN_ORDERS) < Place::STEP) place_->help_out();
            fought_ |= run_->has_hostile();
            place_->step();
            since_ += Place::STEP;
            seconds += Place::STEP;
        }
        if (!going_on() || run_->phase != RunState::Phase::IDLE || !place_->is_current()) return;
        captain_.shop();
        captain_.manage_ship();
        if (!captain_.travel()) fault = "the captain may neither leave nor wait";
    }

    void tell_fight() {
        if (!place_ || !place_->enemy || !fought_) return;
        const ShipState& enemy = *place_->enemy->ship;
        run_log("fight with %s: %.0f s, hull %d to %d, theirs %d of %d", enemy.blueprint.name, since_, hull_,
                run_->ship->hull, enemy.hull, enemy.max_hull);
        fights.push_back({enemy.blueprint.name, sector_, hull_ - run_->ship->hull, since_, run_->over == "gameover"});
    }

    bool wants_to_leave() const {
        const ShipState& ship = *run_->ship;
        if (!run_->can_open_map()) return false;
        if (run_->has_hostile()) return since_ > LONGEST_FIGHT || is_losing(ship, hull_, *place_->enemy->ship);
        return !place_->unrest() || since_ > LONGEST_REPAIR;
    }

    RunPtr run_;
    Captain captain_;
    std::unique_ptr<Place> place_;
    double since_ = 0; // seconds at this place
    int hull_ = 0;     // on arrival
    int sector_ = 1;
    bool fought_ = false;
};

/// What one campaign comes to, as a number.
uint64_t digest_of(const RunState& run) {
    return hash64(to_bytes(save_fields(run)) + to_bytes(save_fields(*run.ship)));
}
}

VoyageResult play_voyage(const std::string& ship, Difficulty difficulty, uint64_t seed) {
    begin_anew(seed);
    VoyageResult result;
    const Subscription met = hooks().add_filter(event_resolved, "campaign", 0, [&](const EventPtr& event, RunState&) {
        if (event && !event->name.empty()) ++result.events[event->name];
        return FilterAnswer<EventPtr>();
    });
    Voyage voyage(ship, difficulty, seed);
    voyage.play();

    const RunState& run = voyage.run();
    result.ship = ship;
    result.end = run.over == "victory" ? run.over : run.over_cause;
    result.fault = voyage.fault;
    result.sector = run.score.sector;
    result.beacons = run.score.beacons();
    result.ships = run.score.ships();
    result.scrap = run.score.scrap();
    result.score = run.score.score();
    result.seconds = voyage.seconds;
    result.fights = voyage.fights;
    result.digest = digest_of(run);
    return result;
}
