#include "game_screen/staging/run_switches.h"

#include "run/run_state.h"
#include "run_screens/input_profile.h"

void apply_run_switches(const RunPtr& run) {
    if (!run->map) return; // game data without sectors
    InputProfile input;
    input.run = run;
    const StagedRun staged{*run, input}; // switches change the run, or act as the player through `input`
    for (const auto& given_switch : given_switches<const StagedRun>(
             {voyage_switches(), supply_switches(), hazard_switches(), last_stand_switches()}))
        given_switch.act(staged);
}
