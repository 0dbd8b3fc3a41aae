// The hooks of a run's windows. Listeners that paint do so in the pixels of the window.
#pragma once

#include "core/color.h"
#include "core/hooks.h"
#include "core/vec2.h"
#include "engine/input_event.h"
#include "run/goods/equipment_box.h"
#include "run_screens/info/info_content.h"

#include <string>
#include <string_view>

class Canvas;
class EquipmentView;
class RunState;
class StarMapView;
class StoreView;

/// Between the beacons and the window's frame; with the place of the map's own origin.
inline constexpr Event<Canvas&, StarMapView&, RunState&, Vec2> star_map_draw{"star_map_draw"};

/// Above the goods, below the info box.
inline constexpr Event<Canvas&, StoreView&> store_draw{"store_draw"};
/// Every pointer event before the store sees it. Only a cancel counts: it uses the event up.
inline constexpr Filter<InputEvent, StoreView&> store_input{"store_input"};

/// With the kind and name of the content as they were. A cancel: no box is shown.
inline constexpr Filter<InfoContent, std::string_view, std::string_view, const InfoContext&> infobox_content{
    "infobox_content"};

// Equipment that is dragged from box to box.
/// Let go at this point. True, or a cancel: nobody else gets the item.
inline constexpr Filter<bool, EquipmentView&, EquipmentBox, Vec2> equipment_drop{"equipment_drop"};
/// From one box to another that takes it. True: the listener has moved it; a cancel: it stays.
inline constexpr Filter<bool, EquipmentView&, RunState&, EquipmentBox, EquipmentBox> equipment_move{"equipment_move"};

/// How a box is drawn.
struct EquipmentBoxLook {
    Vec2 at;             // top left
    std::string picture; // of the empty box
    bool empty = true;
    Color overlay = CLEAR; // over it
};
template <class V> void fields(V& v, EquipmentBoxLook& l) {
    v("at", l.at);
    v("picture", l.picture);
    v("empty", l.empty);
    v("overlay", l.overlay);
}
/// With the box below the pointer, and whether something is dragged. A cancel: the box is not drawn. Ask first whether
/// anybody listens.
inline constexpr Filter<EquipmentBoxLook, Canvas&, EquipmentView&, EquipmentBox, EquipmentBox, bool> equipment_box_draw{
    "equipment_box_draw"};
/// The item under the pointer: where it came from, the pointer, and how far that lies from the item's corner. A cancel:
/// the listener has drawn it.
inline constexpr Filter<bool, Canvas&, EquipmentView&, EquipmentBox, Vec2, Vec2> equipment_draw_dragged{
    "equipment_draw_dragged"};
/// Above all boxes; with the pointer.
inline constexpr Event<Canvas&, EquipmentView&, Vec2> equipment_draw{"equipment_draw"};

// Tooltips whose text the window makes. The default answers the text that it is given.
inline constexpr Rule<std::string(std::string_view, int)> tooltip_beacon{"tooltip.beacon"}; // with the beacon's id
inline constexpr Rule<std::string(std::string_view, int)> tooltip_sector{"tooltip.sector"}; // with the sector's id
/// From the word with which the store refuses an offer.
inline constexpr Rule<std::string(std::string_view)> tooltip_store_blocked{"tooltip.store_blocked"};
