#include "title/hangar/unlock_arrows.h"

#include "engine/canvas.h"
#include "gamedata/player_ships.h"
#include "kit/hud_draw.h"
#include "kit/item_text.h"
#include "title/hangar/ship_list_places.h"

namespace {
constexpr int ARROWS = 7;     // the last two ships are won in other ways
constexpr int DOWN_PLACE = 3; // where the first row ends

Rect rect_of(int place, bool has_first) {
    constexpr Vec2 SIZE{43, 28};
    const Vec2 ship = ShipListPlaces::top_left(place);
    if (place == DOWN_PLACE) return {ship + Vec2(87, has_first ? 160 : 160 - ShipListPlaces::LOCKED_DROP), {30, 85}};
    return {ship + Vec2(place < DOWN_PLACE ? 191 : -SIZE.x, 66), SIZE};
}

UnlockArrow::State state_of(int from, bool has_first, bool has_next) {
    using enum UnlockArrow::State;
    if (has_next) return DONE;
    if (!has_first) return LOCKED;
    return from == 0 ? BY_SECTOR : OPEN;
}
}

std::vector<UnlockArrow> unlock_arrows(const std::function<bool(int ship)>& has) {
    std::vector<UnlockArrow> arrows;
    for (int place = 0; place < ARROWS; ++place) {
        const int from = SHIP_ORDER[size_t(place)], to = SHIP_ORDER[size_t(place) + 1];
        arrows.push_back({from, to, place, rect_of(place, has(from)), state_of(from, has(from), has(to))});
    }
    return arrows;
}

std::string UnlockArrow::text() const {
    const auto ship_class = [](int ship) { return varn_data().ship_class(blueprint_of(ship, 0)); };
    return filled_text(place == 0 ? "ship_unlock_sector5" : "ship_unlock_victory", ship_class(from), ship_class(to));
}

/// The pictures point to the left or down, but for that of the first arrow.
void UnlockArrow::draw(Canvas& canvas) const {
    if (state == State::DONE) return;
    std::string name = "customizeUI/arrow_5_right.png";
    if (state != State::BY_SECTOR)
        name = std::string("customizeUI/arrow_") + (state == State::LOCKED ? "lock" : "v") +
               (place == DOWN_PLACE ? "_down.png" : "_left.png");
    const bool to_right = place < DOWN_PLACE && state != State::BY_SECTOR;
    if (const TexturePtr picture = HudDraw::tex(name))
        canvas.image(picture, {rect.pos, Vec2(picture->size)}, WHITE, {.x = to_right});
}
