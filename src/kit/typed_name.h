// Edits the names that players type for ships and crew.
#pragma once

#include <string>
#include <string_view>

struct InputEvent;

/// The name after a key was pressed. Backspace removes the last letter; letters are added up to a length of `most`, but
/// only if the font has them. Other keys change nothing.
std::string typed_name(std::string_view name, const InputEvent& key, int font_id, int most);
