#include "touch/measure/ship_shape.h"

#include "battle/ship/ship_art.h"
#include "core/png.h"
#include "core/services.h"
#include "gamedata/varn_data.h"
#include "ship/ship_state.h"

#include <map>

namespace {
using Rows = std::vector<ShipShape::Row>;

Rows find_opaque_rows(const Image& image) {
    constexpr int MAX_TRANSPARENT = 25, ALPHA = 3; // largest alpha, of 255, of a transparent pixel; the alpha channel
    Rows rows(size_t(image.size.y));
    for (int y = 0; y < image.size.y; ++y) {
        const auto opaque = [&](int x) { return image.at(x, y)[ALPHA] > MAX_TRANSPARENT; };
        int first = 0, last = image.size.x - 1;
        while (first <= last && !opaque(first)) ++first;
        while (last > first && !opaque(last)) --last;
        if (first <= last) rows[size_t(y)] = {first, last};
    }
    return rows;
}

/// Remembers the rows of each hull's picture, so that each is read only once.
class HullOutlines {
  public:
    const Rows& of(const TexturePtr& picture) {
        const auto [found, is_new] = known_.try_emplace(picture);
        if (is_new) found->second = find_opaque_rows(picture->image ? *picture->image : read_png(picture->file));
        return found->second;
    }

  private:
    std::map<TexturePtr, Rows> known_;
};

/// `origin`: the position of the layout's point (0, 0) in ship space.
ShipShape shape_of(const ShipLayout& layout, Vec2 origin, const TexturePtr& hull_picture) {
    ShipShape shape;
    Rect rooms_bounds;
    for (const LayoutRoom& room : layout.rooms) {
        const Rect place(origin + Vec2(room.tiles.pos) * double(TILE), Vec2(room.tiles.size) * double(TILE));
        rooms_bounds = shape.rooms.empty() ? place : rooms_bounds.merged(place);
        shape.rooms.push_back(place);
    }
    if (hull_picture) shape.rows = service<HullOutlines>().of(hull_picture);
    shape.hull = origin + layout.img_rect.pos;
    if (shape.rows.empty()) { // without a picture, the rooms' bounds serve as the hull
        const Vec2i size(rooms_bounds.size);
        shape.rows.assign(size_t(size.y), {0, size.x - 1});
        shape.hull = rooms_bounds.pos;
    }
    return shape;
}
}

ShipShape shape_of(const ShipState& ship) { return shape_of(ship.layout, ship.origin, ShipArt::of(ship).hull); }

/// Only one ship has a sister: its layout B must be drawn no larger than its layout A.
std::shared_ptr<const ShipShape> sister_of(const ShipState& ship) {
    if (ship.blueprint.name != "PLAYER_SHIP_CIRCLE_2") return nullptr;
    const ShipBlueprint sister = varn_data().ship_blueprint("PLAYER_SHIP_CIRCLE");
    const TexturePtr picture = varn_data().texture("img/ship/" + sister.img + "_base.png");
    return std::make_shared<ShipShape>(shape_of(varn_data().ship_layout(sister.layout), {}, picture));
}

Recti ShipShape::hull_bounds() const {
    Recti bounds;
    for (int y = 0; y < int(rows.size()); ++y) {
        const Row& row = rows[size_t(y)];
        if (row.empty()) continue;
        const Recti opaque(row.first, y, row.last + 1 - row.first, 1);
        bounds = bounds.size.y ? bounds.merged(opaque) : opaque;
    }
    return bounds;
}

std::vector<Rect> ShipShape::walled_rooms() const {
    std::vector<Rect> walled;
    for (const Rect& room : rooms) walled.push_back(room.grown(ROOM_WALL).moved(-hull));
    return walled;
}
