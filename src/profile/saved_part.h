// For reading saves, which may be damaged: what is missing reads as nothing, what does not suit as the default.
#pragma once

#include "core/fields.h"

#include <algorithm>
#include <string_view>

/// No number of a ship or a fight comes near it, and whatever is computed from smaller ones stays in range.
inline constexpr FieldScope CHECKED{.largest = 1e6};

inline const Value& saved_part(const Value& of, std::string_view name) {
    static const Value none;
    const Value* found = of.find(name);
    return found ? *found : none;
}

template <class T> T read_part(const Value& of, std::string_view name, T otherwise = {}) {
    from_value(saved_part(of, name), otherwise, CHECKED);
    return otherwise;
}

/// Calls `with(item)` for each item of a list.
template <class Call> void each_part(const Value& of, std::string_view name, Call with) {
    if (const auto* list = saved_part(of, name).as<Value::List>()) std::for_each(list->begin(), list->end(), with);
}
