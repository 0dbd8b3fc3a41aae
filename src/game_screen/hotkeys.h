// The keys of a battle.
#pragma once

class GameScreen;
struct InputEvent;

/// A key that went down. False when it means nothing here.
bool press_hotkey(GameScreen& screen, const InputEvent& event);
