#include "profile/saved_part.h"

#include <string>
#include <utility>

namespace {
/// Seeds and generators use all their bits, and some of the crew never use their power.
bool may_be_large(const Value& name) {
    const auto* text = name.as<std::string>();
    return text && (text->ends_with("seed") || text->ends_with("rng") || *text == "power_max");
}

bool is_too_large(const Value& value) {
    if (const auto* number = value.as<int64_t>()) return !CHECKED.allows(double(*number));
    if (const auto* real = value.as<double>()) return !CHECKED.allows(*real);
    if (const auto* point = value.as<Vec2>()) return !CHECKED.allows(*point);
    if (const auto* cell = value.as<Vec2i>()) return !CHECKED.allows(Vec2(*cell));
    const auto* rect = value.as<Rect>();
    return rect && !CHECKED.allows(*rect);
}
}

Value checked_save(const Value& saved) {
    if (const auto* list = saved.as<Value::List>()) {
        Value::List items;
        for (const Value& item : *list) items.push_back(checked_save(item));
        return items;
    }
    if (const auto* map = saved.as<Value::Map>()) {
        Value::Map entries;
        for (const auto& [key, item] : *map) {
            Value checked = may_be_large(key) ? item : checked_save(item);
            if (auto* elements = key == "children" ? checked.as<Value::List>() : nullptr)
                std::erase_if(*elements, [](const Value& element) { return !element.as<Value::Map>(); });
            entries.append(key, std::move(checked));
        }
        return entries;
    }
    return is_too_large(saved) ? Value() : saved;
}
