// The tooltip that everything offers that stands for a system of the player's ship.
#pragma once

#include "core/handle.h"
#include "core/rect.h"
#include "ship/system_name.h"

#include <string_view>

class ShipState;
class Widget;

/// In each update. `area`: in the widget's own pixels.
void offer_system_tooltip(Widget& widget, const Rect& area, const Handle<ShipState>& ship, SystemName system);
