// What floats over a ship for a moment: damage numbers, MISS and RESIST, words, and animations that play once. They are
// asked for by the rules (`combat/ship_space.h`), in pixels of ship space.
#pragma once

#include "combat/ship_space.h"
#include "core/transform.h"
#include "gamedata/animation.h"

#include <vector>

class Canvas;

class FloatingNotes {
  public:
    static constexpr double TEXT_TIME = 1.2;  // seconds
    static constexpr double TEXT_RISE = 30.0; // px a second
    static constexpr double MSG_TIME = 1.0;   // seconds
    static constexpr double MSG_RISE = 10.0;  // px in that time

    /// All but a hit on the shield, which the ship's own drawing shows.
    void add(const ShowRequest& request);
    void update(double seconds);

    /// Animations and numbers, in ship space. The ship is shown turned back by `upright` radians.
    void draw(Canvas& canvas, double upright) const;
    /// Words, in the pixels of the view.
    void draw_texts(Canvas& canvas, const Transform& to_view) const;

  private:
    struct Text {
        std::string text;
        Vec2 pos;
        Color color;
        double left = TEXT_TIME; // seconds
    };
    struct Message {
        std::vector<TexturePtr> pictures; // one for each digit, or one word
        Vec2 pos;
        Color color;
        double age = 0; // seconds
    };
    struct Playing {
        AnimPtr anim;
        Vec2 pos;
        double age = 0; // seconds
    };

    void add_message(std::vector<TexturePtr> pictures, const ShowRequest& request);

    std::vector<Text> texts_;
    std::vector<Message> messages_;
    std::vector<Playing> anims_;
};
