#include "cards.h"

#include "mod/settings.h"
#include "run/run_state.h"
#include "run_screens/ship/equipment_card.h"
#include "run_screens/ship/equipment_view.h"
#include "settings_list.h"
#include "ship/ship_state.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double SLIDE_RATE = 25;    // a second
constexpr double LONGEST_STEP = 0.1; // seconds
constexpr double NEAR = 0.5;         // pixels

using Box = EquipmentBox;

bool in_row(Box box) { return box.kind == Box::WEAPON || box.kind == Box::DRONE; }

int items_in_row(const EquipmentView& view, Box box) {
    const ShipState& ship = *view.layout().run.ship;
    return int(box.kind == Box::WEAPON ? ship.weapons.size() : ship.drones.size());
}
}

int Cards::insert_index(const EquipmentView& view, Box from, Box to) {
    if (!in_row(from) || to.kind != from.kind || to.index < 0) return -1;
    const int items = items_in_row(view, from);
    return from.index < items ? std::min(to.index, items - 1) : -1;
}

int Cards::preview_slot(const EquipmentView& view, Box card, Box from, Box to) {
    const int target = insert_index(view, from, to);
    if (target < 0 || card.kind != from.kind || card.index >= items_in_row(view, from)) return card.index;
    if (card == from) return target;
    // What stood between moves one slot towards where the card came from.
    if (card.index > from.index && card.index <= target) return card.index - 1;
    if (card.index < from.index && card.index >= target) return card.index + 1;
    return card.index;
}

FilterAnswer<bool> Cards::move(bool done, const EquipmentView& view, RunState& run, Box from, Box to) {
    if (done || !settings().on(CARDS_REORDER)) return {};
    const int target = insert_index(view, from, to);
    if (target < 0 || to.index >= items_in_row(view, to) || target == from.index) return {};
    const int step = target > from.index ? 1 : -1;
    for (int i = from.index; i != target; i += step)
        if (!run.apply({.type = RunIntent::EQUIP_MOVE, .src = {from.kind, i}, .dst = {from.kind, i + step}})) break;
    return true;
}

FilterAnswer<EquipmentBoxLook> Cards::box_look(const EquipmentBoxLook& look, const EquipmentView& view, Box box,
                                               Box hovered, bool dragging) {
    if (!dragging || !settings().on(CARDS_REORDER)) {
        if (view_ == &view) cards_.clear();
        return {};
    }
    const Box source = view.drag_source();
    if (!in_row(source) || box.kind != source.kind) return {};
    if (view_ != &view || source_ != source) cards_.clear();
    view_ = Handle<EquipmentView>(const_cast<EquipmentView*>(&view));
    source_ = source;
    EquipmentBoxLook moved = look;
    // The empty place lights up where the card would go; the others don't.
    if (insert_index(view, source, hovered) >= 0) moved = view.box_look(box, box == source ? source : Box());
    const Box slot{box.kind, preview_slot(view, box, source, hovered)};
    moved.at = slide(box, look.at, view.layout().card_rect(slot).pos);
    return moved;
}

Vec2 Cards::slide(Box box, Vec2 usual, Vec2 target) {
    const auto now = Clock::now();
    const auto known = std::find_if(cards_.begin(), cards_.end(), [&](const Card& card) { return card.box == box; });
    if (known == cards_.end()) {
        cards_.push_back({box, usual, now});
        return usual;
    }
    const double seconds = std::clamp(std::chrono::duration<double>(now - known->drawn).count(), 0.0, LONGEST_STEP);
    known->drawn = now;
    known->at = lerp(known->at, target, 1 - std::exp(-SLIDE_RATE * seconds));
    if (!settings().on(CARDS_SLIDE) || distance(known->at, target) < NEAR) known->at = target;
    return known->at;
}

FilterAnswer<bool> Cards::draw_dragged(Canvas& canvas, EquipmentView& view, Box source, Vec2 pointer, Vec2 grab) {
    if (!in_row(source) || !settings().on(CARDS_WHOLE)) return {};
    view.drawn_dragged = view.item_in(source);
    EquipmentCard::draw(canvas, view.drawn_dragged, pointer - grab,
                        EquipmentCard::picture(view.drawn_dragged.kind + "s", "selected"));
    return CANCEL;
}
