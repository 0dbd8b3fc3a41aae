// The scene in which a battle is commanded, in a campaign or for its own sake; the windows of a campaign lie over it.
//
// It owns every piece and decides nothing itself: `update` and `input` are lists that say who is asked in which order,
// and the work is done by the files beside this one. Three lifetimes meet here:
//
// | as long as | what |
// | --- | --- |
// | the program | what the title handed over (`title/game_start.h`), and the scenario of single battles |
// | this scene | the fields of this class |
// | one build | all `GamePieces`: another beacon or another enemy brings new ones |
//
// The ships of a campaign belong to its run and outlive all three. Points on the screen are pixels of the canvas.
#pragma once

#include "core/rect.h"
#include "engine/node.h"
#include "game_screen/fight_watch.h"
#include "game_screen/game_pieces.h"
#include "game_screen/pause_records.h"
#include "game_screen/run_flow.h"

#include <array>
#include <memory>
#include <optional>

class HazardRule;
class RunState;
class TouchHud;

class GameScreen : public Node, public GamePieces {
  public:
    GameScreen();
    ~GameScreen() override;

    // The frame.
    void entered() override;
    void left() override;
    void step(double seconds) override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void input(InputEvent& event) override;

    /// Frees all pieces and makes new ones for what the run holds now.
    void rebuild();
    /// Loads the whole scene anew, at the end of the frame.
    void restart();
    /// The player's own pause, or the end of any.
    void toggle_pause();

    // Views and pointer.
    /// None for a ship that is not shown here.
    Space* space_of(const ShipState& of) const;
    Vec2 screen_to_world(const ShipState& on, Vec2 screen) const;
    Vec2 world_to_screen(const ShipState& on, Vec2 world) const;
    /// Where the ship's view lies on the screen; empty while it is hidden.
    Rect view_rect(const ShipState& of) const;
    /// The ship's point below the pointer, also below a simulated one; none beside its view.
    std::optional<Vec2> pointed_at(const ShipState& on) const;
    /// -1 beside all rooms.
    int pointed_room(const ShipState& on) const;
    /// A window lies over the battle, and gets the pointer.
    bool window_open() const;
    /// A menu lies over everything, and gets all input.
    bool menu_open() const;

    // The fight.
    /// Of the beacon; none where space is empty.
    HazardRule* hazard() const;
    /// Without an enemy nobody is hostile.
    bool enemy_hostile() const;
    /// Whether a weapon, the teleporter, hacking or mind control waits for a target.
    bool weapons_armed() const;
    void disarm_all();
    /// All that is aimed at an enemy; the teleporter still fetches whom it has sent.
    void lay_down_arms();
    /// A weapon or drone is being moved to another slot.
    bool dragging_armament() const;
    /// Holding Shift turns the autofire switch round for one shot.
    bool next_shot_auto() const;

    std::shared_ptr<RunState> run; // none in a single battle
    bool calibrating = false;      // the HUD for touch screens
    PauseRecords pauses;
    bool focused = true;               // the window has the keyboard
    bool single_view = false;          // shows one ship at a time
    bool showing_enemy = false;        // which of them
    bool pointer_locked = false;       // a simulated pointer stays where it is
    std::optional<Vec2> debug_pointer; // where on the enemy's ship the drawn beam ends, in place of the pointer
    /// Weapon, teleporter, hacking and mind control: which waited for a target in the last frame.
    std::array<bool, 4> armed_before{};
    FightWatch fight_watch;
    RunFlow run_flow; // in a run
    /// What fingers need. Never none.
    std::unique_ptr<TouchHud> touch;

  private:
    void let_go() const;
};
