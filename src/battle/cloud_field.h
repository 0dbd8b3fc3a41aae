// The breathing clouds of a nebula. They live in the beacon's space record.
#pragma once

#include "core/random.h"
#include "run/map/space_record.h"

#include <vector>

class CloudField {
  public:
    /// Goes on with the record's clouds, or fills it with new ones from its seed.
    CloudField(SpaceRecord& space, bool storm);

    void step(double seconds);

  private:
    void fill();
    CloudRecord new_cloud(Vec2 at);
    void pass(double ticks);
    void step_cloud(CloudRecord& cloud, double ticks);
    void strike(CloudRecord& cloud);

    SpaceRecord& space_;
    bool storm_;
    bool silent_ = false;
    Rng rng_{1};
};
