#include "game_screen/staging/battle_switches.h"

#include "core/command_line.h"
#include "core/services.h"
#include "core/text.h"
#include "engine/timer.h"
#include "game_screen/game_screen.h"
#include "game_screen/staging/battle_switch.h"
#include "game_screen/staging/screenshot_run.h"
#include "game_screen/view_placement.h"
#include "gamedata/varn_data.h"
#include "ship/ship_state.h"

#include <utility>

namespace {
/// A run goes on when its screen is loaded again; a single battle begins anew, and its switches with it.
struct AppliedSwitches {
    bool once = false;
};

/// By its whole name: "--pause" is not "--pause-menu".
const BattleSwitch* find_switch(std::string_view argument) {
    const std::string_view name = argument.substr(0, argument.find_first_of("=@"));
    for (const auto table : {window_switches(), ship_switches(), system_switches(), crew_switches(), weapon_switches(),
                             pointer_switches(), run_action_switches(), equipment_switches()})
        for (const BattleSwitch& known : table)
            if (known.name == name) return &known;
    return nullptr;
}

struct Order {
    const BattleSwitch* what;
    SwitchValue value;

    double moment() const { return value.at().value_or(what->moment); }
};

std::vector<Order> given_orders() {
    std::vector<Order> orders;
    for (std::string_view argument : command_line().args()) {
        const BattleSwitch* known = find_switch(argument);
        if (!known) continue;
        std::string_view value = argument.substr(known->name.size());
        if (value.starts_with('=')) value.remove_prefix(1);
        orders.push_back({known, SwitchValue(value)});
    }
    return orders;
}
}

bool is_battle_switch(std::string_view argument) { return find_switch(argument) != nullptr; }

void apply_battle_switches(GameScreen& screen) {
    if (std::exchange(service<AppliedSwitches>().once, true) && screen.run) return;
    const std::vector<Order> orders = given_orders();
    for (const double now : {BattleSwitch::AT_ONCE, BattleSwitch::AFTER_ALL})
        for (const Order& order : orders)
            if (order.moment() == now) order.what->act(screen, order.value);
    apply_view(screen);
    for (const Order& order : orders)
        if (order.moment() >= 0)
            after(screen, order.moment(), [&screen, order] { order.what->act(screen, order.value); });
    take_battle_pictures(screen);
}

ShipState& ship_named(const GameScreen& screen, std::string_view side) {
    return side == "enemy" ? *screen.enemy : *screen.ship;
}

int room_named(const ShipState& ship, std::string_view room) {
    if (const SystemState* system = ship.sys(room)) return system->room;
    int number = -1;
    return read_number(room, number) && number >= 0 && number < int(ship.layout.rooms.size()) ? number : -1;
}
