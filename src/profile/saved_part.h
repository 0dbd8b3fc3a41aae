// Reads parts of saves, which may be damaged: missing parts are null values, and parts of a wrong type give a default.
#pragma once

#include "core/fields.h"

#include <algorithm>
#include <string_view>

/// Pass this when loading fields from a save. It refuses numbers above a million: valid ones are far smaller, and
/// larger ones could overflow when they are added up.
inline constexpr SaveContext CHECKED{.largest = 1e6};

/// Some records of saved objects, such as those of shots, keep the object's fields in this entry.
inline constexpr const char* OBJECT_FIELDS = "p";

/// The entry with this name, or a null value.
inline const Value& saved_part(const Value& saved, std::string_view name) {
    static const Value none;
    const Value* found = saved.find(name);
    return found ? *found : none;
}

/// The entry with this name as a `T`. If it is missing or invalid, returns the `value` that was passed.
template <class T> T read_part(const Value& saved, std::string_view name, T value = {}) {
    from_value(saved_part(saved, name), value, CHECKED);
    return value;
}

/// Calls `action(item)` for each item of the list with this name.
template <class Action> void each_part(const Value& saved, std::string_view name, Action action) {
    if (const auto* list = saved_part(saved, name).as<Value::List>()) std::for_each(list->begin(), list->end(), action);
}
