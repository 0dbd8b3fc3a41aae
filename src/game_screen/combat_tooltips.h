// What the pointer tells over the two ships.
#pragma once

class GameScreen;

/// What all tooltips of the frame hang on, before anybody asks for one.
void set_tooltip_flags(const GameScreen& screen);
/// Each frame. The last that has something to say wins: warnings for who aims, then crew, then ships, then drones.
void request_combat_tooltips(GameScreen& screen);
