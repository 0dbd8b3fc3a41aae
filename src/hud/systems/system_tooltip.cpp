#include "hud/systems/system_tooltip.h"

#include "engine/widget.h"
#include "hud/tooltips/tooltip_service.h"
#include "hud/tooltips/tooltip_text.h"
#include "ship/ship_state.h"

void offer_system_tooltip(Widget& widget, const Rect& area, const Handle<ShipState>& ship, SystemName system) {
    if (!ship || !ship->sys(system) || !tooltips().over(widget, area)) return;
    tooltips().request(TooltipText::system(*ship, system), {.width = TooltipService::WRAP_BOX,
                                                            .kind = "system",
                                                            .context = {.ship = ship, .system = std::string(system)},
                                                            .source = &widget});
}
