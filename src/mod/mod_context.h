// Through this a mod meets the game. All that it registers carries the mod's id and ends with the mod.
//
//     void mod_init(ModContext& mod) override {
//         mod.declare_group("drones", "Drones");
//         mod.declare("drones", {.id = "autodeploy", .label = "Deploy at once"});
//         mod.listen(combat_started, [](ShipState& ship, ShipState& enemy, Combat& fight) { … });
//     }
#pragma once

#include "core/hooks.h"
#include "gamedata/markup.h"
#include "mod/mod_manifest.h"
#include "mod/settings.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

/// A mod could not start, or was switched off: its id or folder, and why.
inline constexpr Event<const std::string&, const std::string&> mod_failed{"mod_failed"};

/// Makes a setting's default from the attributes of an element; null leaves the setting alone.
using HyperspaceConverter = std::function<Value(const Attrs&)>;

struct HyperspaceMapping {
    std::string tag;
    std::string setting; // an item, or "group:" and a group
    HyperspaceConverter convert;
    std::string owner;
};

class ModContext : public std::enable_shared_from_this<ModContext> {
  public:
    ModContext(ModManifest manifest_, std::string dir_, std::vector<HyperspaceMapping>& mappings)
        : manifest(std::move(manifest_))
        , dir(std::move(dir_))
        , mappings_(mappings) {}
    ModContext(const ModContext&) = delete;

    const ModManifest manifest;
    const std::string dir;
    const std::string& id() const { return manifest.id; }

    template <class Hook, class Call> void listen(const Hook& hook, Call call, int priority = 0) {
        subscriptions_.push_back(hooks().listen(hook, id(), priority, std::move(call)));
    }
    template <class Hook, class Call> void add_filter(const Hook& hook, Call call, int priority = 0) {
        subscriptions_.push_back(hooks().add_filter(hook, id(), priority, std::move(call)));
    }
    template <class Hook, class Call> void set_rule(const Hook& hook, Call call) {
        subscriptions_.push_back(hooks().set_rule(hook, id(), std::move(call)));
    }

    void declare_group(std::string group, std::string label, std::string desc = "") {
        settings().declare_group(std::move(group), std::move(label), std::move(desc), id());
    }
    void declare(std::string_view group, SettingItem item) { settings().declare(group, std::move(item)); }
    /// Takes the setting's default from the game data's "hyperspace.xml", where it has this element.
    void map_hyperspace(std::string tag, std::string setting, HyperspaceConverter convert) {
        mappings_.push_back({std::move(tag), std::move(setting), std::move(convert), id()});
    }

    /// Takes the mod off the hook bus. Its settings stay.
    void switch_off(const std::string& why) {
        subscriptions_.clear();
        hooks().emit(mod_failed, id(), "switched off: " + why);
    }

  private:
    std::vector<HyperspaceMapping>& mappings_;
    std::vector<Subscription> subscriptions_;
};
