// The classes whose objects scripts can use. What they can do with each is in a table in one of the `bind_….cpp` files.
#pragma once

#include "script/handles.h"

class Beam;
class Canvas;
class Combat;
class CrewControl;
class CrewMember;
class Drone;
class EventDB;
class ModContext;
class Node;
class RunState;
class ShipState;
class SystemState;
class Trophies;
class WeaponControl;
class WeaponState;
struct InfoContext;
struct TooltipContext;

/// The `ScriptClass` of the C++ class `T`. A type of its own, so that an object cannot be used with the wrong class.
template <class T> struct ClassOf : ScriptClass {};

// `class_of` only uses the type of its argument, which may be null.
const ClassOf<Beam>& class_of(const Beam*);
const ClassOf<Canvas>& class_of(const Canvas*);
const ClassOf<Combat>& class_of(const Combat*);
const ClassOf<CrewControl>& class_of(const CrewControl*);
const ClassOf<CrewMember>& class_of(const CrewMember*);
const ClassOf<Drone>& class_of(const Drone*);
const ClassOf<EventDB>& class_of(const EventDB*);
const ClassOf<InfoContext>& class_of(const InfoContext*);
const ClassOf<ModContext>& class_of(const ModContext*);
/// For all widgets, views and screens. Include the header of a widget's class where it is passed to scripts, so that
/// the compiler knows that it is a `Node`.
const ClassOf<Node>& class_of(const Node*);
const ClassOf<RunState>& class_of(const RunState*);
const ClassOf<ShipState>& class_of(const ShipState*);
const ClassOf<SystemState>& class_of(const SystemState*);
const ClassOf<TooltipContext>& class_of(const TooltipContext*);
const ClassOf<Trophies>& class_of(const Trophies*);
const ClassOf<WeaponControl>& class_of(const WeaponControl*);
const ClassOf<WeaponState>& class_of(const WeaponState*);
