// Something that happens once, after a while: `after(*this, 2.5, [this] { close(); })`. It belongs to a node and dies
// with it, so the call may use the node without asking.
#pragma once

#include "core/handle.h"
#include "engine/node.h"

#include <functional>

class Timer : public Node {
  public:
    Timer(double seconds_left_, std::function<void()> call);
    void update(double seconds) override;

    double seconds_left;

  private:
    std::function<void()> call_;
};

/// `free()` on the handle's timer ends it early.
Handle<Timer> after(Node& owner, double seconds, std::function<void()> call);
