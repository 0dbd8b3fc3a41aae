// What is shown over somebody's head: health, healing, mind control, a new skill level.
#pragma once

#include "core/texture.h"
#include "core/vec2.h"

#include <vector>

class CrewMember;
class ShipState;
struct ShipFrame;

class CrewMarks {
  public:
    CrewMarks();

    void update(const ShipState& ship, double seconds);
    /// `at`: where they are drawn.
    void draw(const ShipFrame& frame, const CrewMember& who, Vec2 at) const;
    bool show_health_bar(const CrewMember& who) const;

  private:
    /// Somebody aboard, as of the last frame.
    struct Seen {
        const CrewMember* who; // only compared
        double health = 0;
        double changed = 0;  // seconds left in which a change is shown
        double healing = -1; // seconds into the loop, negative while nobody heals them
    };

    const Seen* seen(const CrewMember& who) const;
    void healing(const ShipFrame& frame, const CrewMember& who, Vec2 at) const;
    void health_bar(const ShipFrame& frame, const CrewMember& who, Vec2 at) const;

    std::vector<Seen> seen_;
    std::vector<Seen> before_;
    TexturePtr health_box_;
    TexturePtr red_health_box_;
    TexturePtr healing_;
};
