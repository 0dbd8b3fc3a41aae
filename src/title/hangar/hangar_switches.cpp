#include "title/hangar/hangar_switches.h"

#include "core/command_line.h"
#include "core/text.h"
#include "gamedata/player_ships.h"
#include "hud/tooltips/tooltip_service.h"
#include "title/hangar/hangar_view.h"
#include "title/title_state.h"

#include <algorithm>

namespace {
/// -1 if there is no such difficulty.
int difficulty_named(std::string_view name) {
    constexpr std::string_view NAMES[] = {"easy", "normal", "hard"};
    const auto* found = std::find(std::begin(NAMES), std::end(NAMES), name);
    return found == std::end(NAMES) ? -1 : int(found - NAMES);
}

/// Opens the hangar with a ship, given by number or by blueprint. Does nothing more if there is no such ship.
void choose_ship(TitleState& title, std::string_view number_or_blueprint) {
    int ship = 0;
    if (!read_number(number_or_blueprint, ship)) ship = ship_number(number_or_blueprint);
    if (title.screen != TitleState::Screen::HANGAR) title.open_hangar();
    if (layout_exists(ship, 0)) title.switch_ship(ship, title.ship_type);
}

/// Puts the pointer at a place such as "640,360", for staged screenshots.
void point_at(std::string_view place) {
    const std::vector<std::string_view> numbers = split(place, ",");
    if (numbers.size() == 2) tooltips().debug_pointer = Vec2(parse_real(numbers[0]), parse_real(numbers[1]));
}
}

void apply_hangar_switches(TitleState& title, HangarView& hangar) {
    for (const std::string& arg : command_line().args()) {
        // `name` includes the "=", if there is one: `--hangar-list` and `--hangar-list=1` are different switches.
        const size_t equals = std::min(arg.find('='), arg.size());
        const std::string_view name = std::string_view(arg).substr(0, equals + 1);
        const std::string_view value = std::string_view(arg).substr(std::min(equals + 1, arg.size()));
        if (name == "--hangar"_switch) title.open_hangar();
        if (name == "--pointer="_switch) point_at(value);
        if (name == "--hangar-ship="_switch) choose_ship(title, value);
        if (name == "--hangar-type="_switch) title.apply({TitleIntent::SET_TYPE, parse_int(value)});
        if (name == "--hangar-difficulty="_switch) title.apply({TitleIntent::SET_DIFFICULTY, difficulty_named(value)});
        if (name == "--hangar-qe="_switch) title.apply({TitleIntent::SET_QE, parse_int(value)});
        if (name == "--hangar-list"_switch) hangar.open_list(title.ship_type);
        if (name == "--hangar-list="_switch) hangar.open_list(std::clamp(parse_int(value), 0, TitleState::TYPES - 1));
        if (name == "--hangar-hide-rooms"_switch) title.apply({TitleIntent::TOGGLE_ROOMS});
    }
    // This one comes last in any case, so that the run begins with all the choices above.
    if (command_line().has("--hangar-start"_switch)) title.apply({TitleIntent::START});
}
