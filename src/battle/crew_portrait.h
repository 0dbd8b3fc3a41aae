// What somebody looks like: the sheets of their race and a colour for each layer of it, for the figures aboard and for
// portraits. Making a look searches for pictures: keep it.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "gamedata/animation.h"

#include <string>
#include <string_view>
#include <vector>

class Canvas;
class CrewMember;

struct CrewLook {
    struct Layer {
        TexturePtr sheet;
        Color color;
    };

    std::string race;      // names the animations
    TexturePtr race_sheet; // which animations of the race's own body are cut from
    TexturePtr sheet;      // in its place: a woman's, a ghost's; none when missing
    TexturePtr outline;    // white, to be coloured
    std::vector<Layer> layers;
};

namespace CrewPortrait {
/// What the names of the sheets begin with.
std::string sheet_file(std::string_view race, bool male);
/// One a layer; `choices` are places among the layer's options.
std::vector<Color> layer_colors(std::string_view race, const std::vector<int>& choices);

CrewLook look_of(const CrewMember& who);
CrewLook look(std::string_view race, bool male, const std::vector<int>& choices);
/// Of the player's drones that walk.
CrewLook drone_look(std::string_view race);

/// Whether the animation shows the race's own body, which takes the colours of the look.
bool is_base_anim(const CrewLook& look, const Anim& anim);
/// One frame, `source`, of an animation of the race. The tint's alpha does not count for the colour layers.
void draw_frame(Canvas& canvas, const CrewLook& look, const Anim& anim, const Rect& source, const Rect& to,
                const Color& tint = WHITE, double alpha = 1);
/// Somebody who faces the player, perhaps with a yellow outline.
void draw_icon(Canvas& canvas, const CrewLook& look, Vec2 center, double scale = 1, bool outline = false);
}
