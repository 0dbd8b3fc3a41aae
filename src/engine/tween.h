// Moves one value from here to there over some time, slow at both ends:
//
//     tween(*this, pan, 1.0, 0.35, [this](double v) { set_pan(v); });
#pragma once

#include "core/handle.h"
#include "engine/node.h"

#include <functional>

class Tween : public Node {
  public:
    Tween(double from, double to, double seconds, std::function<void(double)> set);
    void update(double seconds) override;

  private:
    double from_;
    double to_;
    double seconds_;
    double passed_ = 0;
    std::function<void(double)> set_;
};

/// Sets the value on every frame, and at last to exactly `to`. It belongs to a node and dies with it.
Handle<Tween> tween(Node& owner, double from, double to, double seconds, std::function<void(double)> set);
