// The battle waits while another program has the keyboard, if the player wants it so.
#pragma once

class GameScreen;

/// Once for each screen.
void watch_focus(GameScreen& screen);
/// To be called after each build: a new battle runs.
void pause_without_focus(GameScreen& screen);
