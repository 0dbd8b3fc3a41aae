// The player's hand on the weapons: powers, arms and aims them.
//
// It fires nothing: an aimed weapon goes off as soon as it is charged, once, or again and again with autofire. A beam
// is aimed along a line, in one drag or with two clicks. A powered weapon is armed by `select`, an unpowered one only
// powered; aiming or `disarm` ends it.
#pragma once

#include "core/handle.h"
#include "core/vec2.h"
#include "ship/answers.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

class ShipState;
class WeaponState;

class WeaponControl {
  public:
    static constexpr double BEAM_MIN_DRAG = 10.0; // pixels

    explicit WeaponControl(ShipState& player)
        : ship(player) {}

    /// None outside the slots in use.
    std::shared_ptr<WeaponState> weapon(int slot) const;
    bool armed_is_beam() const;
    /// Only bombs may be aimed at the player's own ship.
    bool armed_can_target_self() const;

    void select(int slot);
    void depower(int slot);
    void disarm();
    /// The armed weapon stays armed in its new slot.
    void swap(int slot_a, int slot_b);
    void toggle_autofire();

    // Aiming; false when it is refused, and then the weapon stays armed. `invert_auto` does for this aim the opposite
    // of what the autofire switch says.
    bool aim_at(ShipState& target, int room, bool invert_auto = false);
    bool begin_beam(ShipState& target, Vec2 at);
    /// Where the beam would end; none while the pointer is too near its start.
    std::optional<Vec2> beam_end_for(Vec2 pointer) const;
    bool finish_beam(Vec2 pointer, bool invert_auto = false);
    bool aim_beam(ShipState& target, Vec2 start, Vec2 end, bool invert_auto = false);

    ShipState& ship;
    int armed = -1;                    // slot
    Handle<WeaponState> failed_weapon; // which the last `select` could not power
    Handle<ShipState> beam_ship;       // on which a line is being drawn
    Vec2 beam_start;
    /// Told of the outcome of switching power, and the sound to play.
    std::function<void(WeaponAnswer answer, std::string_view sound)> message;

  private:
    std::shared_ptr<WeaponState> armed_weapon() const { return weapon(armed); }
    bool may_aim_at(const ShipState& target) const;
    void tell(WeaponAnswer answer, std::string_view sound) const;
};
