// How fast the game runs, from half to three times its speed, while it runs at all: in a pause and behind the windows of
// a run time is normal.
//
// It turns three screws of the main loop: the time scale, the rate of steps, and how many steps a frame may hold. So a
// step of the fight covers as much time at every speed from 1 on.
#pragma once

#include "core/handle.h"
#include "core/hooks.h"
#include "engine/input_event.h"

#include <array>
#include <string>
#include <vector>

class GameScreen;
class SpeedControl;
class Tree;

class GameSpeed {
  public:
    static constexpr std::array STEPS{0.5, 0.75, 1.0, 1.25, 1.5, 2.0, 3.0};
    static constexpr int NORMAL = 2; // place of 1.0

    /// 1 while the player has not switched this on.
    double speed() const;
    /// "1.25x"
    std::string label() const;
    bool can_step(int direction) const;
    /// One step up or down, with its sound; false at the end.
    bool step(int direction);
    void back_to_normal();

    /// In each frame of the control.
    void apply(Tree& tree, bool running);
    void restore();

    void add_control(SpeedControl& control);
    /// Behind a window the keys are letters, for names.
    FilterAnswer<InputEvent> use_input(const InputEvent& event, const GameScreen& screen);

  private:
    int index_ = NORMAL;
    Tree* changed_ = nullptr; // the tree that runs at another speed, and what it had before
    int usual_rate_ = 0;
    int usual_most_ = 0;
    std::vector<Handle<SpeedControl>> controls_;
};
