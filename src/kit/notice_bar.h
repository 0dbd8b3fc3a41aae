// One notice above all scenes, from anywhere in the program: `notices().say("The mod \"Bells\" was stopped.")`.
//
// Each stays for a while of real time, also in a pause and from one scene to the next; a click goes through it. One bar
// in the tree, for as long as the program runs. It needs no game data.
#pragma once

#include "engine/layer.h"

class NoticeBar : public Layer {
  public:
    static constexpr int NUMBER = 115; // below tooltips
    static constexpr double TIME = 8;  // seconds

    NoticeBar()
        : Layer(NUMBER) {}
    void update(double seconds) override;
    void draw(Canvas& canvas) override;
};
