// What the combat HUD asks of the campaign. The game screen fills one in for each frame and hands it to the widgets;
// outside a campaign it stays as it is here.
#pragma once

#include "ship/varn_drive.h"

#include <memory>
#include <optional>

class HazardRule;

struct RunAnswers {
    struct Encounter {
        bool hostile = false;
        bool boss = false;
        bool escaping = false; // has decided to flee
        double escape_timer = VarnDrive::ESCAPE_SECONDS;
        bool escaped = false;
        bool done = false;
    };

    bool in_run = false;
    bool over = false;
    bool in_danger = false;
    bool has_store = false;      // at this beacon
    bool can_jump = false;       // nobody and no lack of fuel holds the ship here
    bool can_open_ship = false;  // the ship's own screen
    bool in_danger_zone = false; // the rebel fleet is here
    bool surge_coming = false;   // of the flagship's power
    std::optional<Encounter> enemy;
    std::shared_ptr<HazardRule> hazard;
};
