// Who gets what the player does: the one place that decides it.
#pragma once

enum class MouseButton : int;
class GameScreen;
struct InputEvent;

/// Every event comes here before any widget or view sees it. What this marks as handled goes no further.
void route_input(GameScreen& screen, InputEvent& event);

// Presses that reached a view. `room` is -1 beside all of them; with Shift the shot goes against the autofire switch.
void press_on_enemy(GameScreen& screen, int room, MouseButton button, bool shift);
void release_on_enemy(GameScreen& screen, MouseButton button, bool shift);
void press_on_player(GameScreen& screen, int room, MouseButton button, bool shift);
