// Puffs of smoke: around crew who work in a burning room, and out of fire extinguishers in its ceiling.
#pragma once

#include "battle/ship/crew_anims.h"
#include "core/texture.h"
#include "core/vec2.h"

#include <optional>
#include <vector>

class Canvas;
class CrewMember;
class ShipState;
struct ShipFrame;

class SmokeClouds {
  public:
    SmokeClouds();

    /// `upright`: see `ShipFrame`.
    void update(const ShipState& ship, double seconds, double upright);
    /// `corner`: top left of the tile where the member is drawn.
    void draw_around(Canvas& canvas, const CrewMember& who, Vec2 corner) const;
    void extinguishers(const ShipFrame& frame) const;

    static bool is_firefighting(const ShipState& ship, const CrewMember& who);

  private:
    struct Puff {
        Vec2 at; // px from the cloud's origin
        Vec2 velocity;
        double life = 1;
    };
    struct Cloud {
        const CrewMember* who = nullptr; // only compared
        int room = -1;                   // of an extinguisher
        double next_puff = 0.01;         // ticks
        std::vector<Puff> puffs;

        /// False once it is gone. `facing` of who makes it; none for an extinguisher.
        bool step(double ticks, bool active, std::optional<Facing> facing);
        static Puff new_puff(std::optional<Facing> facing);
    };

    void update_crew(const ShipState& ship, double ticks, double upright);
    void update_rooms(const ShipState& ship, double ticks);
    void draw(Canvas& canvas, const Cloud& cloud, Vec2 origin) const;

    std::vector<Cloud> crew_clouds_;
    std::vector<Cloud> room_clouds_;
    TexturePtr puff_;
};
