// The button beside the box of a system that is switched on, armed or opened by hand. It has one or two halves, counted
// from the top: a click or a tap on one does what the system's rule allows.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"
#include "hud/press_or_tap.h"
#include "ship/ship_state.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Combat;

class SystemButton : public Widget {
  public:
    struct Place {
        Handle<ShipState> ship;
        Handle<Combat> combat; // without one no teleporter is armed
        Vec2 anchor;           // of the system's box, in the parent's pixels
    };

    /// None for a system without a button.
    static std::shared_ptr<SystemButton> make(SystemName system, const Place& place);

    /// Whether anything came of it.
    bool press(int half = 0);
    /// Which half lies at a point of the button's own pixels; -1 for none.
    int half_at(Vec2 at) const;
    /// Where a touch layout puts the halves instead; empty: where they belong.
    std::vector<Rect> touch_rects;
    /// Back to its own place and size.
    void put_back();

    bool covers(Vec2 at) const override { return half_at(at) >= 0; }
    void pointer(InputEvent& event) override;
    void pointer_left() override { hovered_half_ = -1; }
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  protected:
    SystemButton(SystemName system, const Place& place, const Rect& from_anchor);

    // Once the ship has the system.
    ShipState& ship() const { return *place_.ship; }
    SystemState& system() const { return *ship().sys(id_); }
    Combat* combat() const { return place_.combat.get(); }
    /// For some seconds above the button.
    void warn(std::string_view text_id);
    /// The text of an id, with the name of the key that does the same.
    static std::string explain(std::string_view text_id, std::string_view key_for = "");
    /// How the picture of a half ends: "on", "off", or "select2" for what is armed or lies below the pointer.
    std::string_view look(int half, bool available, bool armed = false) const;

  private:
    // What a kind of button is. Asked only while the ship has the system.
    virtual std::vector<Rect> halves() const = 0;
    virtual bool meets(const Rect& half, Vec2 at) const;
    virtual bool act(int half) = 0;
    virtual std::string tooltip(int half) const = 0;
    virtual void paint(Canvas& canvas) const = 0;

    bool has_system() const { return place_.ship && place_.ship->sys(id_); }

    Place place_;
    Rect home_;
    SystemName id_;
    std::string warning_;
    double warning_left_ = 0; // seconds
    double time_ = 0;         // seconds
    int hovered_half_ = -1;
    PressOrTap press_;
};
