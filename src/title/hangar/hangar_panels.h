// What the hangar shows of the chosen ship: its weapons, drones and augments, its crew and its systems.
#pragma once

#include "core/rect.h"
#include "run/goods/equipment_box.h"
#include "run_screens/info/info_content.h"

#include <optional>
#include <string>
#include <vector>

class Canvas;
class ShipState;
class TitleState;

/// A name that is being typed.
struct NameEntry {
    static constexpr int NOBODY = -2, SHIP = -1;
    static constexpr int SHIP_FONT = 24, CREW_FONT = 6;
    int whose = NOBODY; // or a place in the crew
    std::string text;
    bool caret = false; // is seen: it blinks

    int font() const { return whose == SHIP ? SHIP_FONT : CREW_FONT; }
};

namespace HangarPanels {
struct EquipmentSlot {
    Rect rect;
    EquipmentItem item; // none: the slot is free
    const char* picture = "";
};
/// Of a ship without weapons or drone control there are no such slots.
std::vector<EquipmentSlot> equipment_slots(const ShipState& ship);

struct SystemBox {
    std::string id;
    int level = 0;
    Rect rect;
};
std::vector<SystemBox> system_boxes(const ShipState& ship);

void draw_equipment(Canvas& canvas, const ShipState& ship);
void draw_systems(Canvas& canvas, const ShipState& ship);
void draw_crew(Canvas& canvas, const TitleState& title, const NameEntry& typed);
/// Of one of the crew, above all others.
void draw_crew_details(Canvas& canvas, const TitleState& title, int member, const NameEntry& typed);
}
