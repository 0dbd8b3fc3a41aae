// On the star map: the edges that the hunting fleet will reach with the next jumps, and after which jump.
#pragma once

#include "core/vec2.h"

#include <vector>

class Canvas;
class RunState;

namespace FleetForecast {
struct Edge {
    int jump;
    double x; // of the fleet's centre after it, in the coordinates of the beacons
};

/// From the second jump on: the map itself shows the first. Ends where the fleet has everything.
std::vector<Edge> forecast(const RunState& run);
/// `origin`: of the beacons' coordinates, on the canvas.
void draw(Canvas& canvas, const RunState& run, Vec2 origin);
}
