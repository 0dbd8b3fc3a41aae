#include "kit/typed_name.h"

#include "core/text.h"
#include "engine/input_event.h"
#include "gamedata/varn_data.h"

#include <algorithm>

std::string typed_name(std::string_view name, const InputEvent& key, int font_id, int most) {
    const int letters = char_count(name);
    if (key.key == Key::BACKSPACE) return std::string(char_slice(name, 0, std::max(letters - 1, 0)));
    std::string longer(name);
    if (letters < most && varn_data().can_show(font_id, key.character)) append_char(longer, key.character);
    return longer;
}
