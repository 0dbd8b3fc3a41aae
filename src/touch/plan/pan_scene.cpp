#include "touch/plan/pan_scene.h"

#include "core/format.h"
#include "kit/hud_layout.h"
#include "touch/fingers/pan_arrows.h"
#include "touch/plan/pan_hud.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double MIN_ARROW_SCALE = 0.75;
constexpr double SHIP_GAP = 60;           // px of ship space between the player's ship and the enemy's window
constexpr double SCALE_TOLERANCE = 0.001; // zooms that differ by less are equal

/// The longest range of y at which no piece covers the vertical strip between x = `left` and x = `right`.
struct FreePart {
    FreePart(std::vector<Rect> pieces, double left, double right, double height)
        : from(height / 2) // a range of length 0 in the middle, in case no part is free
        , to(height / 2) {
        std::sort(pieces.begin(), pieces.end(), [](const Rect& a, const Rect& b) { return a.pos.y < b.pos.y; });
        double covered_to = 0;
        for (const Rect& piece : pieces) {
            if (piece.end().x <= left || piece.pos.x >= right) continue;
            keep_if_longer(covered_to, std::min(piece.pos.y, height));
            covered_to = std::max(covered_to, piece.end().y);
        }
        keep_if_longer(covered_to, height);
    }
    void keep_if_longer(double begin, double end) {
        if (end - begin <= to - from) return;
        from = begin;
        to = end;
    }
    /// The scale at which this many arrows fit one above the other, at most `max_scale`.
    double scale_for(int arrows, double max_scale) const {
        const double scale = (to - from - (arrows + 1) * PanHud::GAP) / (arrows * PanArrows::SIZE.y);
        return scale < MIN_ARROW_SCALE ? MIN_ARROW_SCALE : std::min(scale, max_scale);
    }

    double from;
    double to;
};

/// `middle`: y of the arrow's middle.
Rect arrow_at(double x, double middle, double scale) {
    const Vec2 size = PanArrows::SIZE * scale;
    return {rounded({x, std::round(middle) - size.y / 2}), rounded(size)};
}

/// The largest fit with the whole hull on the canvas. The ship may be one zoom step larger if the rooms still fit: then
/// a part of the hull is cut off.
std::optional<ShipFit> fit_player_ship(const Measures& measures, const std::vector<Rect>& hud) {
    FreeSpace space{.right = measures.canvas.x, .height = measures.height, .hud = hud, .whole_hull = true};
    const std::optional<ShipFit> whole_hull = fit_ship(measures.ship, space);
    space.whole_hull = false;
    if (whole_hull) space.max_zoom = next_larger_zoom(whole_hull->zoom);
    const std::optional<ShipFit> cut_off = fit_ship(measures.ship, space);
    const bool cut_off_is_larger = cut_off && (!whole_hull || cut_off->zoom > whole_hull->zoom + SCALE_TOLERANCE);
    return cut_off_is_larger ? cut_off : whole_hull;
}
}

double sharp_zoom(double limit) {
    for (const double zoom : SHIP_ZOOMS)
        if (zoom <= limit + SCALE_TOLERANCE) return zoom;
    return SHIP_ZOOMS.back();
}

void place_arrows(const Measures& measures, const std::vector<Rect>& left_hud, const std::vector<Rect>& right_hud,
                  Plan& plan) {
    const double max_scale = measures.sizes.top, width = measures.canvas.x;
    const double edge = PanArrows::EDGE + PanArrows::SIZE.x; // px that an arrow needs at an edge, at scale 1
    const FreePart left(left_hud, 0, edge * max_scale, measures.height);
    const FreePart right(right_hud, width - edge * max_scale, width, measures.height);
    const double left_middle = (left.from + left.to) / 2, right_middle = (right.from + right.to) / 2;
    PanScene& scene = plan.scene.emplace();
    const bool fits_at_left = left.to - left.from - 2 * PanHud::GAP >= PanArrows::SIZE.y * MIN_ARROW_SCALE;
    if (fits_at_left) { // one arrow at each edge
        const double left_scale = left.scale_for(/*arrows=*/1, max_scale);
        const double right_scale = right.scale_for(/*arrows=*/1, max_scale);
        scene.left_arrow = arrow_at(PanArrows::EDGE * left_scale, left_middle, left_scale);
        scene.right_arrow = arrow_at(width - edge * right_scale, right_middle, right_scale);
        return;
    }
    // Both arrows are at the right edge, one above the other.
    const double scale = right.scale_for(/*arrows=*/2, max_scale);
    const double from_middle = (PanHud::GAP + PanArrows::SIZE.y * scale) / 2;
    scene.left_arrow = arrow_at(width - edge * scale, right_middle - from_middle, scale);
    scene.right_arrow = arrow_at(width - edge * scale, right_middle + from_middle, scale);
}

void place_scene(const Measures& measures, const SceneSpace& space, Plan& plan) {
    // A ship that fits nowhere has its usual place on the 1280x720 frame, which is centred vertically.
    const double centred_y = std::round((measures.height - HudLayout::FRAME.y * space.usual_zoom) / 2);
    const ShipFit usual{measures.ship_place * space.usual_zoom + Vec2(0, centred_y), space.usual_zoom};
    const ShipFit player = fit_player_ship(measures, space.hud).value_or(usual);
    plan.ship = player;

    // The enemy's window has the largest zoom at which it fits between the HUD's pieces above and below it while the
    // scene is panned to its right end, with the window's right edge at x = `right`. If none fits, it has the smallest.
    const Rect& art = measures.enemy_art;
    const double right = measures.canvas.x - space.right_edge;
    double top = 0, bottom = measures.height, scale = SHIP_ZOOMS.back();
    for (const double zoom : SHIP_ZOOMS) {
        const double left = right - art.size.x * zoom;
        top = top_below(space.above, left, right, PanHud::STACK_GAP);
        bottom = bottom_above(space.below, left, right, measures.height, PanHud::STACK_GAP);
        scale = zoom;
        if (zoom <= space.max_enemy_zoom + SCALE_TOLERANCE && art.size.y * zoom <= bottom - top) break;
    }

    // Its place while the scene is at its left end: right of the player's ship.
    const double player_right = player.origin.x + measures.ship_extent.end().x * player.zoom;
    Vec2 at = rounded({player_right + SHIP_GAP * player.zoom, (top + bottom - art.size.y * scale) / 2});
    // If the right arrow would cover a part of the window, the window begins beyond the edge of the canvas instead.
    const bool reaches_arrow = at.x + art.size.x * scale > plan.scene->right_arrow.pos.x - PanHud::GAP;
    if (measures.kind == LayoutKind::PAN && at.x < measures.canvas.x && reaches_arrow) at.x = measures.canvas.x;
    plan.enemy_window = Transform::make(at - art.pos * scale, 0, {scale, scale});
    plan.notes.push_back(formatted("own ship x%.3f, enemy x%.3f below %g and above %g, %g px at the right edge taken",
                                   player.zoom, scale, top, bottom, space.right_edge));
    if (measures.enemy) // the scene can be panned until the window's right edge is at x = `right`
        plan.scene->range = std::max(0.0, std::round(at.x + art.size.x * scale + space.right_edge - measures.canvas.x));
}
