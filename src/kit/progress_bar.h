// How far some work is, from 0 to 1, with the percentage in figures.
#pragma once

#include "engine/widget.h"

class ProgressBar : public Widget {
  public:
    ProgressBar() { mouse = Mouse::IGNORE; }
    void draw(Canvas& canvas) override;

    double value = 0;
};
