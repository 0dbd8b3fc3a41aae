// The code of a mod: an object that lives from the loading of the mod to its unloading.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

class ModContext;

class ModEntry {
  public:
    virtual ~ModEntry() = default;
    /// Called once: here the mod declares its settings and registers its hooks.
    virtual void mod_init(ModContext&) {}
    virtual void mod_unload() {}
};

/// The mods that are part of the program, by the "entry" of their manifests.
using BuiltInMods = std::map<std::string, std::function<std::unique_ptr<ModEntry>()>>;
