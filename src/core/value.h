// A value whose kind is known only while the program runs: save files, mod settings, keys that foreign mods add.
// Everything else is a struct; `core/fields.h` turns structs into these values and back.
#pragma once

#include "core/color.h"
#include "core/ordered_map.h"
#include "core/rect.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

class Value {
  public:
    using List = std::vector<Value>;
    /// Keys may be of any kind.
    using Map = OrderedMap<Value, Value>;

    Value() = default;
    template <std::integral T>
    Value(T value)
        : data_(std::conditional_t<std::same_as<T, bool>, bool, int64_t>(value)) {}
    Value(double value)
        : data_(value) {}
    Value(const char* text)
        : data_(std::string(text)) {}
    Value(std::string_view text)
        : data_(std::string(text)) {}
    Value(std::string text)
        : data_(std::move(text)) {}
    Value(Vec2 point)
        : data_(point) {}
    Value(Vec2i point)
        : data_(point) {}
    Value(Rect rect)
        : data_(rect) {}
    Value(Color color)
        : data_(color) {}
    Value(List list)
        : data_(std::move(list)) {}
    Value(Map map)
        : data_(std::move(map)) {}

    bool is_null() const { return data_.index() == 0; }
    /// The content when it is of just this kind: bool, int64_t, double, std::string, Vec2, Vec2i, Rect, Color, List,
    /// Map.
    template <class T> const T* as() const { return std::get_if<T>(&data_); }
    template <class T> T* as() { return std::get_if<T>(&data_); }
    /// Calls `use` with the content, whatever its kind: std::monostate for null.
    template <class Use> decltype(auto) visit(Use&& use) const { return std::visit(std::forward<Use>(use), data_); }
    /// The entry of a map; none for a missing key and for what is no map.
    const Value* find(std::string_view key) const;

    bool operator==(const Value& o) const;
    template <std::convertible_to<std::string_view> Text> bool operator==(const Text& text) const {
        const std::string* own = as<std::string>();
        return own && *own == std::string_view(text);
    }
    /// For reading, on one line: `{"hp": 12.5, "path": [(1, 2)]}`.
    std::string text() const;

  private:
    std::variant<std::monostate, bool, int64_t, double, std::string, Vec2, Vec2i, Rect, Color, List, Map> data_;
};

/// The byte form of save files.
std::string to_bytes(const Value& value);
/// None for bytes that are damaged, cut short, followed by others or nested too deeply; `problem` then says which.
std::optional<Value> from_bytes(std::string_view bytes, std::string& problem);

/// The first places where two values differ, one a line ("crew[2].hp: 80, 75"); empty when they are equal.
std::string diff(const Value& a, const Value& b);
