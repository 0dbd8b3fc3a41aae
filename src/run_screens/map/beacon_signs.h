// What the star map says of each beacon: what is known of it, and what will become of it after the next jump.
//
//     if (const auto label = BeaconSigns::label(run, beacon)) draw(label->text, beacon.pos);
#pragma once

#include "core/rect.h"

#include <optional>
#include <string>
#include <vector>

class RunState;
struct Beacon;

namespace BeaconSigns {
struct Label {
    std::string text;
    std::string box; // colour of its pictures
};

bool out_of_fuel(const RunState& run);
/// Where the centre of the hunting fleet will be after the next jump, in map pixels.
Vec2 next_fleet_center(const RunState& run);
/// The fleet takes the beacon with the next jump.
bool is_threatened(const RunState& run, const Beacon& beacon);
/// A danger waits there, and the player knows of it.
bool shows_hazard(const RunState& run, const Beacon& beacon);

std::optional<Label> label(const RunState& run, const Beacon& beacon);
/// `at`: the beacon.
Rect label_rect(const std::string& text, Vec2 at);
/// On the frame, of all that are shown.
std::vector<Rect> label_rects(const RunState& run);
/// For whoever points at the beacon; empty for one that is not on the map.
std::string description(const RunState& run, int id);

/// From 0 to 1 and back in two seconds, each beacon at another moment.
double glow(const RunState& run, int id, double seconds);
}
