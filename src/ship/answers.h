// What a ship answers to an order: one enumeration for each family of orders. `word` is the answer's name for hooks,
// mods and the trace.
#pragma once

#include <string_view>

/// To `increase_power`.
enum class PowerAnswer {
    OK,
    MAX,     // it takes no more
    LOCKED,  // by ion, hacking or its own use
    REACTOR, // too little free power
};

constexpr std::string_view word(PowerAnswer answer) {
    switch (answer) {
    case PowerAnswer::OK: return "ok";
    case PowerAnswer::MAX: return "max";
    case PowerAnswer::LOCKED: return "locked";
    case PowerAnswer::REACTOR: return "reactor";
    }
    return "";
}

/// To switching a weapon on.
enum class WeaponAnswer {
    OK,
    LOCKED,
    NO_MISSILES,
    NO_POWER, // no weapons system, or no room left in it
    REACTOR,
};

constexpr std::string_view word(WeaponAnswer answer) {
    switch (answer) {
    case WeaponAnswer::OK: return "ok";
    case WeaponAnswer::LOCKED: return "locked";
    case WeaponAnswer::NO_MISSILES: return "no_missiles";
    case WeaponAnswer::NO_POWER: return "no_power";
    case WeaponAnswer::REACTOR: return "reactor";
    }
    return "";
}

/// To switching a drone on or off.
enum class DroneAnswer {
    OK,
    OFF, // it was on
    NO_SYSTEM,
    LOCKED,
    NO_PARTS,
    NO_TARGET, // nothing to be launched against, or no place to stand
    REBUILDING,
    NO_SYSTEM_POWER, // no room left in the drone system
    REACTOR,
};

constexpr std::string_view word(DroneAnswer answer) {
    switch (answer) {
    case DroneAnswer::OK: return "ok";
    case DroneAnswer::OFF: return "off";
    case DroneAnswer::NO_SYSTEM: return "no_system";
    case DroneAnswer::LOCKED: return "locked";
    case DroneAnswer::NO_PARTS: return "no_parts";
    case DroneAnswer::NO_TARGET: return "no_target";
    case DroneAnswer::REBUILDING: return "rebuilding";
    case DroneAnswer::NO_SYSTEM_POWER: return "no_system_power";
    case DroneAnswer::REACTOR: return "reactor";
    }
    return "";
}

/// To arming the teleporter, the hacking drone or mind control, which wait for a room to be chosen then.
enum class ArmAnswer {
    OK,
    OFF, // it was armed
    NO,
    BLOCKED, // by the opponent's super shield
    CLOAKED, // the opponent is
    LOCKED,
};

constexpr std::string_view word(ArmAnswer answer) {
    switch (answer) {
    case ArmAnswer::OK: return "ok";
    case ArmAnswer::OFF: return "off";
    case ArmAnswer::NO: return "no";
    case ArmAnswer::BLOCKED: return "blocked";
    case ArmAnswer::CLOAKED: return "cloaked";
    case ArmAnswer::LOCKED: return "locked";
    }
    return "";
}

/// To a shot at the shields.
enum class ShieldAnswer {
    MISS,   // the ship dodged
    SUPER,  // stopped by the super shield
    SHIELD, // stopped by a layer
    PASS,
};

constexpr std::string_view word(ShieldAnswer answer) {
    switch (answer) {
    case ShieldAnswer::MISS: return "miss";
    case ShieldAnswer::SUPER: return "super";
    case ShieldAnswer::SHIELD: return "shield";
    case ShieldAnswer::PASS: return "pass";
    }
    return "";
}

struct ShieldHit {
    ShieldAnswer answer = ShieldAnswer::PASS;
    bool ion_resisted = false; // by the ion armour
    int super_damage = 0;      // what the super shield had to bear
};
