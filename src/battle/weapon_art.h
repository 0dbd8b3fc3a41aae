// Weapons on their mounts: which frame they show, where they lie while they slide out of the hull, and the small charge
// bar beside an enemy's. Places are pixels of ship space.
//
// `slide` is how far a weapon has come out, 0 to 1; `crew_level` the skill of who mans the weapons, 0 for artillery.
#pragma once

#include "core/color.h"
#include "core/transform.h"
#include "ship/weapon_state.h"

class Canvas;
class ShipState;
struct WeaponMount;

namespace WeaponArt {
inline constexpr double SLIDE_TIME = 0.5; // seconds from inside the hull to all the way out

/// A weapon where it sits.
struct Placed {
    const WeaponState& weapon;
    const WeaponMount& mount;
    Vec2 at; // of the mount
    double slide = 1;
};

int frame_index(const WeaponState& weapon, int crew_level);
Vec2 slide_offset(const WeaponMount& mount, const WeaponAnim& anim, double slide);
/// From the pixels of one frame of the sheet to ship space.
Transform art_transform(const Placed& placed);
bool contains(const Placed& placed, Vec2 point);

struct Look {
    int crew_level = 0;
    Color modulate;
    Transform base;             // what the ship space itself is moved by
    bool shown_charged = false; // in the hangar
};
void draw(Canvas& canvas, const Placed& placed, const Look& look);

/// 0 free, 1 a hacking drone sits on the system that powers the weapon, 2 its pulse is on.
int hack_level(const ShipState& ship, const WeaponState& weapon);
bool charge_bar_visible(const ShipState& ship, const WeaponState& weapon);
void draw_charge_bar(Canvas& canvas, const Placed& placed, double charge, int hack_level);
}
