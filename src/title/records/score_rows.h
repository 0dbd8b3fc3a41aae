// The rows of a score list: ship, name, points and how far it came.
#pragma once

#include "core/vec2.h"
#include "profile/profile_records.h"

#include <optional>
#include <vector>

class Canvas;

/// `at`: the top left of the first ship's picture. Rows that the frame has no room for are left out. `newest`: the row
/// of the run that is just over.
void draw_scores(Canvas& canvas, const std::vector<ScoreEntry>& scores, Vec2 at, std::optional<int> newest = {});
