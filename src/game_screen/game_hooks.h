// The hooks of the game screen. Those of the fight itself are in `combat/fight_hooks.h`.
#pragma once

#include "core/hooks.h"
#include "core/vec2.h"
#include "engine/input_event.h"

class GameScreen;
class ShipState;
class ShipView;
class Space;

/// Every event before anybody else sees it. Only a cancel counts: it uses the event up.
inline constexpr Filter<InputEvent, GameScreen&> input_event{"input_event"};
/// Pointer events that are for the battle, in the pixels of the HUD and as they came. Only a cancel counts.
inline constexpr Filter<InputEvent, GameScreen&, const InputEvent&> combat_input{"combat_input"};
/// Each frame, when the marks of what is aimed are set; with the view of the enemy.
inline constexpr Event<GameScreen&, Space&> aim_preview{"aim_preview"};
/// The pointer is over a ship, at this point of its space.
inline constexpr Event<ShipState&, Vec2, ShipView&> ship_tooltip{"ship_tooltip"};
