// How crew are tinted and outlined, by side and by what the player does with them.
#pragma once

#include "core/color.h"

class CrewMember;

namespace CrewColors {
enum class Selection { NONE, SELECTED, HOVERED };

Selection selection_state(const CrewMember& who);
Color outline_color(const CrewMember& who, Selection selection);
Color body_tint(const CrewMember& who, Selection selection);
Color life_sign_color();
}
