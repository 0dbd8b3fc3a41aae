// Where a run goes on when a sector is behind it: all sectors with their ways, and those that can be reached next.
//
//     auto& map = root.add<SectorMapView>(run, input);   // covers the frame while the run chooses a sector
//
// It changes nothing itself but sends what the player does to the run, by the `InputProfile`. The source is in two
// files; sector_map_drawing.cpp draws.
#pragma once

#include "engine/widget.h"

#include <memory>
#include <vector>

class InputProfile;
class RunState;

class SectorMapView : public Widget {
  public:
    static constexpr Rect BOX{358, 211, 581, 341};
    static constexpr Vec2 ORIGIN{415, 300}; // of the sectors' places
    static constexpr Rect CLOSE{800, 552, 103, 32};

    enum class Target { NONE, CLOSE, JUMP, SECTOR };
    /// What a click at a point would mean.
    struct Hit {
        Target target = Target::NONE;
        int sector = -1;
        bool operator==(const Hit&) const = default;
    };

    SectorMapView(std::shared_ptr<const RunState> run, std::shared_ptr<InputProfile> input);

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;

    Hit hit(Vec2 at) const;
    /// The next sector that the player has in mind; -1 for none.
    int aimed_at() const;

    // On touch screens.
    Rect jump_button() const;
    /// What has to stay visible where the window is scaled, centred about an x.
    Rect touch_group() const;
    static constexpr double TOUCH_ANCHOR_X = BOX.center().x;
    /// The largest one in steps of a quarter, so that its pixels stay even.
    double touch_scale(Vec2 view_size) const;
    bool touch_below = false; // the jump button lies below the window, not beside it

  private:
    /// How the parts of the map relate to where the ship can still go.
    struct Ways {
        int here = -1;
        int aimed = -1;
        std::vector<bool> open; // by sector: it can still be reached
        bool leads_to(int sector) const { return sector >= 0 && size_t(sector) < open.size() && open[size_t(sector)]; }
    };

    bool is_next(int sector) const;
    int sector_at(Vec2 at) const;
    void act(const Hit& on);
    Ways ways() const;

    // Drawing, in this order.
    void draw_box(Canvas& canvas) const;
    void draw_links(Canvas& canvas, const Ways& ways) const;
    void draw_dots(Canvas& canvas, const Ways& ways) const;
    void draw_next(Canvas& canvas, const Ways& ways) const;
    void draw_jump_button(Canvas& canvas) const;

    std::shared_ptr<const RunState> run_;
    std::shared_ptr<InputProfile> input_;
    int hovered_ = -1;
    Hit pressed_;
    double ship_angle_ = 360; // degrees
    double clock_ = 0;        // seconds, from 0 to 1
};
