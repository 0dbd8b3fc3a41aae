// The classes of the game of whose objects scripts get handles. Each is bound in one place, a `bind_….cpp`.
#pragma once

#include "script/handles.h"

class ModContext;
class ShipState;

/// The same with its type.
template <class T> struct ClassOf : ScriptClass {};

const ClassOf<ModContext>& class_of(const ModContext*);
const ClassOf<ShipState>& class_of(const ShipState*);
