// Where things are on a ship, in pixels of ship space.
#include "core/numbers.h"
#include "ship/ship_state.h"

Rect ShipState::room_rect(int room) const {
    for (const LayoutRoom& r : layout.rooms)
        if (r.id == room) return {origin + Vec2(r.tiles.pos) * double(TILE), Vec2(r.tiles.size) * double(TILE)};
    return {};
}

Rect ShipState::rooms_bounds() const {
    if (layout.rooms.empty()) return {};
    Rect bounds = room_rect(layout.rooms.front().id);
    for (const LayoutRoom& r : layout.rooms) bounds = bounds.merged(room_rect(r.id));
    return bounds;
}

Vec2 ShipState::random_room_center(Rng& draws) const {
    const std::optional<int> pick = draws.pick(int(layout.rooms.size()));
    return pick ? room_rect(layout.rooms[size_t(*pick)].id).center() : shield_center;
}

Vec2 ShipState::hull_position() const { return origin + layout.img_rect.pos; }

Vec2 ShipState::mount_position(int index) const {
    if (index < 0 || index >= int(mounts.size())) return shield_center;
    return hull_position() + mounts[size_t(index)].pos;
}

bool ShipState::inside_shield(Vec2 point) const {
    if (shield_axes.x <= 0 || shield_axes.y <= 0) return false;
    const Vec2 d((point.x - shield_center.x) / shield_axes.x, (point.y - shield_center.y) / shield_axes.y);
    return dot(d, d) <= 1;
}

int ShipState::room_at(Vec2 point) const {
    for (const LayoutRoom& r : layout.rooms)
        if (room_rect(r.id).contains(point)) return r.id;
    return -1;
}

int ShipState::tile_at(int room, Vec2 point) const {
    const Rect rect = room_rect(room);
    if (room < 0 || !rect.contains(point)) return -1;
    const Vec2 inside = (point - rect.pos) / double(TILE);
    return floored(inside.y) * whole(rect.size.x / TILE) + floored(inside.x);
}

Vec2 ShipState::tile_center(int room, int tile) const {
    const Rect rect = room_rect(room);
    const int width = whole(rect.size.x / TILE);
    if (width < 1) return rect.center();
    return rect.pos + Vec2(tile % width + 0.5, tile / width + 0.5) * double(TILE);
}

int ShipState::room_tiles(int room) const {
    const Rect rect = room_rect(room);
    return whole(rect.size.x / TILE) * whole(rect.size.y / TILE);
}
