// The switch of touch screens between giving and taking power. While one is shown it decides what a tap on a power bar
// or on an armament box does; without one a tap gives power, as a click does.
#pragma once

#include <functional>
#include <utility>

namespace TouchPowerToggle {
/// No layout has the switch yet.
constexpr bool live() { return false; }
constexpr bool removing() { return false; }
constexpr bool adding() { return live() && !removing(); }

/// Does one or the other, as the switch stands when it is called.
template <class... Args>
std::function<void(Args...)> route(std::function<void(Args...)> add, std::function<void(Args...)> remove) {
    return [add = std::move(add), remove = std::move(remove)](Args... args) {
        removing() ? remove(args...) : add(args...);
    };
}
}
