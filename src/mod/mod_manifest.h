// What a mod says about itself in its "mod.json".
#pragma once

#include "core/value.h"

#include <string>
#include <string_view>

struct ModManifest {
    std::string id; // the owner of all that the mod registers
    std::string name;
    std::string version;
    std::string entry; // its code, a path below the mod's folder
    Value all;         // every key of the file, for the mod itself

    /// Why the text is no manifest; empty when it is one.
    static std::string read(std::string_view json_text, ModManifest& manifest);
};
