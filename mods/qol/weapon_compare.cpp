#include "weapon_compare.h"

#include "compare_panel.h"
#include "core/command_line.h"
#include "core/text.h"
#include "gamedata/varn_data.h"
#include "hud/tooltips/tooltip_service.h"
#include "mod/settings.h"
#include "run/run_state.h"
#include "run_screens/ship/equipment_card.h"
#include "run_screens/ship/equipment_view.h"
#include "run_screens/store/store_goods.h"
#include "run_screens/store/store_view.h"
#include "settings_list.h"

#include <algorithm>
#include <utility>

namespace {
bool can_compare(const EquipmentItem& item) { return item.kind == "weapon" || item.kind == "drone"; }

ComparePanel* panel_of(const Widget& host) {
    for (const auto& child : host.children())
        if (auto* panel = dynamic_cast<ComparePanel*>(child.get())) return panel;
    return nullptr;
}
}

bool Compare::enabled() { return settings().on(COMPARE_PANEL); }

void Compare::reset() {
    slots = {};
    store_drag_.reset();
}

void Compare::new_run() {
    reset();
    if (std::exchange(prefilled_, true)) return;
    for (const std::string_view names : command_line().values("--qol-compare="_switch)) {
        size_t slot = 0;
        for (const std::string_view name : split(names, ",")) {
            if (name.empty() || slot == slots.size()) continue;
            const bool weapon = varn_data().item_info("weapon", name).valid();
            slots[slot++] = {{weapon ? "weapon" : "drone", std::string(name)}};
        }
    }
}

bool Compare::put(int slot, const Slot& what) {
    if (!enabled() || what.item.empty() || !can_compare(what.item)) return false;
    if (slot != 0 && slot != 1) slot = next_slot();
    Slot& other = slots[size_t(1 - slot)];
    if (other.item.kind != what.item.kind) other = {};
    slots[size_t(slot)] = what;
    return true;
}

bool Compare::comparable() const {
    return !slots[0].item.empty() && !slots[1].item.empty() && slots[0].item.kind == slots[1].item.kind;
}

// ---- What is dragged -----------------------------------------------------------------------------------------------

void Compare::add_panel(Widget& host) {
    if (panel_of(host)) return;
    std::erase(panels_, nullptr);
    panels_.emplace_back(&host.add<ComparePanel>(*this, host));
}

EquipmentView* Compare::equipment_of(const Widget& host) {
    if (const auto* store = dynamic_cast<const StoreView*>(&host)) {
        auto* view = dynamic_cast<EquipmentView*>(store->sell_view());
        return view && view->shown() ? view : nullptr;
    }
    return dynamic_cast<EquipmentView*>(const_cast<Widget*>(&host));
}

const Compare::StoreDrag* Compare::store_drag_of(const Widget& host) const {
    return store_drag_ && store_drag_->active && store_drag_->store.get() == &host ? &*store_drag_ : nullptr;
}

void Compare::forget_drag(const Widget& host) {
    if (store_drag_ && store_drag_->store.get() == &host) store_drag_.reset();
}

EquipmentItem Compare::dragged_over(const Widget& host) const {
    if (const StoreDrag* drag = store_drag_of(host)) return drag->item;
    const EquipmentView* view = equipment_of(host);
    const EquipmentItem item = view ? view->item_in(view->drag_source()) : EquipmentItem();
    return can_compare(item) ? item : EquipmentItem();
}

std::optional<Compare::StoreDrag> Compare::offer_at(StoreView& store, Vec2 at) {
    const RunState& run = store.run();
    const auto goods = run.store();
    if (!goods || run.store_tab != 0 || goods->pending_confirm) return std::nullopt;
    for (const StoreLayout::Spot& spot : store.spots()) {
        const StoreOffer* offer = spot.rect.contains(at) ? store.offer(spot.code) : nullptr;
        if (!offer) continue;
        const EquipmentItem item{offer->kind, offer->name};
        if (!can_compare(item)) return std::nullopt;
        const Vec2 in_card = at - spot.rect.pos; // the offer's box is higher than its card
        return StoreDrag{
            Handle<StoreView>(&store), item, at, at, {in_card.x, std::min(in_card.y, EquipmentCard::SIZE.y - 6)}};
    }
    return std::nullopt;
}

bool Compare::drop(const Widget& on, Vec2 at, const Slot& what) {
    const Vec2 point = on.canvas_transform() * at;
    for (const Handle<ComparePanel>& panel : panels_)
        if (const auto slot = panel ? panel->drop_slot(point) : std::nullopt) return put(*slot, what);
    return false;
}

// ---- Hooks ---------------------------------------------------------------------------------------------------------

FilterAnswer<bool> Compare::equipment_drop(bool done, const EquipmentView& view, EquipmentBox from, Vec2 at) {
    if (done || !enabled() || !drop(view, at, {view.item_in(from), true})) return {};
    return true;
}

FilterAnswer<InfoContent> Compare::info_content() const {
    const auto covers = [](const Handle<ComparePanel>& panel) { return panel && panel->covers_info(); };
    if (std::any_of(panels_.begin(), panels_.end(), covers)) return CANCEL;
    return {};
}

FilterAnswer<InputEvent> Compare::store_input(const InputEvent& event, StoreView& store) {
    if (!enabled() || !settings().on(STORE_DRAG)) {
        store_drag_.reset();
        return {};
    }
    if (event.kind == InputKind::BUTTON) {
        if (event.is_release(MouseButton::LEFT)) return release(event, store);
        store_drag_ = event.button == MouseButton::LEFT ? offer_at(store, event.at) : std::nullopt;
        return {};
    }
    if (event.kind != InputKind::MOTION || !store_drag_ || store_drag_->store != &store) return {};
    store_drag_->at = event.at;
    store_drag_->active |= distance(event.at, store_drag_->start) > DRAG;
    if (!store_drag_->active) return {};
    return CANCEL;
}

/// A click still buys; after a drag the store hears nothing.
FilterAnswer<InputEvent> Compare::release(const InputEvent& event, StoreView& store) {
    const std::optional<StoreDrag> drag = std::exchange(store_drag_, std::nullopt);
    if (!drag || !drag->active) return {};
    drop(store, event.at, {drag->item});
    InputEvent arrival = InputEvent::motion(event.at); // it heard nothing of the way
    store.pointer(arrival);
    return CANCEL;
}

void Compare::store_draw(Canvas& canvas, StoreView& store) const {
    const StoreDrag* drag = store_drag_of(store);
    if (ComparePanel* panel = enabled() ? panel_of(store) : nullptr)
        panel->draw_below(canvas, drag ? drag->at : tooltips().local_pointer(store));
}

void Compare::equipment_draw(Canvas& canvas, EquipmentView& view, Vec2 pointer) const {
    if (ComparePanel* panel = enabled() ? panel_of(view) : nullptr) panel->draw_below(canvas, pointer);
}
