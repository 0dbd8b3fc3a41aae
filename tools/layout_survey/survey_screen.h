// A battle for fingers, on a canvas of any size.
#pragma once

#include "core/hooks.h"
#include "core/services.h"
#include "engine/tree.h"

#include <string>
#include <vector>

class GameScreen;
class Window;
struct Measures;
struct Plan;

struct SurveyBattle {
    std::string ship;
    bool loaded = false; // with all systems at their highest level, eight aboard, and every slot that there can be
    std::string enemy = "REBEL_FAT";
};

class SurveyScreen {
  public:
    SurveyScreen(Window& window, const SurveyBattle& battle);

    void show(Vec2i canvas, bool enemy);
    /// What is wrong with the layout that is shown, in words.
    std::vector<std::string> faults() const;
    const Measures& measures() const;
    const Plan& plan() const;

  private:
    std::vector<std::string> covered_rooms() const;

    Subscription load_;
    Tree tree_;
    GameScreen& game_;
};
