// A ship on screen, drawn whole from its live state every frame, in the pixels of its ship space.
//
//     ShipView& view = world.add<ShipView>(ship);
//     view.highlight_rooms = {3};          // for this frame
//     view.add_shield_hit(point);
//
// It keeps only what moves on screen alone: doors, weapons that slide out, smoke, ripples. Its clock stands still while
// the battle is paused. Each kind of thing has a painter of its own; `draw_ship` lists them from back to front.
//
// Depths, relative to the node's own: the shield bubble -1, the ship 0, ripples on the shield 6.
#pragma once

#include "engine/node.h"
#include "ship/ship_state.h"
#include "ship/varn_drive.h"

#include <memory>
#include <vector>

class Combat;
struct ShipFrame;

class ShipView : public Node {
  public:
    static constexpr double JUMP_TIME = VarnDrive::JUMP_OUT_SECONDS;
    static constexpr int BUBBLE_DEPTH = -1; // of the shield, behind the ship
    static constexpr int RIPPLE_DEPTH = 6;  // of what strikes it, above drones and shots

    /// In the hangar weapons are always out and charged.
    explicit ShipView(ShipPtr ship, bool in_hangar = false);
    ~ShipView() override;

    const ShipPtr& ship() const { return ship_; }
    /// None when the data lacks it.
    const TexturePtr& hull_picture() const;
    /// The topmost weapon at a point of ship space.
    WeaponPtr weapon_at(Vec2 point) const;

    // What whoever shows the ship may change at any time.
    std::shared_ptr<const Combat> fight; // whose pauses it obeys; none in the hangar
    std::vector<int> highlight_rooms;
    int hovered_door = -1;
    double upright = 0;         // radians by which the ship is shown turned, the other way round
    bool hide_interior = false; // only weapons, hull and thrusters
    bool reveals_all;           // every room: in the hangar, and for a battle without a player

    /// A ripple where something meets the shield. A beam's own `id` moves its ripple along.
    void add_shield_hit(Vec2 point, int id = -1);

    // The jump away. Nothing but the jump is drawn while it lasts.
    void start_jump();
    /// Shows this moment of it, 0 to `JUMP_TIME`; a negative one shows the ship again.
    void set_jump_frame(double seconds);
    /// Negative while the ship does not jump.
    bool jumps() const { return jump_time_ >= 0; }

    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  private:
    struct Painters;

    void draw_ship(ShipFrame& frame);
    void draw_inside(const ShipFrame& frame);

    ShipPtr ship_;
    bool in_hangar_;
    double time_ = 0;       // seconds that the battle ran
    double signs_time_ = 0; // the same on the clock on the wall
    double jump_time_ = -1;
    bool jump_driven_ = false; // from outside, frame by frame
    std::unique_ptr<Painters> painters_;
    Node* bubble_ = nullptr; // fades with a jump
};
