// What tooltips say, composed from the texts of the game data. Every text but the plain ones goes through the rule of
// its kind (`hud_hooks.h`), where mods may say something else. An empty text means that there is nothing to say.
//
// The source is in three files: single texts and systems, items, crew.
#pragma once

#include "hud/hud_hooks.h"
#include "hud/tooltips/tooltip_context.h"
#include "ship/system_name.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace TooltipText {
/// What the texts depend on, for the whole program.
struct Terms {
    Terms();
    bool qe = true; // the extended content set is on; the screen of a run sets it in each frame
    /// The names of keys by what they do: "jump" is "J". Mods may change them.
    std::map<std::string, std::string, std::less<>> keys;
};
Terms& terms();
/// The name of the key that does something; empty when none does, and for fingers.
std::string key(std::string_view action);

// Texts by their id.
/// Quotes the keys or words that the context names.
std::string simple(const TextRule& rule, std::string_view id, const TooltipContext& context = {});
/// With the names of one or two keys in their places. Without a name for the first, lines that quote it are left out.
std::string with_key(std::string_view id, std::string_view action, std::string_view action2 = "");

// Systems.
std::string system(ShipState& ship, std::string_view id);
std::string system_enemy(std::string_view id);
/// What a system does at a level, counted from 0; -1 is off. The ship's screen says a little more than a tooltip.
std::string level_description(SystemName system, int level, bool tooltip = true);
/// What the hacking drone does to the system it is sent to.
std::string pulse_text(const ShipState& ship);

// The jump drive. Empty while nothing is wrong.
std::string varn_button(ShipState& ship);
std::string pilot_tooltip(ShipState& ship);
std::string engine_tooltip(ShipState& ship);
/// While the ship is ready to jump.
std::string jump_button();

// Weapons and drones. The boxes of the HUD add their keys.
std::string weapon(const WeaponBlueprint& blueprint, const TooltipContext& context = {});
std::string weapon_box(const std::shared_ptr<WeaponState>& weapon, int slot);
std::string drone(Drone& drone, const TooltipContext& context = {});
std::string drone_box(Drone& drone, int slot);
std::string space_drone(Drone& drone, bool friendly);

// Crew. Levels are 1 to 3.
struct SkillProgress {
    int points = 0; // towards the next level
    int needed = 0;
};
SkillProgress skill_progress(const CrewMember& member, Skill skill);
/// What a member of this skill gives to the system that it mans.
std::string manned_description(Skill skill, int level);
std::string skill_description(Skill skill, int level);
/// In the words of a tooltip, or of the panel that describes a member.
std::string skill_tooltip(Skill skill, int level, SkillProgress progress, bool infobox);
std::string crew_skill(CrewMember& member, Skill skill);
/// `place`: in the crew list, from 0.
std::string crew_box(CrewMember& member, int place);
std::string crew_room(const CrewList& crew, const TooltipContext& context = {});
}
