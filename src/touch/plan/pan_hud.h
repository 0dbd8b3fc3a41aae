// The HUD of both panning layouts: it stands along the edges of the canvas, so that the ships have the middle. A plan
// places one piece after the other, and each stands clear of those before it.
#pragma once

#include "touch/plan/plan.h"
#include "touch/room/free_places.h"

#include <vector>

struct PanHud {
    static constexpr double GAP = 6;  // px between pieces, and at the canvas's edges
    static constexpr double GLUE = 2; // px between pieces of which one stands on the other

    explicit PanHud(const Measures& measures);

    /// The command bar, whose left end may lie outside, and the dangers of the beacon if there is room beside it.
    void place_command_bar(double left);
    /// With the power toggle, in the top right corner below the others.
    void place_subsystems();
    /// What else is told below the command bar, left of the subsystems.
    void place_warnings();
    /// The names of the crew can be read above any room that slides below them.
    void back_crew();
    /// On the lower edge, right of the systems bar.
    void place_weapons(double scale);
    /// On the same line, right of the weapons.
    void place_drones(double scale);
    /// At the right edge, on the weapons or on what stands on those.
    void stack_drones(double scale);
    /// The buttons of stations and doors: in the corner if there is room right of `taken`, else above the weapons.
    void place_squares(double taken);
    /// One above another in the corner.
    void place_square_column();
    /// PAUSE with CANCEL above it. `end`: their lower right corner.
    void place_pause(Vec2 end);
    /// Room for the widest text. `bottom`: the middle of its lower edge.
    void place_pause_text(Vec2 bottom, double width, double scale);

    double subsystems_left() const;
    /// Where something ends that stands on the weapons, or on the lower edge.
    double on_weapons() const;

    const Measures& now;
    Plan plan;

    // What stands where so far.
    std::vector<Rect> top;        // command bar and more
    std::vector<Rect> systems;    // in the bar at the bottom
    std::vector<Rect> subsystems; // with the power toggle
    std::vector<Rect> panels;     // weapons and drones, with their columns of power
    std::vector<Rect> solid;      // the same without what others may cover of them
    std::vector<Rect> squares;
    Rect pause_text;
    // Without weapons the lower edge and the end of the systems bar.
    double weapons_top;
    double weapons_right;

  private:
    void place_panel(const PanelMeasures& panel, const Spot& spot);
    Vec2 lowest_square() const;
    void add_squares(Vec2 last, Vec2 to_other, Vec2 to_doors);
};
