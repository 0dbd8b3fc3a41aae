#include "core/log.h"
#include "core/text.h"
#include "game_screen/staging/run_switch_table.h"
#include "run/events/dialog_answers.h"
#include "run/events/event_engine.h"
#include "run/goods/ship_management.h"
#include "run/map/star_map.h"
#include "run/run_state.h"
#include "run_screens/input_profile.h"
#include "ship/ship_state.h"

#include <array>

std::string_view yes_or_no(bool answer) { return answer ? "true" : "false"; }

std::string_view shown_event(const RunState& run) { return run.dialog ? std::string_view(run.dialog->name) : "-"; }

namespace {
bool holds(const EventPtr& event, Wanted wanted) {
    if (!event) return false;
    return wanted == Wanted::STORE ? event->store : event->ship && event->ship->hostile && !event->ship->hostile_only;
}
}

int nearest_beacon(const RunState& run, Wanted wanted) {
    int nearest = -1;
    size_t fewest = 0;
    for (const Beacon& beacon : run.map->beacons) {
        if (beacon.id == run.current_beacon || !holds(beacon.event, wanted)) continue;
        const size_t way = run.map->path(run.current_beacon, beacon.id).size();
        if (way == 0 || (nearest >= 0 && way >= fewest)) continue;
        nearest = beacon.id;
        fewest = way;
    }
    return nearest;
}

namespace {
void list_beacons(const RunHands& hands, std::string_view) {
    for (const Beacon& beacon : hands.run.map->beacons) {
        const EventPtr& event = beacon.event;
        log_info("beacon %d %s links %s: %s%s, %d choices%s", beacon.id, to_value(beacon.pos).text(),
                 to_value(beacon.links).text(), event ? event->name : "-", event && event->ship ? " +ship" : "",
                 event ? int(event->choices.size()) : 0, beacon.exit ? " EXIT" : "");
    }
}

void choose(const RunHands& hands, std::string_view number) {
    const bool done = hands.run.apply({RunIntent::CHOOSE, parse_int(number) - 1});
    log_info("choose %s: %s", number, done ? "ok" : "refused");
}

void jump(const RunHands& hands, std::string_view where) {
    RunState& run = hands.run;
    answer_dialogs(run);
    const int id = where == "ship" ? nearest_beacon(run, Wanted::SHIP) : parse_int(where);
    if (!run.map->beacon(id)) return;
    run.jump_to(id);
    log_info("jump %s -> beacon %d: %s", where, run.current_beacon, shown_event(run));
}

void show_event(const RunHands& hands, std::string_view name) {
    answer_dialogs(hands.run);
    hands.run.show_event(hands.run.engine->base_event(std::string(name)));
    log_info("event %s: %s", name, shown_event(hands.run));
}

void open_map(const RunHands& hands, std::string_view) {
    answer_dialogs(hands.run);
    log_info("map open: %s", yes_or_no(hands.input.varn_button()));
}

void select_beacon(const RunHands& hands, std::string_view which) {
    RunState& run = hands.run;
    const std::vector<int>& near = run.map->links_of(run.current_beacon);
    if (which != "near")
        hands.input.beacon_click(parse_int(which));
    else if (!near.empty())
        hands.input.beacon_click(near.front());
    log_info("select beacon %s: selected %d", which, run.selected);
}

void leave_sector(const RunHands& hands, std::string_view) {
    RunState& run = hands.run;
    answer_dialogs(run);
    if (run.map->beacon(run.map->exit)) run.jump_to(run.map->exit);
    answer_dialogs(run);
    run.enemy.reset();
    run.ship->varn_charge = 1;
    hands.input.varn_button();
    log_info("next sector: %s", yes_or_no(hands.input.next_sector()));
}

void choose_sector(const RunHands& hands, std::string_view number) {
    const RunState& run = hands.run;
    const std::vector<int> next = run.tree ? run.tree->neighbours(run.sector_id) : std::vector<int>();
    const int place = parse_int(number) - 1;
    if (place < 0 || place >= int(next.size())) return;
    hands.input.sector_click(next[size_t(place)]);
    log_info("sector: %d %s (%s)", run.sector + 1, run.sector_name, run.sector_desc);
}

void wait_here(const RunHands& hands, std::string_view) {
    answer_dialogs(hands.run);
    const bool waits = hands.input.wait_button();
    hands.run.step_wait(RunState::WAIT_SECONDS);
    log_info("wait: %s, event %s", yes_or_no(waits), shown_event(hands.run));
}

void open_ship_screen(const RunHands& hands, std::string_view tab) {
    answer_dialogs(hands.run);
    log_info("ship screen %s: %s", tab, yes_or_no(hands.run.apply({RunIntent::OPEN_SHIP_SCREEN, parse_int(tab)})));
}

void end_run(const RunHands& hands, std::string_view how) {
    if (how.starts_with("gameover_"))
        hands.run.game_over(std::string(how));
    else
        hands.run.end_run(std::string(how), "Debug end of run.");
}
}

std::span<const RunSwitch> voyage_switches() {
    static constexpr std::array SWITCHES{
        RunSwitch{"--list-beacons", list_beacons},
        RunSwitch{"--choose=", choose},
        RunSwitch{"--jump=", jump},
        RunSwitch{"--event=", show_event},
        RunSwitch{"--map", open_map},
        RunSwitch{"--select=", select_beacon},
        RunSwitch{"--sector-map", leave_sector},
        RunSwitch{"--choose-sector=", choose_sector},
        RunSwitch{"--wait", wait_here},
        RunSwitch{"--close-dialogs", [](const RunHands& hands, std::string_view) { answer_dialogs(hands.run); }},
        RunSwitch{"--ship-screen=", open_ship_screen},
        RunSwitch{"--distress", [](const RunHands& hands, std::string_view) { hands.input.distress_button(); }},
        RunSwitch{"--end=", end_run},
    };
    return SWITCHES;
}
