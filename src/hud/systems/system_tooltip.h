// The tooltip of a system of the player's ship, for all widgets that show the system.
#pragma once

#include "core/handle.h"
#include "core/rect.h"
#include "ship/system_name.h"

#include <string_view>

class ShipState;
class Widget;

/// Shows the tooltip of a system while the pointer is over `area`, in the widget's own pixels. Call it in each update
/// of the widget.
void offer_system_tooltip(Widget& widget, const Rect& area, const Handle<ShipState>& ship, SystemName system);
