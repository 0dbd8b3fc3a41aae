// Where weapons sit on a hull and where their shots begin, in pixels of ship space.
#pragma once

#include "core/vec2.h"

class ShipState;
class WeaponState;
struct WeaponAnim;
struct WeaponMount;

namespace WeaponGeometry {
inline constexpr double MISSILE_LAUNCH_OFFSET = 16.0; // px that missiles start further out

/// The point of the picture that lies on the mount, turned about with a mirrored one.
Vec2 mount_point(const WeaponMount& mount, const WeaponAnim& anim);
/// From the mount to the muzzle; zero without art.
Vec2 fire_vector(const WeaponMount& mount, const WeaponAnim& anim);
Vec2 fire_location(const ShipState& ship, const WeaponState& weapon);
}
