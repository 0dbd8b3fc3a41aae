// What a player asks of the run. Every window, key and test goes through the one door: `RunState::apply`.
//
//     run.apply({RunIntent::OPEN_MAP});
//     run.apply({RunIntent::SELECT_BEACON, 7});
//     run.apply({.type = RunIntent::EQUIP_MOVE, .src = from, .dst = to});
#pragma once

#include "core/handle.h"
#include "run/goods/equipment_box.h"

#include <string>

class CrewMember;

struct RunIntent {
    enum Type {
        // The map.
        OPEN_MAP,
        CLOSE_MAP,
        LEAVE_CREW_CONFIRM, // 1: leave the crew behind and open the map
        SELECT_BEACON,      // beacon, -1 for none
        CONFIRM_JUMP,
        NEXT_SECTOR,
        SELECT_SECTOR, // sector of the tree
        CONFIRM_SECTOR,
        CLOSE_SECTOR_MAP,
        WAIT,
        TOGGLE_DISTRESS,
        // Events.
        HIGHLIGHT_CHOICE, // place among the shown choices
        CHOOSE,
        // The store. Its boxes have codes, see `StoreCode`.
        OPEN_STORE,
        CLOSE_STORE,
        STORE_SELECT,  // code
        STORE_BUY,     // code
        STORE_CONFIRM, // 1: yes
        STORE_PAGE,    // 0 or 1
        STORE_TAB,     // 0 buy, 1 sell
        STORE_SELL,    // place in the list of what can be sold
        // The ship screen; `ShipManagement` decides on them.
        OPEN_SHIP_SCREEN, // tab
        SET_TAB,          // tab
        CLOSE_SHIP_SCREEN,
        UPGRADE_BUY,    // `sys`
        UPGRADE_REFUND, // `sys`
        UPGRADE_UNDO,
        EQUIP_MOVE,           // `src`, `dst`
        EQUIP_SELL,           // `src`
        CREW_DISMISS,         // `crew`
        CREW_DISMISS_CONFIRM, // 1: yes
    };

    Type type = OPEN_MAP;
    int arg = -1;
    std::string sys; // id of a system, or "reactor"
    EquipmentBox src;
    EquipmentBox dst;
    Handle<CrewMember> crew;
};
