// What a store answers to an order. `word` is the answer's name for texts, hooks and the trace.
#pragma once

#include <string_view>

enum class StoreAnswer {
    OK,
    NONE,      // nothing there to buy or to sell
    SCRAP,     // too little of it
    CANCELLED, // by the player, or by a mod
    CONFIRM,   // the player has to answer `RunStore::pending_confirm` first
    // The ship cannot take it.
    MAX_WEAPONS,
    MAX_DRONES,
    MAX_AUGMENTS,
    HAVE_AUGMENT, // and two would do no more than one
    MAX_CREW,
    SYSTEMS_FULL,
    SYSTEM_OWNED,
};

constexpr std::string_view word(StoreAnswer answer) {
    switch (answer) {
    case StoreAnswer::OK: return "ok";
    case StoreAnswer::NONE: return "none";
    case StoreAnswer::SCRAP: return "scrap";
    case StoreAnswer::CANCELLED: return "cancelled";
    case StoreAnswer::CONFIRM: return "confirm";
    case StoreAnswer::MAX_WEAPONS: return "max_weapons";
    case StoreAnswer::MAX_DRONES: return "max_drones";
    case StoreAnswer::MAX_AUGMENTS: return "max_augments";
    case StoreAnswer::HAVE_AUGMENT: return "have_augment";
    case StoreAnswer::MAX_CREW: return "max_crew";
    case StoreAnswer::SYSTEMS_FULL: return "sys_full";
    case StoreAnswer::SYSTEM_OWNED: return "new_system_owned";
    }
    return "";
}
