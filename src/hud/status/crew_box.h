// One member in the crew list: a box with portrait, name and health, and the panel with skills that opens beside it.
#pragma once

#include "core/color.h"
#include "core/rect.h"

class Canvas;
class CrewMember;
struct CrewLook;

struct CrewBox {
    static constexpr double LOW_HEALTH = 25; // points, at which the box flashes
    static constexpr double ROW = 24;        // px of the panel: for the power, if there is one, then for each skill

    const CrewMember& member;
    const CrewLook& look;
    Rect rect;
    bool flash = false; // for those who are low on health

    /// What a glance should tell: the gravest of what is the matter, else who is selected or pointed at.
    Color color() const;
    void draw(Canvas& canvas) const;
    /// `power_button`: where the one of the member's power lies. `hot`: the pointer is over it.
    void draw_open(Canvas& canvas, const Rect& power_button, bool hot) const;

  private:
    bool weak() const;
    Vec2 at(double x, double y) const { return rect.pos + Vec2(x, y); }
    /// A member with a power has its gauge left of the box.
    double frame_left() const;
    double fill_left() const;
    double fill_alpha() const;
    void draw_frame(Canvas& canvas) const;
    void draw_panel(Canvas& canvas) const;
    void draw_power_gauge(Canvas& canvas) const;
    void draw_content(Canvas& canvas) const;
    void draw_gained_skill(Canvas& canvas) const;
};
