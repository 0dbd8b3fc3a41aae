#include "engine/tween.h"

#include "core/numbers.h"

#include <utility>

namespace {
/// Progress of the value (0 to 1) at the fraction `t` of the time (0 to 1): slow at the start and end.
double eased(double t) { return t * t * (3 - 2 * t); }
}

Tween::Tween(double from, double to, double seconds, std::function<void(double)> set)
    : from_(from)
    , to_(to)
    , seconds_(seconds)
    , set_(std::move(set)) {}

void Tween::update(double seconds) {
    passed_ += seconds;
    if (passed_ < seconds_) return set_(lerp(from_, to_, eased(passed_ / seconds_)));
    free();
    set_(to_);
}

Handle<Tween> tween(Node& owner, double from, double to, double seconds, std::function<void(double)> set) {
    return Handle<Tween>(&owner.add<Tween>(from, to, seconds, std::move(set)));
}
