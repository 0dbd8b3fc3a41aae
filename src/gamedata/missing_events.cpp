#include "gamedata/missing_events.h"

#include "gamedata/event_db.h"
#include "gamedata/event_traits.h"
#include "gamedata/run_tuning.h"

#include <algorithm>
#include <set>
#include <vector>

namespace {
using Traits = EventTraits;

/// What happens in an event: any of FIGHT, FLEET, REWARD and NEBULA.
using Plot = std::set<Traits::Trait>;
const Plot QUIET = {}, QUIET_IN_NEBULA = {Traits::NEBULA}, REWARD = {Traits::REWARD};
const Plot FIGHT_IN_NEBULA = {Traits::FIGHT, Traits::NEBULA}, FLEET_FIGHT = {Traits::FIGHT, Traits::FLEET},
           FLEET_FIGHT_IN_NEBULA = {Traits::FIGHT, Traits::FLEET, Traits::NEBULA};

/// Whether exactly this plot happens in an event, or in at least half of a list's events.
bool has_plot(const Traits& event, const Plot& plot) {
    const auto agrees = [&](Traits::Trait trait, double least_score) {
        const bool has_trait = event.score[trait] >= least_score;
        return has_trait == plot.contains(trait);
    };
    // Some events are known to take place in a nebula only by their texts, not all of which mention it: a quarter is
    // enough. With a reward the nebula is ignored, as the texts may call the remains of a ship a cloud.
    const bool nebula_agrees = plot.contains(Traits::REWARD) || agrees(Traits::NEBULA, 0.25);
    return agrees(Traits::FIGHT, 0.5) && agrees(Traits::FLEET, 0.5) && agrees(Traits::REWARD, 0.5) && nebula_agrees;
}

/// The share of the words in the name of `known` that the name of `event` has, too, from 0 to 1.
double name_similarity(const Traits& event, const Traits& known) {
    const auto shared = std::count_if(known.name_words.begin(), known.name_words.end(),
                                      [&](const std::string& word) { return event.name_words.contains(word); });
    return known.name_words.empty() ? 0 : double(shared) / double(known.name_words.size());
}

/// How well an event suits a topic; 0 if not at all. `similarity` comes from `name_similarity`.
double suitability(const Traits& event, Traits::Trait topic, double similarity) {
    const bool any_topic = topic == Traits::ORDINARY;
    const double score = event.score[topic] + similarity;
    const double least_score = any_topic ? 0.5 : 0.2;
    if (score < least_score) return 0;
    // Runs ask for the missing events by name. An event to which the game data leads is probably not one of them: it
    // must have several texts, and only the start of a sector may lead to it, unless any topic will do.
    if (event.source != Traits::NOTHING && event.text_count < 2) return 0;
    if (event.source >= Traits::LIST_OR_SHIP && !any_topic) return 0;
    // More texts are better. An event to which other events or the map lead counts only a tenth.
    return score * score * event.text_count / (event.source == Traits::EVENT_OR_MAP ? 10 : 1);
}

/// The names of all events for which runs ask.
std::vector<std::string> required_events() {
    const FleetEvents& fleet = run_tuning().fleet.names;
    std::vector<std::string> names = {fleet.fleet,   fleet.fleet_beacon,     fleet.fleet_nebula,
                                      fleet.no_fuel, fleet.no_fuel_distress, fleet.no_fuel_fleet};
    for (const char* key : {"start_game", "start_beacon", "neutral", "nebula", "finish", "finish_nebula",
                            "destroyed_default", "dead_crew_default"})
        names.push_back(run_tuning().name_of(key));
    return names;
}

/// The start event that most sectors name; "" if most name none, or no two the same.
std::string usual_start_event(const EventDB& events) {
    std::set<std::string> sectors;
    for (const auto& [type, names] : events.sector_types) sectors.insert(names.begin(), names.end());
    std::map<std::string, int> counts; // start event, or "" -> number of sectors
    for (const std::string& name : sectors) {
        const auto sector = events.sectors.find(name);
        const XmlNodePtr start = sector == events.sectors.end() ? nullptr : sector->second->child("startEvent");
        ++counts[start && events.has_event_or_list(start->text) ? start->text : ""];
    }
    std::string usual;
    int most = 1; // an event that only one sector names is not a usual one
    for (const auto& [name, count] : counts) {
        if (count <= most) continue;
        most = count;
        usual = name;
    }
    return usual;
}

/// Assigns an event or list of the game data to each required event.
class EventSearch {
  public:
    explicit EventSearch(const EventDB& events)
        : candidates_(event_traits(events)) {
        for (const std::string& name : required_events())
            if (events.has_event_or_list(name)) assign(name, name);
        assign(run_tuning().name_of("start_beacon"), usual_start_event(events));
    }

    /// Returns the replacements of the missing events. The order of the searches matters, because they skip events that
    /// are assigned already: events with a clear topic come first, ordinary ones are found among the rest.
    std::map<std::string, std::string> find_all() {
        const FleetEvents& fleet = run_tuning().fleet.names;
        const auto name_of = [](const char* key) { return run_tuning().name_of(key); };
        const std::string intro = name_of("start_game"), start = name_of("start_beacon"), neutral = name_of("neutral"),
                          nebula = name_of("nebula"), finish = name_of("finish"),
                          finish_nebula = name_of("finish_nebula"), destroyed = name_of("destroyed_default"),
                          dead_crew = name_of("dead_crew_default");

        find(finish_nebula, QUIET_IN_NEBULA, Traits::EXIT);
        find(nebula, QUIET_IN_NEBULA);
        assign(finish_nebula, best(QUIET_IN_NEBULA, [](const Traits& event) { return is_unused(event) ? 1 : 0; }));
        find(finish, QUIET, Traits::EXIT, finish_nebula);

        find(fleet.no_fuel_fleet, FLEET_FIGHT, Traits::FUEL);
        find(fleet.fleet_beacon, FLEET_FIGHT, Traits::EXIT, finish);
        find(fleet.fleet, FLEET_FIGHT);
        find(fleet.fleet_nebula, FLEET_FIGHT_IN_NEBULA);
        find(fleet.fleet_nebula, FIGHT_IN_NEBULA, Traits::FLEET, fleet.fleet); // a nebula may hide the fleet

        find(dead_crew, REWARD, Traits::CREW);
        find(destroyed, REWARD);
        find(dead_crew, REWARD);

        find(fleet.no_fuel_distress, QUIET, Traits::HELP);
        find(fleet.no_fuel, QUIET, Traits::FUEL, fleet.no_fuel_fleet);
        const auto length = [](const Traits& event) { return is_unused(event) ? double(event.text_length) : 0; };
        assign(intro, best(QUIET, length)); // the story at the start of a run is longer than other texts
        find(neutral, QUIET);               // before `start`: ordinary texts may contain words of its topic
        find(start, QUIET, Traits::START);

        // Names that are still without an event get that of a related name, or else a quiet one.
        assign(fleet.fleet, found_[fleet.fleet_beacon]);
        for (const std::string& name : {fleet.fleet_beacon, fleet.fleet_nebula, fleet.no_fuel_fleet})
            assign(name, found_[fleet.fleet]);
        assign(dead_crew, found_[destroyed]);
        assign(finish_nebula, found_[nebula]);
        assign(fleet.no_fuel_distress, found_[fleet.no_fuel]);
        assign(intro, found_[start]);
        assign(neutral, found_[intro]);
        for (const std::string& name : required_events()) assign(name, found_[neutral]);
        std::erase_if(found_, [](const auto& entry) {
            const auto& [name, event] = entry;
            return event.empty() || event == name; // nothing found, or not missing
        });
        return found_;
    }

  private:
    /// Whether nothing in the game data leads to the event: it must be there because runs ask for it.
    static bool is_unused(const Traits& event) { return event.source == Traits::NOTHING; }

    /// Uses `event` for the required event `name`. Does nothing if that has an event already or `event` is empty.
    void assign(const std::string& name, const std::string& event) {
        if (!found_[name].empty() || event.empty()) return;
        found_[name] = event;
        assigned_.insert(event);
    }

    /// Looks for an event to use for the missing `name`: one with this plot and topic, and if possible with a name like
    /// that of the event that was found for `related`.
    void find(const std::string& name, const Plot& plot, Traits::Trait topic = Traits::ORDINARY,
              const std::string& related = "") {
        // The traits of the event that was found for `related`, if there is one.
        const auto found = found_.find(related);
        const auto known = found == found_.end() ? candidates_.end() : candidates_.find(found->second);
        const Traits like = known == candidates_.end() ? Traits() : known->second;
        assign(name, best(plot, [&](const Traits& event) {
                   return suitability(event, topic, name_similarity(event, like));
               }));
    }

    /// The unassigned event with this `plot`, and no other, that has the highest rank; "" if no rank is above 0.
    template <class Rank> std::string best(const Plot& plot, const Rank& rank) const {
        std::string found;
        double highest = 0;
        for (const auto& [name, event] : candidates_) {
            const double own = rank(event);
            if (own <= highest || !has_plot(event, plot) || assigned_.contains(name)) continue;
            highest = own;
            found = name;
        }
        return found;
    }

    const std::map<std::string, Traits> candidates_;
    std::map<std::string, std::string> found_; // name of a required event -> event to use
    std::set<std::string> assigned_;           // all events in `found_`
};
}

std::map<std::string, std::string> replace_missing_events(const EventDB& events) {
    const std::vector<std::string> names = required_events();
    const bool complete = std::all_of(names.begin(), names.end(),
                                      [&](const std::string& name) { return events.has_event_or_list(name); });
    return complete ? std::map<std::string, std::string>() : EventSearch(events).find_all();
}
