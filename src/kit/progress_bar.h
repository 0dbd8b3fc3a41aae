// A progress bar with the percentage as text. It needs no game data.
#pragma once

#include "engine/widget.h"

class ProgressBar : public Widget {
  public:
    ProgressBar() { mouse = Mouse::IGNORE; }
    void draw(Canvas& canvas) override;

    double value = 0; // progress, 0 to 1
};
