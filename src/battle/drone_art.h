// Drones in the space around a ship: body, gun, engine flame, glow, landing and explosion. Those that walk aboard are
// drawn with the crew.
#pragma once

class Canvas;
class Drone;

namespace DroneArt {
/// In the pixels of the space where it flies.
void draw(Canvas& canvas, Drone& drone);
}
