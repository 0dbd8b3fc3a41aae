// Layout for tall screens that show one ship at a time. The HUD is placed much as on a desktop.
#include "hud/status/command_hud.h"
#include "kit/hud_layout.h"
#include "touch/fingers/pan_arrows.h"
#include "touch/plan/pan_hud.h"
#include "touch/plan/pan_scene.h"
#include "touch/room/hud_blocks.h"

#include <algorithm>
#include <cmath>

namespace {
// Height in px, at scale 1, of the HUD above and below the ships.
constexpr double TOP_HEIGHT = 115, BOTTOM_HEIGHT = 140;

/// The zoom at which ships fill the height of the canvas as they do on the 1280x720 frame. A HUD with scales above 1
/// leaves them less space.
double zoom_for_height(const Measures& measures) {
    const HudSizes& sizes = measures.sizes;
    const double bottom_scale = std::max(sizes.bottom, sizes.panel_scales.front());
    const double height = measures.height - (sizes.top - 1) * TOP_HEIGHT - (bottom_scale - 1) * BOTTOM_HEIGHT;
    return sharp_zoom(height / HudLayout::FRAME.y);
}

/// Places PAUSE and CANCEL left of the place for the right arrow, and the pause text above them.
void place_pause(PanHud& hud) {
    const Measures& measures = hud.measures;
    const double max_scale = measures.sizes.top, min_scale = std::min(1.0, max_scale);
    const double arrow_width = (PanArrows::EDGE + PanArrows::SIZE.x) * max_scale;
    const double right = std::round(measures.canvas.x - arrow_width - PanHud::GAP);
    // The text is as wide as the space below the subsystems, but within the limits for its scale.
    const double unscaled_width = std::max(measures.pause_text, 1.0);
    const double fitting_scale = (right - hud.subsystems_left()) / unscaled_width;
    const double scale = std::clamp(fitting_scale, min_scale, max_scale);
    const double text_width = std::ceil(unscaled_width * scale), button_width = pause_stack_size(measures).x;

    // The buttons are as low as possible above weapons, drones and square buttons.
    const double max_bottom = std::min(hud.bottom_above_weapons(), measures.height - PanHud::GAP - PanHud::STACK_GAP);
    const double bottom = bottom_above(joined({hud.panels_without_glow, hud.square_buttons}), right - button_width,
                                       right, max_bottom, PanHud::STACK_GAP);
    hud.place_pause({right, bottom});
    const double width = std::max(button_width, text_width);
    hud.place_pause_text({right - width / 2, hud.plan.pause.pos.y - PanHud::GAP}, width, scale);
}
}

/// Places the HUD along the edges, one piece after the other, and then both ships in the space that is left.
Plan pan_plan(const Measures& measures) {
    const double panel_scale = measures.sizes.panel_scales.front();
    PanHud hud(measures);
    Plan& plan = hud.plan;
    // If the command bar is too wide for the canvas, its left end is beyond the edge: it has no buttons there.
    const double excess_width = CommandHud::TOP_BUTTONS.end().x * measures.sizes.top + PanHud::GAP - measures.canvas.x;
    hud.place_command_bar(std::min(0.0, std::round(-excess_width)));
    hud.place_subsystems();
    hud.place_warnings();
    hud.add_crew_backing();
    hud.place_weapons(panel_scale);
    hud.place_square_buttons(hud.weapons_right);
    hud.stack_drones(panel_scale);
    place_pause(hud);

    // Both arrows must be at the right edge. `place_arrows` puts them there if the HUD covers the left edge, so pretend
    // that it does, down to the station buttons.
    const Rect covered_edge(0, 0, 1, plan.stations.front().end().y);
    place_arrows(measures, joined({{covered_edge, plan.pause}, hud.systems}),
                 joined({hud.subsystems, hud.panels, hud.square_buttons}), plan);

    const std::vector<Rect> pause{plan.pause, hud.pause_text};
    const std::vector<Rect> arrows{plan.scene->left_arrow, plan.scene->right_arrow};
    SceneSpace space;
    space.hud = joined(
        {hud.top, hud.systems, hud.subsystems, hud.panels, hud.square_buttons, arrows, pause, status_rects(measures)});
    space.above = joined({hud.top, hud.subsystems});
    space.below = joined({pause, hud.panels, hud.square_buttons, hud.systems});
    const double left = std::min({hud.pause_text.pos.x, hud.subsystems_left(), measures.canvas.x});
    space.right_edge = measures.canvas.x - left + PanHud::GAP;
    space.usual_zoom = space.max_enemy_zoom = zoom_for_height(measures);
    place_scene(measures, space, plan);
    return plan;
}
