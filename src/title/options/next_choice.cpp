#include "title/options/next_choice.h"

#include "core/numbers.h"

#include <algorithm>

std::string next_choice(const std::vector<std::string>& names, const std::string& now, int step) {
    if (names.empty()) return "";
    const auto found = std::find(names.begin(), names.end(), now);
    const int from = found != names.end() ? int(found - names.begin()) : step > 0 ? -1 : 0;
    return names[size_t(wrapped(from + step, int(names.size())))];
}
