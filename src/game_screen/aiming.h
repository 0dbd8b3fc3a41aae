// What the views show of everything that the player aims at: crosses and lines of weapons, rooms that light up, and
// marks of ordered teleports, hacks and mind control.
#pragma once

class GameScreen;

/// Each frame, after the crew control had its time.
void show_aiming(GameScreen& screen);
/// The pointer itself says what it aims.
void show_aim_cursor(GameScreen& screen);
