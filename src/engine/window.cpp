#include "engine/window.h"

#include "core/numbers.h"

#include <algorithm>

Vec2i fitted(Vec2i size, Vec2i room) {
    const double fit = std::min({1.0, double(room.x) / size.x, double(room.y) / size.y});
    return {rounded(size.x * fit), rounded(size.y * fit)};
}
