// Numbers that pop up over a counter when a supply of a ship changed. They belong to the whole program: what changed
// between two beacons, while no HUD was there, pops up on the next one.
#pragma once

#include "core/handle.h"
#include "core/vec2.h"

#include <array>
#include <vector>

class Canvas;
class ShipState;

class SupplyPopups {
  public:
    static constexpr double LENGTH = 1; // seconds

    enum class Supply { FUEL, MISSILES, DRONE_PARTS, SCRAP };
    struct Popup {
        Handle<ShipState> ship;
        Supply supply;
        int change = 0; // 0: a missile that an augment saved
        Vec2 at;        // on the frame
        double age = 0; // seconds
    };

    /// Compares the ship's supplies with those at its last poll; at the first they are only noted.
    void poll(ShipState& ship);
    void tick(double seconds);
    void draw(Canvas& canvas, const ShipState& ship) const;
    const std::vector<Popup>& popups() const { return popups_; }

  private:
    /// In the order of `Supply`, then the missiles saved so far.
    using Counts = std::array<int, 5>;
    struct Known {
        Handle<ShipState> ship;
        Counts counts;
    };
    static Counts counts_of(const ShipState& ship);
    void pop_up(Popup popup);

    std::vector<Known> known_;
    std::vector<Popup> popups_;
};

SupplyPopups& supply_popups();
