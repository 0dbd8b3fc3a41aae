#include "core/time_scale.h"

#include "core/services.h"

namespace {
struct TimeScale {
    double now = 1;
};
}

double time_scale() { return service<TimeScale>().now; }
void set_time_scale(double scale) { service<TimeScale>().now = scale; }
