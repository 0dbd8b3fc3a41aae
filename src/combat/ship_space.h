// The space around one ship: where shots and drones fly, in pixels of that ship.
//
// The rules leave here what a player should see ("a number 2 at this point"); the view that shows the ship draws it and
// empties the list. Without a view nothing is kept.
#pragma once

#include "combat/frame_place.h"
#include "core/color.h"
#include "core/vec2.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class ShipState;
struct HitOutcome;

struct ShowRequest {
    enum class Kind { TEXT, NUMBER, MISS, RESIST, ANIM, SHIELD_HIT };

    Kind kind = Kind::TEXT;
    Vec2 at;
    Color color;
    std::string text; // of a text; the name of an animation
    int amount = 0;   // of a number
    int id = -1;      // of a shield hit: a beam's own ripple, that moves on with it
};

class ShipSpace {
  public:
    static constexpr Color MSG_HULL{1, 1, 1, 1};
    static constexpr Color MSG_SYSTEM = Color::bytes(255, 100, 100);
    static constexpr Color MSG_ION = Color::bytes(40, 210, 230);
    static constexpr Color MSG_HEAL = Color::bytes(100, 255, 100);
    static constexpr Color MSG_LOCKDOWN = Color::bytes(133, 231, 237);

    explicit ShipSpace(std::shared_ptr<ShipState> shown)
        : ship(std::move(shown)) {}

    void show_text(std::string_view text, Vec2 at, Color color);
    void show_number(int amount, Vec2 at, Color color = MSG_HULL);
    void show_miss(Vec2 at);
    void show_resist(Vec2 at, Color color = MSG_HULL);
    /// One for each augment that stopped a part of the hit.
    void show_resists(const HitOutcome& outcome, Vec2 at);
    /// All that a hit did; `damage` is its packet's hull damage, which counts for the system too.
    void show_hit(const HitOutcome& outcome, int damage, Vec2 at);
    /// Plays an animation once, centred.
    void show_anim(std::string_view name, Vec2 at);
    void flash_shield(Vec2 at, int id = -1);

    /// What was asked since the last call.
    std::vector<ShowRequest> take_requests();

    std::shared_ptr<ShipState> ship;
    bool watched = false; // a view takes the requests
    /// Where the ship's point (0, 0) lies on the 1280x720 frame; the view that shows it keeps it true.
    Vec2 frame_origin = FramePlace::PLAYER_SHIP;

  private:
    void show(ShowRequest request);

    std::vector<ShowRequest> requests_;
};

using SpacePtr = std::shared_ptr<ShipSpace>;
