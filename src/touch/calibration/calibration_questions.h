// The two windows over the calibration: one that shows the size of windows, and the question before changes are lost.
#pragma once

#include "engine/widget.h"

#include <functional>

class ConfirmWindow;

class CalibrationQuestions : public Widget {
  public:
    CalibrationQuestions();

    std::function<void()> discard; // the player wants to
    void ask_to_discard();
    void show_sample();
    bool open() const;
    /// Unanswered.
    void close();

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;

  private:
    ConfirmWindow* sample_;
    ConfirmWindow* question_;
};
