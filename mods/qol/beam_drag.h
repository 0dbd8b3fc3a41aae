// The line of an aimed beam can be taken hold of and moved; it keeps its direction, its length and its autofire. Lines
// also fade towards their end, so that one sees which way the beam will go.
#pragma once

#include "core/handle.h"
#include "core/hooks.h"
#include "engine/input_event.h"
#include "hud/hud_hooks.h"

#include <memory>
#include <optional>

class GameScreen;
class Space;
struct Texture;

class BeamDrag {
  public:
    bool dragging() const { return held_.has_value(); }
    void cancel() { held_.reset(); }

    // Hooks.
    /// A click that moved nothing is played to the game once more, as if nobody had taken it.
    FilterAnswer<InputEvent> use_input(const InputEvent& event, GameScreen& screen, const InputEvent& raw);
    /// Shows the moved line in place of the old one.
    void preview(GameScreen& screen, Space& enemy_view);
    FilterAnswer<ArmedLook> box_look(const WeaponBox& box, const WeaponControl& weapons) const;
    static FilterAnswer<bool> draw_line(Canvas& canvas, const std::shared_ptr<const Texture>& picture, int length,
                                        bool reversed);

  private:
    struct Line {
        Vec2 start, end; // in ship space
    };
    struct Held {
        Handle<GameScreen> screen;
        int slot;
        Handle<ShipState> target;
        Line line;        // as it was
        Vec2 press;       // on the canvas
        Vec2 grab;        // the same point in ship space
        InputEvent event; // the press as it came
        bool moved = false;
        Vec2 offset; // px of ship space
    };
    bool begin(GameScreen& screen, const InputEvent& event, const InputEvent& raw);
    void move_to(Vec2 at);
    void release(const InputEvent& event, const InputEvent& raw);
    void aim() const;
    void play_again(const InputEvent& release);
    /// The beam can still be aimed there.
    bool is_valid() const;
    Line line() const { return {held_->line.start + held_->offset, held_->line.end + held_->offset}; }

    std::optional<Held> held_;
    bool playing_again_ = false;
};
