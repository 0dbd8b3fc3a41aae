// Tables of switches that stage a moment, one row for each:
//
//     const SwitchRow<Pot> SWITCHES[] = {{"--pour=", pour}, {"--stir[=]", stir, 2}};
//     for (const auto& given : given_switches<Pot>({SWITCHES})) given.act(pot);
#pragma once

#include "core/command_line.h"
#include "game_screen/staging/switch_value.h"

#include <initializer_list>
#include <span>

template <class Target> struct SwitchRow {
    // Moments beside seconds after the start.
    static constexpr double AT_ONCE = -2;   // while the switches are read
    static constexpr double AFTER_ALL = -1; // when all of them are

    Switch name;
    void (*act)(Target& target, const SwitchValue& value);
    double moment = AT_ONCE; // where the value names none
};

template <class Target> struct GivenSwitch {
    const SwitchRow<Target>* row;
    SwitchValue value;

    void act(Target& target) const { row->act(target, value); }
    double moment() const { return value.at().value_or(row->moment); }
};

/// What the command line gives to these tables, in its order.
template <class Target>
std::vector<GivenSwitch<Target>> given_switches(std::initializer_list<std::span<const SwitchRow<Target>>> tables) {
    std::vector<GivenSwitch<Target>> given;
    for (const std::string& argument : command_line().args())
        for (const auto table : tables)
            for (const SwitchRow<Target>& row : table)
                if (const auto value = row.name.value_in(argument)) given.push_back({&row, SwitchValue(*value)});
    return given;
}
