#include "gamedata/event_stand_ins.h"

#include "core/log.h"
#include "core/text.h"
#include "gamedata/event_db.h"
#include "gamedata/event_forms.h"
#include "gamedata/run_tuning.h"
#include "gamedata/varn_data.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <system_error>
#include <tuple>

namespace {
bool holds_events(const std::string& text) {
    const std::string_view marks[] = {"<event ", "<eventList", "<textList", "<imageList",
                                      "<ship ",  "<shipList",  "<sector"};
    return std::any_of(std::begin(marks), std::end(marks),
                       [&](std::string_view mark) { return text.find(mark) != text.npos; });
}

/// The key that most entries have; the first of the alphabet among equals.
std::string most_common(const std::map<std::string, int>& counts) {
    const auto most = std::max_element(counts.begin(), counts.end(),
                                       [](const auto& a, const auto& b) { return a.second < b.second; });
    return most == counts.end() ? "" : most->first;
}

/// A sector of that kind that is there from the start.
std::string first_sector(const EventDB& events) {
    const auto civilian = events.sector_types.find("CIVILIAN");
    if (civilian == events.sector_types.end()) return "";
    std::string found;
    for (const std::string& name : civilian->second) {
        const auto sector = events.sectors.find(name);
        if (sector == events.sectors.end() || sector->second->whole("minSector") > 0) continue;
        if (found.empty() || !sector->second->flag("unique")) found = name; // unique ones belong to the voyage
    }
    return found;
}

/// A sector that no voyage leads through by itself.
std::string hidden_sector(const EventDB& events) {
    std::set<std::string> hidden;
    for (const auto& [name, node] : events.sectors) hidden.insert(name);
    for (const auto& [type, names] : events.sector_types)
        for (const std::string& name : names) hidden.erase(name);
    hidden.erase(run_tuning().sectors.final_sector);
    hidden.erase(run_tuning().name_of("first_sector"));
    return hidden.empty() ? "" : *hidden.begin();
}

std::string usual_start(const EventDB& events) {
    std::map<std::string, int> starts;
    for (const auto& [name, node] : events.sectors)
        if (const XmlNodePtr start = node->child("startEvent"); start && events.has_event_or_list(start->text))
            ++starts[start->text];
    return most_common(starts);
}

/// A name that runs ask for, and what makes another one its equal.
struct Wish {
    std::string name;
    std::function<double(const EventForm&)> score; // none: where most sectors begin
    const char* part = "";                         // of the other name
};

std::vector<Wish> event_names() {
    using Form = EventForm;
    const auto calm = [](const Form& f) { return 1 - f.hostile - f.busy - f.nebula - f.fleet - f.reward; };
    const auto cloud = [](const Form& f) { return f.nebula - f.hostile - f.busy; };
    const auto hunters = [](const Form& f) { return f.fleet + f.hostile - f.nebula - 1; };
    const auto hunters_in_cloud = [](const Form& f) { return f.fleet + f.hostile + f.nebula / 2 - 1; };
    const auto fuel = [](const Form& f) { return f.fuel - f.hostile; };
    const auto spoils = [](const Form& f) { return f.reward - f.hostile - f.busy; };
    const RunTuning& tuning = run_tuning();
    const FleetEvents& fleet = tuning.fleet.names;
    return {{tuning.name_of("start_game"), nullptr},
            {tuning.name_of("start_beacon"), nullptr},
            {tuning.name_of("finish"), calm},
            {tuning.name_of("neutral"), calm},
            {tuning.name_of("nebula"), cloud, "NEBULA"},
            {tuning.name_of("finish_nebula"), cloud, "NEBULA"},
            {tuning.name_of("destroyed_default"), spoils},
            {tuning.name_of("dead_crew_default"), spoils},
            {fleet.fleet, hunters},
            {fleet.fleet_beacon, hunters},
            {fleet.fleet_nebula, hunters_in_cloud, "NEBULA"},
            {fleet.no_fuel, fuel},
            {fleet.no_fuel_distress, fuel},
            {fleet.no_fuel_fleet, hunters}};
}
}

std::vector<std::string> find_event_files() {
    const std::vector<std::string>& named = run_tuning().event_files;
    const auto is_there = [](const std::string& file) { return !varn_data().text("data/" + file).empty(); };
    if (std::all_of(named.begin(), named.end(), is_there) || varn_data().root().empty()) return named;

    std::vector<std::string> found;
    std::error_code problem;
    const std::filesystem::path folder =
        std::filesystem::path(varn_data().file_path("data/blueprints.xml")).parent_path();
    for (std::filesystem::directory_iterator file(folder, problem), end; !problem && file != end;
         file.increment(problem)) {
        const std::string name = file->path().filename().string();
        if (lower(name).ends_with(".xml") && holds_events(varn_data().text("data/" + name))) found.push_back(name);
    }
    // As with blueprints: the game's own, then the extended content's, then what replaces some of both.
    const auto place = [](const std::string& name) {
        return std::tuple(name.find("Overwrite") != name.npos, name.starts_with("dlc"), name);
    };
    std::sort(found.begin(), found.end(),
              [&](const std::string& a, const std::string& b) { return place(a) < place(b); });
    return found;
}

void fill_missing_names(EventDB& events) {
    if (events.sectors.empty()) return; // there is no campaign
    std::vector<std::string> chosen;
    const auto stand_in = [&](auto& table, const std::string& name, const std::string& other) {
        const auto found = table.find(other);
        if (found == table.end()) return;
        const auto content = found->second; // a new entry may move it
        table[name] = content;
        chosen.push_back(name + " is " + other);
    };

    const std::string first = run_tuning().name_of("first_sector"), secret = run_tuning().quests.secret_sector;
    if (events.sectors.count(first) == 0) stand_in(events.sectors, first, first_sector(events));
    if (events.sectors.count(secret) == 0) stand_in(events.sectors, secret, hidden_sector(events));

    std::vector<Wish> missing = event_names();
    std::erase_if(missing, [&](const Wish& wish) { return events.has_event_or_list(wish.name); });
    if (missing.empty() && chosen.empty()) return;
    const EventForms forms(events);
    for (const Wish& wish : missing) {
        std::string other = wish.score ? forms.best(wish.score, wish.part) : usual_start(events);
        if (other.empty() && wish.score) other = forms.best(wish.score);
        if (events.lists.count(other))
            stand_in(events.lists, wish.name, other);
        else
            stand_in(events.events, wish.name, other);
    }
    log_info("The game data has other names: %s", join(chosen, ", "));
}

std::string default_fleet(const EventDB& events) {
    const std::string named = run_tuning().name_of("default_auto_blueprint");
    if (!varn_data().blueprint_list(named).empty() || varn_data().has_ship_blueprint(named)) return named;
    std::map<std::string, int> fleets;
    for (const auto& [name, ship] : events.ships)
        if (const std::string fleet = ship->attr("auto_blueprint"); !fleet.empty()) ++fleets[fleet];
    return most_common(fleets);
}

std::string first_sector_name(const EventDB& events) {
    std::string id = run_tuning().name_of("first_sector_name");
    const auto sector = events.sectors.find(run_tuning().name_of("first_sector"));
    const XmlNodePtr names = sector == events.sectors.end() ? nullptr : sector->second->child("nameList");
    const XmlNodePtr own = names ? names->child("name") : nullptr;
    if (varn_data().tr_id(id) == id && own) id = own->attr("id"); // the data does not know the text
    return varn_data().tr_id(id);
}
