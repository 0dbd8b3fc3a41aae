// Weapons and drones as icons, by their names in the game data: for stores, the hangar and what an event brings. An
// unknown name draws nothing.
#pragma once

#include "core/vec2.h"

#include <string_view>

class Canvas;

namespace WeaponIcon {
/// Weapons stand upright on their sheets and lie in their icons: the frame's top is the icon's right end.
void draw_weapon(Canvas& canvas, std::string_view weapon, Vec2 center);
/// (0, 0) for one without a picture.
Vec2 weapon_size(std::string_view weapon);

/// It walks aboard a ship, and its icon is a portrait.
bool drone_walks(std::string_view drone);
/// A portrait keeps the colours of the player's drones.
void draw_drone(Canvas& canvas, std::string_view drone, Vec2 center);
/// What to leave free for it; nothing for a portrait.
Vec2 drone_size(std::string_view drone);
}
