#include "game_screen/staging/run_switches.h"

#include "core/command_line.h"
#include "game_screen/staging/run_switch_table.h"
#include "run/run_state.h"
#include "run_screens/input_profile.h"

namespace {
const RunSwitch* find_switch(std::string_view argument) {
    for (const auto switches : {voyage_switches(), supply_switches(), hazard_switches(), last_stand_switches()})
        for (const RunSwitch& known : switches) {
            const bool takes_value = known.name.ends_with('=');
            if (takes_value ? argument.starts_with(known.name) : argument == known.name) return &known;
        }
    return nullptr;
}
}

bool is_run_switch(std::string_view argument) { return find_switch(argument) != nullptr; }

void apply_run_switches(const RunPtr& run) {
    if (!run->map) return; // game data without sectors
    InputProfile input;
    input.run = run;
    for (const std::string& argument : command_line().args()) {
        if (const RunSwitch* known = find_switch(argument))
            known->act({*run, input}, std::string_view(argument).substr(known->name.size()));
    }
}
