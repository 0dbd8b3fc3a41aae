// The box of one weapon or drone: a frame in the colour of its state with the key that works it, bars for the power it
// needs, sparks while it is hacked. The player's hand on it is `ArmamentDrag`'s.
#pragma once

#include "core/color.h"
#include "hud/armament/armament_drag.h"
#include "hud/armament/hack_sparks.h"

#include <string>

struct TooltipOptions;

class ItemBox : public ArmamentBox {
  public:
    static constexpr Color EMPTY = Color::bytes(190, 190, 190);
    static constexpr Color OFF = Color::bytes(150, 150, 150);

    void pointer_entered() override { hovered_ = true; }
    void pointer_left() override { hovered_ = false; }
    void update(double seconds) override;
    void draw(Canvas& canvas) final;

  protected:
    /// `left`: where its frame begins. `first_key`: the digit of slot 0.
    ItemBox(ArmamentDrag& drag, int slot, double left, int first_key);

    // Asked only while it holds something.
    virtual bool hacked() const = 0;
    virtual std::string tooltip(TooltipOptions& options) const = 0;
    virtual void draw_item(Canvas& canvas) = 0;
    /// For the hook that tells of it.
    virtual void drawn(Canvas& canvas) = 0;

    void draw_frame(Canvas& canvas, const Color& color) const;
    /// One for each unit of power it costs; the topmost `bonus` come from energy crew.
    static void draw_power(Canvas& canvas, double x, int cost, int bonus, bool powered);

  private:
    void draw_empty(Canvas& canvas) const;

    double left_;
    int first_key_;
    HackSparks sparks_;
    bool hovered_ = false;
};
