#include "core/time_scale.h"

#include "core/services.h"

namespace {
struct TimeScale {
    double factor = 1;
};
}

double time_scale() { return service<TimeScale>().factor; }
void set_time_scale(double scale) { service<TimeScale>().factor = scale; }
