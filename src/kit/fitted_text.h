// Texts of players, mods and translations in the room that a screen has for them.
#pragma once

#include <string>
#include <string_view>

/// One line of a game font, no wider than `width` pixels: what is too long ends in "...".
std::string fitted_text(int font_id, std::string_view text, double width);
/// Wrapped to at most so many lines; the last of them is cut.
std::string fitted_lines(int font_id, std::string_view text, double width, size_t most);
/// "Name: value". Only a name that is too long is cut, so that the value is still seen.
std::string fitted_line(int font_id, std::string_view name, std::string_view value, double width);
