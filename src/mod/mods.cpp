#include "mod/mods.h"

#include "core/command_line.h"
#include "core/files.h"
#include "core/log.h"
#include "core/services.h"
#include "gamedata/varn_data.h"

#include <algorithm>

namespace {
/// Names under which the game itself registers: unloading a mod of that name would take the game's own entries along.
constexpr std::string_view RESERVED_IDS[] = {"", "profile", "achievements", "music", "autobattle"};

bool is_reserved(std::string_view id) {
    return std::find(std::begin(RESERVED_IDS), std::end(RESERVED_IDS), id) != std::end(RESERVED_IDS);
}
}

Mods& mods() { return service<Mods>(); }

Mods::Mods()
    : Mods(BuiltInMods()) {}

Mods::Mods(BuiltInMods built_in)
    : Mods(std::move(built_in), program_folder() + "/mods") {}

Mods::Mods(BuiltInMods built_in, std::string own_folder)
    : built_in_(std::move(built_in))
    , own_folder_(std::move(own_folder)) {}

void Mods::start() {
    if (command_line().has("--no-mods")) return;
    load_all();
    if (const auto path = command_line().value("--hyperspace=")) return apply_hyperspace_file(std::string(*path));
    apply_game_data();
    varn_data().on_reloaded([this] { apply_game_data(); });
}

void Mods::load_all() {
    for (const std::string& folder : {own_folder_, user_folder() + "/mods"})
        for (const std::string& name : list_folder(folder))
            if (!name.starts_with('.')) load_mod(folder + "/" + name);
    hooks().emit(mods_loaded, order());
}

bool Mods::load_mod(const std::string& dir) {
    const auto manifest_text = read_file(dir + "/mod.json");
    if (!manifest_text) return false;
    const std::string problem = load_problem(dir, *manifest_text);
    if (problem.empty()) return true;
    errors_.push_back(dir + ": " + problem);
    log_warning("mod: %s", errors_.back());
    return false;
}

/// Loads the mod, or says why it cannot be loaded.
std::string Mods::load_problem(const std::string& dir, std::string_view manifest_text) {
    ModManifest manifest;
    if (std::string problem = ModManifest::read(manifest_text, manifest); !problem.empty()) return problem;
    if (is_reserved(manifest.id)) return formatted("mod id \"%s\" is reserved", manifest.id);
    if (loaded_.contains(manifest.id)) return formatted("mod id \"%s\" already loaded", manifest.id);
    std::unique_ptr<ModEntry> made = make_entry(dir, manifest.entry);
    if (!made && read_file(dir + "/" + manifest.entry))
        return formatted("entry script %s: scripts cannot be run yet", manifest.entry);
    if (!made) return formatted("entry script %s not found", manifest.entry);

    const std::string id = manifest.id, version = manifest.version;
    auto context = std::make_unique<ModContext>(std::move(manifest), dir, mappings_);
    ModContext& mod = *context;
    ModEntry& entry = *made;
    loaded_[id] = {std::move(context), std::move(made)};
    entry.mod_init(mod);
    log_info("mod loaded: %s %s (%s)", id, version, dir);
    return "";
}

std::unique_ptr<ModEntry> Mods::make_entry(const std::string& dir, const std::string& entry) const {
    const auto found = built_in_.find(entry);
    return found != built_in_.end() && dir.starts_with(own_folder_ + "/") ? found->second() : nullptr;
}

void Mods::unload(std::string_view id_text) {
    const std::string id(id_text); // the text may belong to the mod
    const LoadedMod* mod = find(id);
    if (!mod) return;
    mod->entry->mod_unload();
    hooks().remove_owner(id);
    settings().undeclare_owner(id);
    std::erase_if(mappings_, [&](const HyperspaceMapping& mapping) { return mapping.owner == id; });
    loaded_.erase(id);
}

void Mods::apply_game_data() {
    if (!varn_data().root().empty()) apply_hyperspace_file(varn_data().file_path("data/hyperspace.xml"));
}

void Mods::apply_hyperspace_file(const std::string& path) {
    if (const auto text = read_file(path)) apply_hyperspace_xml(*text);
}

SettingValues Mods::apply_hyperspace_xml(std::string_view text) {
    const std::string bare = strip_comments(text);
    SettingValues applied;
    for (const HyperspaceMapping& mapping : mappings_) {
        const Attrs attrs = tag_attrs(bare, mapping.tag);
        const Value value = attrs ? mapping.convert(attrs) : Value();
        const Value* before = mapping.setting.starts_with("group:") ? applied.find(mapping.setting) : nullptr;
        if (value.is_null() || (before && *before == Value(true))) continue; // who switches a group on first, wins
        settings().set_mod_default(mapping.setting, value);
        applied[mapping.setting] = value;
    }
    return applied;
}
