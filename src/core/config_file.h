// Sectioned configuration files with typed values:
//
//     [settings]
//     group:drones=true
//     game.speed=1.5
//     name="Corsair"
#pragma once

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>

class ConfigFile {
  public:
    /// Values are booleans, whole numbers, reals or texts.
    using Section = OrderedMap<std::string, Value>;

    /// None when there is no such file or it cannot be read. Lines that make no sense are left out; the file as it was
    /// is then kept beside it.
    static std::optional<ConfigFile> load(const std::string& path);
    std::string text() const;
    bool save(const std::string& path) const;

    /// Empty when the file has no such section.
    const Section& section(std::string_view name) const;
    const Value* find(std::string_view section_name, std::string_view key) const {
        return section(section_name).find(key);
    }
    void set(std::string_view section_name, std::string_view key, Value value);

  private:
    OrderedMap<std::string, Section> sections_;
};
