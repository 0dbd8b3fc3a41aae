#include "profile/saved_part.h"

#include <string>
#include <utility>

namespace {
bool uses_all_bits(const Value& name) {
    const auto* text = name.as<std::string>();
    return text && (text->ends_with("seed") || text->ends_with("rng"));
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

Value checked_record(const Value& saved) {
    if (const auto* list = saved.as<Value::List>()) {
        Value::List items;
        for (const Value& item : *list) items.push_back(checked_record(item));
        return items;
    }
    if (const auto* map = saved.as<Value::Map>()) {
        Value::Map entries;
        for (const auto& [key, item] : *map) {
            Value checked = uses_all_bits(key) ? item : checked_record(item);
            if (auto* elements = key == "children" ? checked.as<Value::List>() : nullptr)
                std::erase_if(*elements, [](const Value& element) { return !element.as<Value::Map>(); });
            entries.append(key, std::move(checked));
        }
        return entries;
    }
    return is_too_large(saved) ? Value() : saved;
}
