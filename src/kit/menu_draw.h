// What menus and run windows are made of: buttons, sliders, panels.
//
//     MenuButtons buttons;
//     buttons["start"] = {.rect = {90, 380, 340, 38}, .label = "START", .rim = true};
//     MenuDraw::text_button(canvas, buttons["start"], MenuDraw::button_at(buttons, pointer) == "start");
#pragma once

#include "core/color.h"
#include "core/ordered_map.h"
#include "core/rect.h"
#include "core/texture.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>

class Canvas;

enum class ButtonState { ON, OFF, SELECTED }; // OFF: cannot be used

struct MenuButton {
    Rect rect; // what the pointer meets
    ButtonState state = ButtonState::ON;
    std::string label; // of one or more lines
    int font = 62;
    int corner = 4;                 // pixels, of the stepped corners
    bool rim = false;               // around the plate
    bool slot = false;              // sunk into the panel
    bool glass = false;             // at rest it is dark, with light words
    std::optional<Color> fill = {}; // in place of the state's colour
    std::string base = {};          // a picture below "img/" behind the plate
    Vec2 base_off = {};             // of the picture, from the button's top left
    int base_min = 0;               // the button's width at which the picture keeps its own; wider ones stretch it
    std::optional<int> line_h = {}; // pixels from line to line; by default the font's
    std::optional<int> y_off = {};  // pixels further down; by default the font's
};

/// In the order in which they are asked for the pointer.
using MenuButtons = OrderedMap<std::string, MenuButton>;

/// Columns of a picture, and how wide they are drawn.
struct Slice {
    double from = 0;
    double width = 0;
    double to_width = 0;
};

/// Rows of a picture; a height of 0 stands for all below the first.
struct Rows {
    double from = 0;
    double height = 0;
};

namespace MenuDraw {
inline constexpr Color COL_ON = Color::bytes(235, 245, 229);
inline constexpr Color COL_HOT = Color::bytes(245, 238, 163); // under the pointer
inline constexpr Color COL_SELECT = Color::bytes(255, 230, 94);
inline constexpr Color COL_TEXT = Color::bytes(25, 49, 51);
inline constexpr Color COL_OFF = Color::bytes(164, 171, 160);
inline constexpr Color COL_GLASS = Color::bytes(18, 30, 38);
inline constexpr Color COL_GLASS_RIM = Color::bytes(122, 150, 150);

// Buttons. `hot`: the pointer is over it.
void text_button(Canvas& canvas, const MenuButton& button, bool hot);
/// How far labels of a font are moved down to sit in the middle of their button.
int text_y_offset(int font);
void stepped_plate(Canvas& canvas, const Rect& rect, int corner, const Color& color);
void button_slot(Canvas& canvas, const Rect& rect, int corner);
void button_base(Canvas& canvas, std::string_view name, const Rect& button, Vec2 offset, int min_width = 0);
/// The picture "NAME_on.png", "NAME_select2.png" or "NAME_off.png".
void image_button(Canvas& canvas, std::string_view name, const Rect& rect, ButtonState state, bool hot,
                  bool mirror = false);
/// The first button around the point; empty when there is none. Edges do not count.
std::string button_at(const MenuButtons& buttons, Vec2 at);
/// The same for pointers, while a finger that touches none of them means the nearest in its reach.
std::string button_near(const MenuButtons& buttons, Vec2 at);

// Pictures. Unlike those of the HUD they are not moved to whole pixels.
Vec2 img(Canvas& canvas, std::string_view name, Vec2 at, const Color& color = WHITE);
/// Side by side.
void slices(Canvas& canvas, const TexturePtr& picture, Vec2 at, std::span<const Slice> parts, Rows rows = {});

// Sliders, with values from 0 to 1.
void slide_bar(Canvas& canvas, const Rect& box, const Rect& marker, bool hot);
Rect slide_marker(const Rect& box, double value);
double slide_value(const Rect& box, double pointer_x);

// Panels.
/// A title on a light plate in the window's picture. `plate`: px of room on the sample game's; other games have plates
/// for their own words.
void heading(Canvas& canvas, std::string_view text_id, Vec2 at, double plate);
void options_frame(Canvas& canvas, const Rect& panel, std::string_view title);
void options_band(Canvas& canvas, const Rect& band);
/// At the top of the screen, at its fixed place.
void controls_tab(Canvas& canvas, std::string_view title);
}
