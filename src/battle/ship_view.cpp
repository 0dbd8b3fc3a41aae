#include "battle/ship_view.h"

#include "battle/door_painter.h"
#include "battle/hull_painter.h"
#include "battle/mounted_weapons.h"
#include "battle/room_painter.h"
#include "battle/ship_art.h"
#include "battle/ship_frame.h"
#include "combat/combat.h"
#include "gamedata/varn_data.h"

struct ShipView::Painters {
    explicit Painters(const ShipState& ship)
        : art(ShipArt::of(ship))
        , weapons(ship)
        , hull(ship, art)
        , rooms(ship)
        , doors(ship) {}

    ShipArt art;
    MountedWeapons weapons;
    HullPainter hull;
    RoomPainter rooms;
    DoorPainter doors;
};

ShipView::ShipView(ShipPtr ship, bool in_hangar)
    : ship_(std::move(ship))
    , in_hangar_(in_hangar)
    , painters_(std::make_unique<Painters>(*ship_)) {}

ShipView::~ShipView() = default;

const TexturePtr& ShipView::hull_picture() const { return painters_->art.hull; }

WeaponPtr ShipView::weapon_at(Vec2 point) const {
    if (ship_->is_destroyed() || jumps()) return nullptr;
    return painters_->weapons.at(*ship_, point);
}

void ShipView::add_shield_hit(Vec2, int) {}

void ShipView::start_jump() {
    if (jumps()) return;
    jump_time_ = 0;
    varn_data().play("jumpLeave");
}

void ShipView::set_jump_frame(double seconds) {
    jump_time_ = seconds;
    jump_driven_ = seconds >= 0;
}

void ShipView::update(double real_seconds) {
    const double seconds = Combat::world_delta(real_seconds);
    time_ += seconds;
    if (!ship_->is_destroyed()) painters_->weapons.update(*ship_, seconds, in_hangar_);
    // The player may work the doors during a pause.
    painters_->doors.update(*ship_, ship_->is_player && Combat::world_paused() ? real_seconds : seconds);
    if (jumps() && !jump_driven_) jump_time_ += seconds;
}

ShipFrame ShipView::frame(Canvas& canvas) const {
    return {
        .canvas = canvas, .ship = *ship_, .time = time_, .alpha = ship_->cloak_interior_alpha(), .upright = upright};
}

void ShipView::draw(Canvas& canvas) {
    ShipFrame now = frame(canvas);
    if (ship_->is_destroyed() || jumps()) return;
    draw_ship(now);
    painters_->weapons.charge_bars(now);
}

/// From back to front.
void ShipView::draw_ship(ShipFrame& frame) const {
    const Painters& paint = *painters_;
    paint.weapons.draw(frame, in_hangar_);
    if (hide_interior) {
        paint.hull.hull(frame, 1);
        paint.hull.thrusters(frame, 1);
        return;
    }
    paint.hull.hull(frame, ship_->cloak_alpha());
    paint.hull.cloak(frame);
    paint.hull.floor(frame);
    if (ship_->dodge_factor() > 0) paint.hull.thrusters(frame, frame.alpha);
    if (!ship_->shows_interior()) return;
    if (!reveal_all) frame.dark_rooms = ship_->blacked_out_rooms();
    draw_inside(frame);
}

void ShipView::draw_inside(const ShipFrame& frame) const {
    const Painters& paint = *painters_;
    paint.rooms.floors(frame);
    paint.rooms.grid(frame);
    paint.rooms.blackout(frame);
    for (const int room : highlight_rooms) RoomPainter::highlight(frame.canvas, *ship_, room);
    paint.rooms.walls(frame);
    paint.doors.doors(frame, hovered_door);
    DoorPainter::crystals(frame);
}
