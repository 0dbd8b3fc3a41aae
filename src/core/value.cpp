#include "core/value.h"

#include "core/format.h"
#include "core/text.h"

#include <algorithm>

namespace {
constexpr int MAX_DIFFERENCES = 10;

std::string numbers(std::initializer_list<double> all) {
    std::vector<std::string> texts;
    for (double number : all) texts.push_back(number_text(number));
    return "(" + join(texts, ", ") + ")";
}

/// Converts the content of a value to a readable text.
struct TextOf {
    std::string operator()(std::monostate) const { return "null"; }
    std::string operator()(bool value) const { return value ? "true" : "false"; }
    std::string operator()(int64_t value) const { return std::to_string(value); }
    /// Adds ".0" to a whole number, to distinguish it from an int64_t.
    std::string operator()(double value) const {
        const std::string text = number_text(value);
        return text.find_first_not_of("-0123456789") == text.npos ? text + ".0" : text;
    }
    std::string operator()(const std::string& text) const { return '"' + text + '"'; }
    std::string operator()(Vec2 p) const { return numbers({p.x, p.y}); }
    std::string operator()(Vec2i p) const { return numbers({double(p.x), double(p.y)}); }
    std::string operator()(const Rect& r) const { return numbers({r.pos.x, r.pos.y, r.size.x, r.size.y}); }
    std::string operator()(const Color& c) const { return numbers({c.r, c.g, c.b, c.a}); }
    std::string operator()(const Value::List& list) const {
        std::vector<std::string> texts;
        for (const Value& item : list) texts.push_back(item.text());
        return "[" + join(texts, ", ") + "]";
    }
    std::string operator()(const Value::Map& map) const {
        std::vector<std::string> texts;
        for (const auto& [key, value] : map) texts.push_back(key.text() + ": " + value.text());
        return "{" + join(texts, ", ") + "}";
    }
};

/// Collects the differences between two values.
struct Differences {
    std::vector<std::string> lines;

    /// `place` is where the texts `a` and `b` differ, such as "crew[2].hp".
    void add(const std::string& place, const std::string& a, const std::string& b) {
        if (lines.size() < MAX_DIFFERENCES) lines.push_back(formatted("%s: %.80s, %.80s", place, a, b));
    }
    void compare(const std::string& place, const Value& a, const Value& b) {
        const auto *list_a = a.as<Value::List>(), *list_b = b.as<Value::List>();
        const auto *map_a = a.as<Value::Map>(), *map_b = b.as<Value::Map>();
        if (list_a && list_b)
            compare_lists(place, *list_a, *list_b);
        else if (map_a && map_b)
            compare_maps(place, *map_a, *map_b);
        else if (!(a == b))
            add(place, a.text(), b.text());
    }
    void compare_lists(const std::string& place, const Value::List& a, const Value::List& b) {
        for (size_t i = 0; i < std::min(a.size(), b.size()); ++i) compare(formatted("%s[%d]", place, i), a[i], b[i]);
        if (a.size() != b.size()) add(place + " size", std::to_string(a.size()), std::to_string(b.size()));
    }
    void compare_maps(const std::string& place, const Value::Map& a, const Value::Map& b) {
        const auto place_of = [&](const Value& key) {
            const std::string* name = key.as<std::string>();
            return (place.empty() ? "" : place + ".") + (name ? *name : key.text());
        };
        for (const auto& [key, value] : a) {
            if (const Value* other = b.find(key))
                compare(place_of(key), value, *other);
            else
                add(place_of(key), value.text(), "missing");
        }
        for (const auto& [key, value] : b)
            if (!a.contains(key)) add(place_of(key), "missing", value.text());
    }
};
}

const Value* Value::find(std::string_view key) const {
    const Map* map = as<Map>();
    return map ? map->find(key) : nullptr;
}

bool Value::operator==(const Value& o) const { return data_ == o.data_; }

std::string Value::text() const { return std::visit(TextOf(), data_); }

std::string diff(const Value& a, const Value& b) {
    Differences found;
    found.compare("", a, b);
    return join(found.lines, "\n");
}
