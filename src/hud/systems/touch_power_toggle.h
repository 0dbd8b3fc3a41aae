// The switch of touch screens between giving and taking power. While one is shown it decides what a tap on a power bar
// or on an armament box does; without one a tap gives power, as a click does.
#pragma once

namespace TouchPowerToggle {
/// No layout has the switch yet.
constexpr bool live() { return false; }
constexpr bool removing() { return false; }
constexpr bool adding() { return live() && !removing(); }
}
