// The menu over a battle that stands still: back to it, out of it, or to the options. Beside the buttons it says how hard
// the game is, whether the extras are on, and what the ship has achieved.
//
// It changes nothing itself but says what was chosen: "continue", "mainmenu", "hangar", "reset", "options" or "save".
// Before "hangar" and "reset", which give up a run, it asks.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"
#include "ship/difficulty.h"

#include <memory>
#include <string>
#include <string_view>

class ConfirmWindow;
class ControlsWindow;
class PauseMenuFace;
class Trophies;

class PauseMenuView : public Widget {
  public:
    explicit PauseMenuView(std::shared_ptr<const Trophies> won);

    /// What it lies over. Whoever leaves a saved run finds it again, and nobody gives up a battle that has ended.
    enum class Over { ENDED_BATTLE, SINGLE_BATTLE, RUN, SAVED_RUN };
    void open(Difficulty difficulty, bool qe_on, std::string_view ship_blueprint, Over over);
    /// A line below the menu, until it is opened again: why it could not be left.
    void say(std::string_view text);
    Signal<const std::string&> command;

    void update(double seconds) override;
    void pointer(InputEvent& event) override;
    void pointer_left() override { hover(""); }
    void unhandled_key(InputEvent& event) override;

    /// A left click. Answers the name of the button that it met, "confirm_yes" or "confirm_no", else nothing.
    std::string click(Vec2 at);
    bool confirming() const;
    const MenuButtons& buttons() const;
    /// What it draws on, for screens that scale it.
    Rect touch_group() const;

  private:
    void label_buttons();
    bool gives_up(const std::string& name) const;
    void hover(const std::string& name);
    void ask(const std::string& name);
    std::string answer(Vec2 at);
    void close_question();
    void send(const std::string& name);

    std::shared_ptr<const Trophies> won_;
    Over over_ = Over::RUN;
    std::string ship_; // the blueprint whose achievements are shown
    PauseMenuFace* face_;
    ControlsWindow* controls_;
    ConfirmWindow* question_;
    std::string pending_; // what waits for the answer
};
