#include "compare_panel.h"

#include "compare_table.h"
#include "core/command_line.h"
#include "engine/canvas.h"
#include "hud/tooltips/tooltip_service.h"
#include "kit/hud_draw.h"
#include "kit/input_mode.h"
#include "kit/varn_colors.h"
#include "kit/window_frame.h"
#include "profile/game_options.h"
#include "qol.h"
#include "run/events/event_engine.h"
#include "run/goods/run_store.h"
#include "run/run_state.h"
#include "run_screens/info/item_info_box.h"
#include "run_screens/ship/equipment_card.h"
#include "run_screens/ship/equipment_view.h"
#include "run_screens/store/store_view.h"
#include "run_screens/window_places.h"
#include "ship/ship_state.h"
#include "weapon_compare.h"

#include <algorithm>
#include <utility>

namespace {
// Pixels, lying and upright.
constexpr Vec2 SIZE{246, 118}, UPRIGHT_SIZE{131, 202};
constexpr Vec2 SLOTS[] = {{11, 31}, {126, 31}}, UPRIGHT_SLOTS[] = {{11, 31}, {11, 115}};
constexpr double TITLE_Y = 11;
constexpr Rect CROSS{91, 4, 14, 14}; // in a card

// On the frame.
constexpr Vec2 BESIDE_WINDOW{936, 173};
constexpr Vec2 TABLE{936, 210}; // the column of what is explained
constexpr double GAP = 4;
constexpr double LEFT_Y = 150;
constexpr double BELOW_WINDOW = WindowPlaces::ORIGIN.y + WindowPlaces::STORE_SIZE.y + GAP - WindowFrame::PAD;

constexpr int TITLE_FONT = 62, TEXT_FONT = 10, NAME_FONT = 9, HEADING_FONT = 16;
constexpr Color QUIET = Color::bytes(235, 245, 229), HOT = Color::bytes(255, 230, 94);
constexpr Color CROSS_GROUND = Color::bytes(25, 49, 51, 230);
constexpr double OVERLAY = 0.5, EMPTY_LABEL = 0.55;

std::string card_type(std::string_view kind) { return kind.empty() ? "base" : std::string(kind) + "s"; }

std::string card_picture(std::string_view kind, bool filled, bool hot) {
    const char* state = filled ? (hot ? "selected" : "on") : (hot ? "off_selected" : "off");
    return EquipmentCard::picture(card_type(kind), state);
}
}

ComparePanel::ComparePanel(Compare& compare, Widget& host)
    : compare_(compare)
    , host_(host) {
    place({BESIDE_WINDOW, SIZE});
    mouse = Mouse::IGNORE;
    visible = false;
}

// ---- The host ------------------------------------------------------------------------------------------------------

bool ComparePanel::in_store() const { return dynamic_cast<const StoreView*>(&host_) != nullptr; }

const RunState& ComparePanel::run() const {
    if (const auto* store = dynamic_cast<const StoreView*>(&host_)) return store->run();
    return static_cast<const EquipmentView&>(host_).layout().run;
}

bool ComparePanel::host_explains() const {
    const auto* store = dynamic_cast<const StoreView*>(&host_);
    const auto goods = store ? store->run().store() : nullptr;
    if (goods && goods->pending_confirm) return true;
    if (store && store->run().store_tab == 0) return store->info_content(store->info_code()).has_value();
    const EquipmentView* view = Compare::equipment_of(host_);
    return view && view->drawn_info != EquipmentBox();
}

bool ComparePanel::steps_aside() const {
    return dragged().empty() && host_explains() && !(by_touch() && position != BESIDE_WINDOW);
}

bool ComparePanel::covers_info() const { return visible && position == BESIDE_WINDOW && !dragged().empty(); }

EquipmentItem ComparePanel::dragged() const {
    return drags() ? compare_.slots[size_t(press_->slot)].item : compare_.dragged_over(host_);
}

// ---- Places --------------------------------------------------------------------------------------------------------

bool ComparePanel::on_canvas(const Rect& place) const {
    const Transform to_canvas = host_.canvas_transform();
    const Rect inside = Rect({}, view_size()).grown(-GAP);
    return inside.contains(to_canvas * place.pos) && inside.contains(to_canvas * place.end());
}

std::optional<Vec2> ComparePanel::place_below(bool& upright) const {
    const EquipmentView* view = in_store() ? Compare::equipment_of(host_) : nullptr;
    upright = view && view->layout().sell_below;
    double right = WindowPlaces::ORIGIN.x + WindowFrame::PAD - GAP +
                   (in_store() ? WindowPlaces::STORE_CLOSE_BASE : WindowPlaces::SHIP_DONE_BASE).x;
    if (upright) right = view->layout().sell_rect().pos.x;
    const Rect place({right - (upright ? UPRIGHT_SIZE : SIZE).x, BELOW_WINDOW}, upright ? UPRIGHT_SIZE : SIZE);
    return on_canvas(place) ? std::optional(place.pos) : std::nullopt;
}

std::optional<Vec2> ComparePanel::place_left() const {
    Rect place({WindowPlaces::ORIGIN.x - GAP - UPRIGHT_SIZE.x, LEFT_Y}, UPRIGHT_SIZE);
    if (const EquipmentView* view = Compare::equipment_of(host_)) {
        const Rect beside = view->layout().beside();
        if (beside.size != Vec2() && beside.grown(GAP).intersects(place)) place.pos.y = beside.end().y + 2 * GAP;
    }
    return on_canvas(place) ? std::optional(place.pos) : std::nullopt;
}

void ComparePanel::find_place() {
    upright_ = false;
    position = BESIDE_WINDOW;
    if (by_touch()) {
        bool upright = false;
        const auto below = place_below(upright), left = place_left();
        const bool tall = GameOptions::is_tall(view_size());
        if (below && (tall || !left)) {
            position = *below;
            upright_ = upright;
        } else if (left) {
            position = *left;
            upright_ = true;
        }
    }
    set_size(upright_ ? UPRIGHT_SIZE : SIZE);
}

Rect ComparePanel::slot_rect(int slot) const { return {(upright_ ? UPRIGHT_SLOTS : SLOTS)[slot], EquipmentCard::SIZE}; }
Rect ComparePanel::cross(int slot) const { return CROSS.moved(slot_rect(slot).pos).grown(by_touch() ? 7 : 1); }

int ComparePanel::slot_at(Vec2 at) const {
    for (int slot = 0; slot < Compare::COUNT; ++slot)
        if (slot_rect(slot).contains(at)) return slot;
    return -1;
}

std::optional<int> ComparePanel::drop_slot(Vec2 canvas_point) const {
    const Vec2 at = canvas_transform().inverse() * canvas_point;
    if (!shown() || !Rect({}, size()).contains(at)) return std::nullopt;
    return slot_at(at);
}

// ---- Time and the player's hand ------------------------------------------------------------------------------------

void ComparePanel::update(double) {
    visible = Compare::enabled() && host_.shown();
    if (!visible) {
        mouse = Mouse::IGNORE;
        press_.reset();
        return compare_.forget_drag(host_);
    }
    if (host_.children().back().get() != this) move_to(host_); // above all else of the host
    find_place();
    stage_drag();
    const bool aside = steps_aside();
    mouse = aside ? Mouse::IGNORE : Mouse::TAKE;
    if (aside) press_.reset();
}

void ComparePanel::pointer(InputEvent& event) {
    event.handled = true;
    if (event.kind == InputKind::MOTION) {
        at_ = event.at;
        if (press_ && !press_->on_cross) press_->dragging |= distance(at_, press_->at) > Compare::DRAG;
        return;
    }
    const int slot = slot_at(event.at);
    const bool filled = slot >= 0 && !compare_.slots[size_t(slot)].item.empty();
    if (event.is_press(MouseButton::RIGHT)) {
        press_.reset();
        if (filled) compare_.clear(slot);
    }
    if (event.is_press(MouseButton::LEFT)) {
        at_ = event.at;
        press_.reset();
        if (filled) press_ = Press{slot, cross(slot).contains(event.at), event.at};
    }
    if (event.is_release(MouseButton::LEFT)) release(event.at);
}

void ComparePanel::release(Vec2 at) {
    const std::optional<Press> press = std::exchange(press_, std::nullopt);
    if (!press) return;
    const bool dragged_out = press->dragging && !Rect({}, size()).contains(at);
    if (dragged_out || (press->on_cross && cross(press->slot).contains(at))) compare_.clear(press->slot);
    if (press->dragging && slot_at(at) == 1 - press->slot) compare_.swap();
}

/// For pictures: something is held over the slot that the command line names.
void ComparePanel::stage_drag() {
    const auto number = command_line().value("--qol-compare-drag="_switch);
    if (!number) return;
    const Vec2 target = position + slot_rect(*number == "1" ? 1 : 0).center() + Vec2(6, -4);
    tooltips().debug_pointer = host_.canvas_transform() * target;
    if (auto* store = dynamic_cast<StoreView*>(&host_); store && store->run().store_tab == 0) {
        std::optional<Compare::StoreDrag> best;
        for (const StoreLayout::Spot& spot : store->spots())
            if (auto drag = Compare::offer_at(*store, spot.rect.center()))
                if (!best || (drag->item.kind == "weapon" && best->item.kind != "weapon")) best = drag;
        if (!best) return;
        best->active = true;
        best->at = target;
        best->grab = EquipmentCard::SIZE / 2;
        return compare_.stage_drag(*best);
    }
    EquipmentView* view = Compare::equipment_of(host_);
    if (!view || !view->shown()) return;
    if (!view->dragging()) {
        const Vec2 card = view->layout().card_rect({EquipmentBox::WEAPON, 0}).center();
        view->press(card);
        view->motion(card + Vec2(20, 0));
    }
    view->motion(target);
}

// ---- Drawing -------------------------------------------------------------------------------------------------------

void ComparePanel::draw_below(Canvas& canvas, Vec2 pointer) const {
    if (visible && !steps_aside() && dragged().empty()) draw_cards(canvas, pointer - position, position);
}

void ComparePanel::draw(Canvas& canvas) {
    if (!dragged().empty()) return draw_drag(canvas);
    if (host_explains()) return;
    if (compare_.comparable()) return draw_table(canvas);
    const int slot = slot_at(tooltips().local_pointer(*this));
    if (slot < 0) return;
    const Compare::Slot& under = compare_.slots[size_t(slot)];
    if (!under.item.empty()) draw_info(canvas, under.item, under.owned);
}

/// `pointer` is the panel's; `origin` is where its corner lies on the canvas that is drawn on.
void ComparePanel::draw_cards(Canvas& canvas, Vec2 pointer, Vec2 origin) const {
    WindowFrame::draw(canvas, Rect(origin, size()).grown(-WindowFrame::PAD));
    HudDraw::text(canvas, TITLE_FONT, compare_.qol.qt("qol_compare_title"),
                  origin + Vec2(floored(size().x / 2), TITLE_Y), QUIET, Align::CENTER);
    int target = -1;
    if (!dragged().empty() && Rect({}, size()).contains(pointer)) {
        target = slot_at(pointer);
        if (target < 0) target = compare_.next_slot();
    }
    for (int slot = 0; slot < Compare::COUNT; ++slot) draw_card(canvas, slot, target, pointer, origin);
}

void ComparePanel::draw_card(Canvas& canvas, int slot, int target, Vec2 pointer, Vec2 origin) const {
    const EquipmentItem held = dragged();
    const bool lifted = drags() && press_->slot == slot;
    const EquipmentItem item = lifted ? EquipmentItem() : compare_.slots[size_t(slot)].item;
    const bool filled = !item.empty();
    std::string kind = item.kind;
    if (!filled) kind = !held.empty() ? held.kind : compare_.slots[size_t(1 - slot)].item.kind;
    const bool hot = held.empty() ? filled && slot_rect(slot).contains(pointer) : slot == target;

    Color overlay = CLEAR;
    if (target == slot) overlay = VarnColors::GREEN.with_alpha(OVERLAY);
    if (target == 1 - slot && filled && item.kind != held.kind) overlay = VarnColors::RED.with_alpha(OVERLAY);
    const Vec2 at = origin + slot_rect(slot).pos;
    EquipmentCard::draw(canvas, item, at, card_picture(kind, filled, hot), overlay);
    if (!filled) EquipmentCard::draw_label(canvas, compare_.qol.qt("qol_compare_drop"), at, EMPTY_LABEL);
    if (filled && held.empty()) draw_cross(canvas, CROSS.moved(at), !by_touch() && cross(slot).contains(pointer));
}

void ComparePanel::draw_cross(Canvas& canvas, const Rect& area, bool hot) const {
    const Color color = hot ? HOT : QUIET;
    const Rect arms = area.grown(-4);
    canvas.fill(area, CROSS_GROUND);
    canvas.outline(area, color, 1);
    canvas.line(arms.pos, arms.end(), color, 2);
    canvas.line({arms.pos.x, arms.end().y}, {arms.end().x, arms.pos.y}, color, 2);
}

void ComparePanel::draw_drag(Canvas& canvas) const {
    const Compare::StoreDrag* offer = compare_.store_drag_of(host_);
    const Vec2 pointer = drags() ? at_ : offer ? offer->at - position : tooltips().local_pointer(*this);
    draw_cards(canvas, pointer, {});
    const EquipmentItem item = dragged();
    Vec2 grab = EquipmentCard::SIZE / 2;
    if (drags()) grab = press_->at - slot_rect(press_->slot).pos;
    if (offer) grab = offer->grab;
    // Beside the panel the equipment draws what it holds.
    const bool drawn_by_host = !drags() && !offer && !Rect({}, size()).contains(pointer);
    if (!drawn_by_host) EquipmentCard::draw(canvas, item, pointer - grab, card_picture(item.kind, true, true));
}

void ComparePanel::draw_info(Canvas& canvas, const EquipmentItem& item, bool owned) const {
    const bool has_system = run().ship->sys(item.kind == "weapon" ? SystemName("weapons") : "drones") != nullptr;
    const auto info = ItemInfoBox::of_item(item.kind, item.name, has_system, run().engine->qe,
                                           {.where = in_store() ? "store" : "equipment", .owned = owned});
    if (!info) return;
    const Vec2 column = by_touch() ? ItemInfoBox::fitted(host_, TABLE, *info) : TABLE;
    ItemInfoBox::draw(canvas, column - position, *info);
}

void ComparePanel::draw_table(Canvas& canvas) const {
    constexpr double COLUMN = 84, LABELS = 11, FIRST = 162, STEP = 90; // px from the frame's left
    VarnData& data = varn_data();
    const EquipmentItem &a = compare_.slots[0].item, &b = compare_.slots[1].item;
    const auto rows = CompareTable::rows(compare_.qol, a, b, run().engine->qe);
    const auto lines = [&](int font, const std::string& text) { return int(data.wrap(font, text, COLUMN).size()); };
    const std::string names[] = {data.blueprint_short(a.name, a.kind), data.blueprint_short(b.name, b.kind)};
    const int name_lines = std::max(lines(NAME_FONT, names[0]), lines(NAME_FONT, names[1]));
    const auto height_of = [&](const CompareRow& row) {
        const int most = std::max({1, lines(TEXT_FONT, row.text[0]), lines(TEXT_FONT, row.text[1])});
        return most * data.line_height(TEXT_FONT);
    };
    const double heading = data.line_height(HEADING_FONT), head = name_lines * data.line_height(NAME_FONT);
    double height = 6 + heading + 4 + head + 6 + 8;
    for (const CompareRow& row : rows) height += height_of(row);

    const Rect frame(TABLE + WindowPlaces::INFO_BOX_OFS - position, {WindowPlaces::INFO_BOX_W, height});
    WindowFrame::draw(canvas, frame);
    Vec2 at = frame.pos + Vec2(LABELS, 6);
    const auto column = [&](int i) { return Vec2(frame.pos.x + FIRST + STEP * i + LABELS, at.y); };
    HudDraw::text(canvas, HEADING_FONT,
                  compare_.qol.qt(a.kind == "weapon" ? "qol_compare_weapons" : "qol_compare_drones"), at);
    at.y += heading + 4;
    for (const int i : {0, 1}) HudDraw::text(canvas, NAME_FONT, names[i], column(i), HOT, Align::CENTER, COLUMN);
    at.y += head + 2;
    canvas.line(at, {frame.end().x - LABELS, at.y}, QUIET.with_alpha(0.5), 1);
    at.y += 4;
    for (const CompareRow& row : rows) {
        const double value = std::min(double(data.text_width(TEXT_FONT, row.text[0])), COLUMN);
        HudDraw::text_in(canvas, {.right = column(0).x - value / 2 - 3}, TEXT_FONT, row.label, at, QUIET);
        for (const int i : {0, 1})
            HudDraw::text(canvas, TEXT_FONT, row.text[i], column(i), row.color[i], Align::CENTER, COLUMN);
        at.y += height_of(row);
    }
}
