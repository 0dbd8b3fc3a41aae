// A campaign of the sample game on the stage, as the command line begins one.
//
//     RunStage stage({"--close-dialogs"});
//     stage.jump();                       // somewhere quiet
//     stage.run(JumpAnimation::PHASE_SECONDS);
#pragma once

#include "core/command_line.h"
#include "run/events/event_engine.h"
#include "run/goods/run_store.h"
#include "run/map/star_map.h"
#include "run/run_state.h"
#include "run_screens/input_profile.h"
#include "support/game_stage.h"

#include <string>
#include <vector>

struct RunCommandLine {
    explicit RunCommandLine(std::vector<std::string> switches) {
        switches.insert(switches.begin(), {"--run", "--seed=7"});
        command_line().set(std::move(switches));
        RunState::current().reset();  // of an earlier stage
        game_start().run_mode = true; // which may have read the switches already
    }
    LogCapture quiet; // a campaign has much to tell
};

class RunStage : RunCommandLine, public GameStage {
  public:
    explicit RunStage(std::vector<std::string> switches = {})
        : RunCommandLine(std::move(switches)) {}

    RunState& campaign() const { return *game.run; }
    /// Over the open map to the next beacon, where the event waits; by default nothing happens there.
    void jump(EventPtr event = EventEngine::new_event("QUIET")) {
        RunState& run = campaign();
        const int next = run.map->links_of(run.current_beacon).front();
        run.map->beacon(next)->event = std::move(event);
        run.map->beacon(next)->event_fresh = true; // also where the ship has been
        run.fleet->center.x = -5000;               // or it is there first
        run.ship->varn_charge = 1;
        game.input_profile->varn_button();
        frame();
        game.input_profile->beacon_click(next);
        frame();
    }
    static EventPtr question(const std::string& text = "Tea?") {
        EventPtr event = EventEngine::new_event("QUESTION");
        event->text = text;
        event->content = true;
        event->choices = {EventEngine::default_choice()};
        return event;
    }
};
