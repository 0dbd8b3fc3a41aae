#include "kit/hud_layout.h"

#include "engine/layer.h"
#include "kit/input_mode.h"
#include "ship/system_name.h"

#include <algorithm>

Vec2 HudLayout::frame_offset(Vec2 view_size) {
    const Vec2 rest = (view_size - FRAME) / 2.0;
    return floored({std::max(rest.x, 0.0), std::max(rest.y, 0.0)});
}

Vec2 HudLayout::frame_offset(const Node& node) {
    if (!by_touch() || !node.tree()) return {};
    Vec2 offset = frame_offset(node.view_size());
    for (const Node* above = &node; above; above = above->parent())
        if (const_cast<Node*>(above)->as_layer()) return offset - above->position;
    return offset;
}

Rect HudLayout::cover_rect(const Node& node) {
    if (!by_touch() || !node.tree()) return {{0, 0}, FRAME};
    const Transform back = node.canvas_transform().inverse();
    const Vec2 from = back * Vec2();
    return {from, back * node.view_size() - from};
}

namespace {
/// From the weapons box to the drones box.
double drone_box_advance(int weapon_slots) { return weapon_slots == 2 ? 278 : weapon_slots == 3 ? 375 : 472; }
}

OrderedMap<SystemName, double> HudLayout::system_box_xs(const std::vector<SystemName>& ids,
                                                        const std::vector<SystemName>& with_button, bool has_weapons,
                                                        int weapon_slots, bool has_drones) {
    OrderedMap<SystemName, double> xs;
    double run = SYSTEM_FIRST_X;
    for (const SystemName id : ids) {
        xs[id] = run + SYSTEM_STEP;
        const bool button = std::count(with_button.begin(), with_button.end(), id) > 0;
        run += button ? SYSTEM_STEP_BUTTON : SYSTEM_STEP;
    }
    if (has_weapons) {
        xs["weapons"] = run + SYSTEM_STEP;
        run += drone_box_advance(weapon_slots);
    }
    // The way from weapons to drones includes the step to a box.
    if (has_drones) xs["drones"] = has_weapons ? run : run + SYSTEM_STEP;
    if (!has_weapons) xs["weapons"] = has_drones ? run + SYSTEM_STEP : SYSTEM_FIRST_X + SYSTEM_STEP;
    return xs;
}
