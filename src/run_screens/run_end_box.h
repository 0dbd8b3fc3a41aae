// The end of a run: how it ended, its score, and the ways out of it. It shows itself once the run is over; after a
// victory the credits come first.
//
// It says what was chosen: "stats" for the records, or "restart", "hangar", "mainmenu" or "quit".
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"
#include "run_screens/answer_delay.h"
#include "run_screens/run_end_layout.h"

#include <memory>
#include <optional>
#include <string>

class CreditScreen;
class RunState;

class RunEndBox : public Widget {
  public:
    explicit RunEndBox(std::shared_ptr<const RunState> run);
    Signal<const std::string&> command;

    void update(double seconds) override;
    void pointer(InputEvent& event) override;
    void draw(Canvas& canvas) override;

    /// They lie over everything until they are through, or skipped.
    bool credits_shown() const;
    const MenuButtons& buttons() const { return buttons_; }
    /// What it draws on, for screens that scale it; empty before the end.
    Rect touch_group() const;

  private:
    void lay_out();
    void thank();
    Rect box() const;
    void draw_box(Canvas& canvas) const;
    void draw_texts(Canvas& canvas) const;

    std::shared_ptr<const RunState> run_;
    CreditScreen& credits_;
    AnswerDelay delay_;
    std::optional<RunEndLayout> layout_;
    std::string title_;
    MenuButtons buttons_;
    std::string hover_;
};
