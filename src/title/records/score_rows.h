// Draws a list of the best runs. Each row has the ship's picture and name, the score, the sector reached and the
// difficulty.
#pragma once

#include "core/vec2.h"
#include "profile/profile_records.h"

#include <optional>
#include <vector>

class Canvas;

/// `at`: the top left of the first ship's picture. Rows that do not fit on the screen are left out. `newest`: the index
/// of a run that has just ended, which is marked as new.
void draw_scores(Canvas& canvas, const std::vector<ScoreEntry>& scores, Vec2 at, std::optional<int> newest = {});
