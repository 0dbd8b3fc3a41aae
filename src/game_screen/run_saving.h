// When the campaign on the screen is written to its file.
#pragma once

class GameScreen;

/// False when it failed, and the player should know. A single battle and a campaign that is over need no saving.
bool save_run_now(const GameScreen& screen);
/// The player leaves by closing the window, or turns to another program on a phone: the campaign waits for them.
void save_at_close(GameScreen& screen);
/// For a crash: at the start of a campaign and of each sector.
void keep_run_copy(const GameScreen& screen);
