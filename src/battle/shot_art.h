// Shots in flight, in the pixels of the space where they are: bolts, missiles, asteroids, bombs and beams, and how each
// of them ends.
#pragma once

class Canvas;
class Shot;

namespace ShotArt {
void draw(Canvas& canvas, const Shot& shot);
}
