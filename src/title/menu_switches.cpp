#include "title/menu_switches.h"

#include "core/command_line.h"
#include "core/text.h"
#include "title/profile_view.h"
#include "title/records/stats_view.h"

void apply_menu_switches(StatsView& records, ProfileView& profiles) {
    const CommandLine& line = command_line();
    if (line.has("--menu-stats"_switch)) records.open();
    for (const std::string_view pages : line.values("--menu-stats="_switch)) { // a page for each half, such as "1,0"
        const std::vector<std::string_view> halves = split(pages, ",");
        records.open_at(parse_int(halves.front()) == 0 ? StatsView::Left::TOP_SCORES : StatsView::Left::SHIP_BEST,
                        parse_int(halves.back()) == 0 ? StatsView::Right::NUMBERS : StatsView::Right::ACHIEVEMENTS);
    }
    if (line.has_prefix("--menu-profiles"_switch)) profiles.activate("corner");
    for (const std::string_view button : line.values("--menu-profiles="_switch)) profiles.activate(std::string(button));
}
