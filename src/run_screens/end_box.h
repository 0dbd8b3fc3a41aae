// The end of a single battle: a small box when the enemy is gone, or a dark screen that starts the battle again when it
// is clicked.
#pragma once

#include "core/key.h"
#include "engine/signal.h"
#include "engine/widget.h"
#include "run_screens/answer_delay.h"

#include <string>
#include <string_view>

class EndBox : public Widget {
  public:
    enum class Mode { VICTORY, GAME_OVER };

    EndBox();
    void open(Mode mode, std::string_view text_id);
    Signal<> restart; // after a game over
    Signal<> closed;  // after a victory

    void update(double seconds) override;
    void pointer(InputEvent& event) override;
    void draw(Canvas& canvas) override;
    /// The answer of a victory has a number. False where the key means nothing here.
    bool key(Key key);

  private:
    void close();
    void draw_victory(Canvas& canvas) const;
    void draw_game_over(Canvas& canvas) const;

    Mode mode_ = Mode::VICTORY;
    AnswerDelay delay_;
    std::string text_;
};
