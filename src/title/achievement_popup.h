// Tells the player what was just won, in the corner above everything but tooltips: one piece of news after the other,
// each for a while of real time, also in a pause and from one scene to the next. One in the tree, for as long as the
// program runs.
#pragma once

#include "engine/layer.h"

#include <optional>

class AchievementPopup : public Layer {
  public:
    static constexpr int NUMBER = 110;
    static constexpr double DURATION = 3; // seconds

    AchievementPopup()
        : Layer(NUMBER) {}
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    std::optional<double> shown_for_; // seconds; none while there is no news
};
