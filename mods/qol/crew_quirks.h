// What sets somebody's race apart, below the tooltips of crew.
#pragma once

#include "core/hooks.h"
#include "ship/combat_records.h"

#include <string>
#include <string_view>
#include <vector>

class Qol;
struct TooltipContext;

namespace CrewQuirks {
/// One line for each.
std::vector<std::string> quirks(const Qol& qol, std::string_view race);
/// Of all their races; drones have none.
std::string block(const Qol& qol, const CrewList& crew);
/// `kind` is that of the tooltip.
FilterAnswer<std::string> tooltip(const Qol& qol, const std::string& text, std::string_view kind,
                                  const TooltipContext& context);
}
