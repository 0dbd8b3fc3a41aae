// Whether a number names an enumerator, found out by the compiler: it prints a cast for those that do not.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

namespace enum_names {
inline constexpr int FIRST = -8;
inline constexpr int COUNT = 136; // numbers looked at, from FIRST on

template <auto VALUE> constexpr bool is_named() {
    constexpr std::string_view text = __PRETTY_FUNCTION__; // "... [with auto VALUE = Side::ENEMY]" or "... = (Side)7]"
    return text[text.rfind("= ") + 2] != '(';
}
template <class E, int... I> constexpr std::array<bool, COUNT> table(std::integer_sequence<int, I...>) {
    return {is_named<static_cast<E>(I + FIRST)>()...};
}
}

/// For scoped enumerations, up to 127; of others (`enum Phase { … }`) save the number and check it yourself.
template <class E> constexpr bool has_enumerator(int64_t number) {
    static_assert(!std::is_convertible_v<E, int>, "make it an `enum class`, or save it as an int");
    constexpr auto named = enum_names::table<E>(std::make_integer_sequence<int, enum_names::COUNT>());
    return number >= enum_names::FIRST && number < enum_names::FIRST + enum_names::COUNT &&
           named[size_t(number - enum_names::FIRST)];
}

/// The one whose `word` this is, for enumerations that have one. They count from 0.
template <class E> constexpr std::optional<E> enumerator_of(std::string_view name) {
    for (int number = 0; has_enumerator<E>(number); ++number)
        if (word(E(number)) == name) return E(number);
    return std::nullopt;
}
