// The strokes that all HUD pieces share. Pictures are named below "img/"; a missing one draws nothing.
#pragma once

#include "core/color.h"
#include "core/texture.h"
#include "core/vec2.h"
#include "gamedata/varn_data.h"
#include "kit/hud_layout.h"
#include "kit/text_room.h"

#include <string>
#include <string_view>

class Canvas;

struct GlowStyle {
    int font = 59;
    Align align = Align::CENTER;
    std::string_view glow = "red"; // or "white" or "green"
    TextRoom room = {};
};

namespace HudDraw {
TexturePtr tex(std::string_view name);
/// At whole pixels. Answers the picture's size, (0, 0) when it is missing.
Vec2 img(Canvas& canvas, std::string_view name, Vec2 at, const Color& color = WHITE);
/// Its left part only.
void img_cropped(Canvas& canvas, std::string_view name, Vec2 at, double width, const Color& color = WHITE);
/// Stretched between two ends that keep their width.
void three_slice(Canvas& canvas, std::string_view name, Vec2 at, double width, double left, double right);

int text(Canvas& canvas, int font, std::string_view text, Vec2 at, const Color& color = WHITE,
         Align align = Align::LEFT, double wrap = 0);
/// A text that keeps to its room.
void text_in(Canvas& canvas, const TextRoom& room, int font, std::string_view text, Vec2 at, const Color& color = WHITE,
             Align align = Align::LEFT);
/// The same, centred. Ships on touch screens are so large that they lie below such texts: these have a dark edge there.
void text_over_ship(Canvas& canvas, const TextRoom& room, int font, std::string_view text, Vec2 at, const Color& color);
/// The text of an id with its line breaks.
std::string txt(std::string_view id);

// Warnings flash on real time.
bool flash_on(double seconds);
double flash_alpha(double seconds);
/// From 1 down to 0 and up again, every 1.5 seconds: for what invites the player or says that the fight waits.
double pulse(double seconds);
/// `top`: the upper line, by default the word for a warning.
void warning_with_lines(Canvas& canvas, const WarningSpec& spec, std::string_view message, double seconds,
                        std::string_view top = "");
/// `at`: the top of the text, at its middle or at its left end.
void text_with_glow(Canvas& canvas, std::string_view text, Vec2 at, const Color& color, const GlowStyle& style = {});
}
