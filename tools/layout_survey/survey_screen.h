// A battle for fingers, on a canvas of any size.
#pragma once

#include "core/hooks.h"
#include "engine/tree.h"
#include "touch/room/controls.h"

#include <string>
#include <vector>

class GameScreen;
class ShipState;
class Window;

struct SurveyBattle {
    std::string ship;
    bool loaded = false; // with all systems at their highest level, eight aboard, all slots, and buttons of a mod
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
    /// Which part of a scene that slides is seen: 0 to 1.
    double pan_position() const;

    Tree& tree() { return tree_; }
    const GameScreen& game() const { return game_; }
    /// Where the canvas shows a part of a ship.
    Rect on_canvas(const ShipState& ship, const Rect& in_ship_space) const;

  private:
    Vec2 hud_layer() const;
    Control debug_button() const;
    std::vector<std::string> covered_rooms(const ShipState& ship) const;
    std::vector<std::string> over_enemy() const;

    Subscription load_;
    Tree tree_;
    GameScreen& game_;
};
