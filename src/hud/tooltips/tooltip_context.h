// What a tooltip is about: those who compose its text and mods that change it look here. A widget fills in what it
// knows.
#pragma once

#include "core/handle.h"
#include "core/value.h"

#include <string>
#include <vector>

class CrewMember;
class Drone;
class ShipState;
class WeaponState;

struct TooltipContext {
    Handle<ShipState> ship;
    std::string system; // id
    std::string button; // its name
    int half = -1;      // of a button with two: 0 or 1
    Handle<WeaponState> weapon;
    Handle<Drone> drone;
    int slot = -1; // of the weapon or drone, from 0
    std::vector<Handle<CrewMember>> crew;
    int index = -1; // in the list that the widget shows
    std::string id; // of the text
    Value more;     // for mods

    // What a text quotes in its places `\1` and `\2`: the keys that do something ("jump"), or just some words.
    std::string key;
    std::string key2;
    std::string arg;
    std::string arg2;
};
