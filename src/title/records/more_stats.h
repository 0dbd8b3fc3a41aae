// The page with all that the profile counts, in three columns. Only mods open it: see `stats_more_button`.
#pragma once

#include "core/hooks.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

class Canvas;
class PlayerProfile;

/// Whether the records get a button that leads to this page.
inline constexpr Filter<bool> stats_more_button{"stats_more_button"};

namespace MoreStats {
struct Line {
    std::string label;
    std::optional<std::string> value = {}; // a heading has none
};
using Columns = std::array<std::vector<Line>, 3>;

Columns columns(const PlayerProfile& profile);
void draw(Canvas& canvas, const PlayerProfile& profile);
}
