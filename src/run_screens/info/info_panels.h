// The large panels that explain somebody of the crew, with their skills, and a system with all its levels.
//
//     if (const auto info = InfoPanels::of_system("shields", 2, "", {.where = "upgrades", .ship = ship}))
//         InfoPanels::draw_system(canvas, column, *info, {.max_level = 8, .level = 2, .pending = 1});
//
// Content passes the filter `infobox_content`; none comes back when a mod wants no panel. `at` is the corner of the
// column in which a panel stands.
#pragma once

#include "core/vec2.h"
#include "run/goods/crew_skills.h"
#include "run_screens/info/info_content.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Canvas;
class CrewMember;

namespace InfoPanels {
// Crew.
/// `crew_name`: empty for a race as such.
std::optional<InfoContent> of_crew(std::string_view race, std::string_view crew_name,
                                   std::vector<InfoContent::SkillPoints> skills, const InfoContext& context);
std::vector<InfoContent::SkillPoints> skills_of(const CrewMember& member);
/// Of somebody who is not aboard yet.
std::vector<InfoContent::SkillPoints> skills_at(const SkillLevels& levels);
/// `detailed`: with a second panel for the skills.
void draw_crew(Canvas& canvas, Vec2 at, const InfoContent& content, bool detailed = true);

// Systems.
struct SystemLevels {
    int max_level = 0; // on this ship
    int level = 0;
    int pending = 0; // bought and not yet accepted
};
/// `free_drone`: the blueprint of the one that comes with it.
std::optional<InfoContent> of_system(std::string_view system, int level, std::string_view free_drone = "",
                                     const InfoContext& context = {});
void draw_system(Canvas& canvas, Vec2 at, const InfoContent& content, const SystemLevels& levels);
/// Of the panel: as wide as what the levels do takes.
double system_width(std::string_view system, int max_level);
}
