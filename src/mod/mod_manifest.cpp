#include "mod/mod_manifest.h"

#include "core/format.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

namespace {
constexpr int MAX_DEPTH = 32;            // values nested deeper than this are read as null
constexpr size_t MAX_TEXT_LENGTH = 1000; // bytes of a text that players may see

Value value_of(const json& from, int depth = 0) {
    if (depth > MAX_DEPTH) return {};
    switch (from.type()) {
    case json::value_t::boolean: return from.get<bool>();
    case json::value_t::number_integer:
    case json::value_t::number_unsigned: return from.get<int64_t>();
    case json::value_t::number_float: return from.get<double>();
    case json::value_t::string: return from.get<std::string>();
    case json::value_t::array: {
        Value::List list;
        for (const json& item : from) list.push_back(value_of(item, depth + 1));
        return list;
    }
    case json::value_t::object: {
        Value::Map map;
        for (const auto& [key, item] : from.items()) map.append(key, value_of(item, depth + 1));
        return map;
    }
    default: return {};
    }
}

/// The value as a text: a version, for example, may be written as a number.
std::string text_of(const Value& value) {
    const std::string* text = value.as<std::string>();
    return text ? *text : value.text();
}
}

std::string ModManifest::read(std::string_view json_text, ModManifest& manifest) {
    const json parsed = json::parse(json_text, nullptr, false);
    if (!parsed.is_object()) return "mod.json is not a JSON object";
    manifest.all = value_of(parsed);
    for (const auto& [key, field] : {std::pair("id", &manifest.id),
                                     {"name", &manifest.name},
                                     {"version", &manifest.version},
                                     {"entry", &manifest.entry}}) {
        const Value* value = manifest.all.find(key);
        if (!value) return formatted("mod.json lacks \"%s\"", key);
        *field = text_of(*value);
        if (field->size() > MAX_TEXT_LENGTH) return formatted("mod.json: \"%s\" is too long", key);
    }
    return "";
}
