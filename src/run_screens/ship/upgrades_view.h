// The upgrades tab of the ship's screen: a box for each system and for the reactor, and the undo button, which takes
// back all levels that were bought since the tab was opened.
//
// With a mouse a left click buys a level and a right click takes it back. On touch screens the first tap selects a box,
// and each further tap on it buys a level.
#pragma once

#include "engine/widget.h"

#include <memory>
#include <string>
#include <vector>

class InputProfile;
class RunState;

class UpgradesView : public Widget {
  public:
    struct Box {
        std::string system; // id of the system; empty for an empty box
        bool top = true;    // the box is in the upper of the two rows
        Rect rect;
    };
    // What `hit()` returns for the reactor and for the undo button.
    static constexpr const char* REACTOR = "reactor";
    static constexpr const char* UNDO = "undo";

    UpgradesView(std::shared_ptr<RunState> run, std::shared_ptr<InputProfile> input);

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;

    /// The boxes of the systems.
    std::vector<Box> boxes() const;
    /// What lies at this point: the id of a system, `REACTOR` or `UNDO`; empty for anything else.
    std::string hit(Vec2 at) const;

  private:
    void click(Vec2 at);
    /// True if the player cannot pay the next level. `target`: as `hit()` returns it.
    bool costs_too_much(const std::string& target) const;
    void draw_texts(Canvas& canvas) const;
    void draw_system(Canvas& canvas, const Box& box, bool hot) const;
    void draw_undo(Canvas& canvas, bool hot) const;
    /// Explains the system or reactor in a panel beside the window. `target`: as `hit()` returns it.
    void draw_info(Canvas& canvas, const std::string& target) const;
    void draw_reactor_info(Canvas& canvas) const;

    std::shared_ptr<RunState> run_;
    std::shared_ptr<InputProfile> input_;
    std::string selected_;   // on touch screens: the selected system's id, or `REACTOR`; may be empty
    bool was_shown_ = false; // the tab was shown in the previous frame
};
