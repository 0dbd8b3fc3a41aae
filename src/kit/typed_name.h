// Names that players type for ships and crew.
#pragma once

#include <string>
#include <string_view>

struct InputEvent;

/// What a key makes of the name: Backspace takes its last letter; letters that the font has are added while it has fewer
/// than `most`. All others change nothing.
std::string typed_name(std::string_view name, const InputEvent& key, int font_id, int most);
