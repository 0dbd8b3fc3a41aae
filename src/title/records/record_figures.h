// The numbers in the player's records: the best values of a single run, the best crew members, and the sums of all
// runs.
#pragma once

class Canvas;
class PlayerProfile;
class ScoreKeeper;

/// Draws the numbers on the right half of the 1280x720 frame. `run`: a run that has just ended, whose numbers replace
/// the sums of all runs; null if there is none.
void draw_figures(Canvas& canvas, const PlayerProfile& profile, const ScoreKeeper* run);
