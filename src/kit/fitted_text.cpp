#include "kit/fitted_text.h"

#include "core/text.h"
#include "gamedata/varn_data.h"

#include <algorithm>

std::string fitted_text(int font_id, std::string_view text, double width) {
    const auto fits = [&](const std::string& line) { return varn_data().text_width(font_id, line) <= width; };
    std::string whole(text);
    if (fits(whole)) return whole;
    int least = 0, most = char_count(text);
    const auto cut = [&](int count) { return std::string(trim(char_slice(text, 0, count))) + "..."; };
    while (least + 1 < most) {
        const int middle = (least + most) / 2;
        (fits(cut(middle)) ? least : most) = middle;
    }
    return cut(least);
}

std::string fitted_lines(int font_id, std::string_view text, double width, size_t most) {
    std::vector<std::string> lines = varn_data().wrap(font_id, text, width);
    if (most > 0 && lines.size() > most) {
        lines[most - 1] = fitted_text(font_id, lines[most - 1] + " " + lines[most], width);
        lines.resize(most);
    }
    return join(lines, "\n");
}

std::string fitted_line(int font_id, std::string_view name, std::string_view value, double width) {
    const std::string end = ": " + std::string(value);
    const double room = std::max(width - varn_data().text_width(font_id, end), width / 2);
    return fitted_text(font_id, fitted_text(font_id, name, room) + end, width);
}
