// A hash map from texts that is searched without making a `std::string`.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

template <class T> using TextMap = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

/// The value of the key, made by `load` when it is asked for the first time. The reference stays good until the entry
/// is removed. Nothing has a name longer than a path: what a mod invents is cut, or it would fill the memory.
template <class T, class Load> T& cached(TextMap<T>& map, std::string_view key, Load load) {
    constexpr size_t LONGEST = 4096;
    key = key.substr(0, LONGEST);
    if (const auto found = map.find(key); found != map.end()) return found->second;
    T value = load(); // may itself add to the map
    return map.emplace(key, std::move(value)).first->second;
}
