// The records of a player in numbers: the best of one run, the best of the crew, and the sums of all runs.
#pragma once

class Canvas;
class PlayerProfile;
class ScoreKeeper;

/// At their places on the right half of the frame. `run`: one that is just over, shown in place of the sums.
void draw_figures(Canvas& canvas, const PlayerProfile& profile, const ScoreKeeper* run);
