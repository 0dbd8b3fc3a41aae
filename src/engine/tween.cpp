#include "engine/tween.h"

#include "core/numbers.h"

#include <utility>

double ease_evenly(double t) { return t; }

double ease_in_out(double t) { return t * t * (3 - 2 * t); }

double ease_out(double t) { return 1 - (1 - t) * (1 - t); }

Tween::Tween(double from, double to, double seconds, std::function<void(double)> set, Easing easing)
    : from_(from)
    , to_(to)
    , seconds_(seconds)
    , set_(std::move(set))
    , easing_(easing) {}

void Tween::update(double seconds) {
    passed_ += seconds;
    if (passed_ < seconds_) return set_(lerp(from_, to_, easing_(passed_ / seconds_)));
    free();
    set_(to_);
}

Handle<Tween> tween(Node& owner, double from, double to, double seconds, std::function<void(double)> set,
                    Easing easing) {
    return Handle<Tween>(&owner.add<Tween>(from, to, seconds, std::move(set), easing));
}
