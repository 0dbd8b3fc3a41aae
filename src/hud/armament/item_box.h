// The box of one weapon or drone: a frame in the colour of its state, its key, bars for the power that it needs, and
// sparks while it is hacked. `ArmamentDrag` handles clicks and drags.
#pragma once

#include "core/color.h"
#include "hud/armament/armament_drag.h"
#include "hud/armament/hack_sparks.h"

#include <string>

struct TooltipOptions;

class ItemBox : public ArmamentBox {
  public:
    static constexpr Color EMPTY = Color::bytes(190, 190, 190); // colour of a box without a weapon or drone
    static constexpr Color OFF = Color::bytes(150, 150, 150);   // colour of a box whose weapon or drone has no power

    void pointer_entered() override { hovered_ = true; }
    void pointer_left() override { hovered_ = false; }
    void update(double seconds) override;
    void draw(Canvas& canvas) final;

  protected:
    /// `left`: the x of the frame's left edge. `first_key`: the digit key of slot 0; the next slots have the next keys.
    ItemBox(ArmamentDrag& drag, int slot, double left, int first_key);

    // Called only while there is a weapon or drone in the box.
    virtual bool hacked() const = 0;
    /// Returns the text of the tooltip, and sets its `kind` and `context` in the options.
    virtual std::string tooltip(TooltipOptions& options) const = 0;
    virtual void draw_item(Canvas& canvas) = 0;
    /// Lets mods draw on the box.
    virtual void emit_drawn_hook(Canvas& canvas) = 0;

    void draw_frame(Canvas& canvas, const Color& color) const;
    /// Draws `cost` power bars, one above the other. `bonus`: how many of them, from the top, are powered by crew
    /// instead of the reactor.
    static void draw_power(Canvas& canvas, double x, int cost, int bonus, bool powered);

  private:
    void draw_empty(Canvas& canvas) const;

    double left_;
    int first_key_;
    HackSparks sparks_;
    bool hovered_ = false;
};
