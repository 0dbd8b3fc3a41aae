// Everything that can be bought, hired or built in: weapons, drones, augments, crew, systems and the lists of them.
#include "core/log.h"
#include "core/text.h"
#include "gamedata/varn_data_caches.h"

#include <algorithm>

namespace {
constexpr std::string_view ITEM_FILES[] = {"data/blueprints.xml", "data/dlcBlueprints.xml",
                                           "data/dlcBlueprintsOverwrite.xml"};
constexpr std::string_view LIST_FILES[] = {"data/blueprints.xml", "data/autoBlueprints.xml", "data/dlcBlueprints.xml",
                                           "data/dlcBlueprintsOverwrite.xml"};

struct ItemKind {
    std::string_view kind;
    std::string_view tag;
    std::string_view title_prefix; // of its text ids
};
constexpr ItemKind KINDS[] = {{"weapon", "weaponBlueprint", "weapon_"}, {"drone", "droneBlueprint", "drone_"},
                              {"augment", "augBlueprint", "aug_"},      {"system", "systemBlueprint", "system_"},
                              {"crew", "crewBlueprint", "crew_"},       {"item", "itemBlueprint", ""}};

constexpr int MOST_PROJECTILES = 100; // of one entry

const NamedElement* find_first(DataFiles& files, std::string_view tag, std::string_view name) {
    for (std::string_view file : ITEM_FILES)
        if (const NamedElement* found = files.index(file).find(tag, name)) return found;
    return nullptr;
}

/// Later files of the game correct what earlier ones say about prices, titles and colours.
const NamedElement* find_last(DataFiles& files, std::string_view tag, std::string_view name) {
    const NamedElement* last = nullptr;
    for (std::string_view file : ITEM_FILES)
        if (const NamedElement* found = files.index(file).find(tag, name)) last = found;
    return last;
}

const ItemKind* find_kind(std::string_view kind) {
    const auto found =
        std::find_if(std::begin(KINDS), std::end(KINDS), [&](const ItemKind& k) { return k.kind == kind; });
    return found == std::end(KINDS) ? nullptr : found;
}

/// The fields of one element.
struct Fields {
    std::string_view content;

    std::string text(std::string_view tag) const { return std::string(tag_value(content, tag)); }
    int whole(std::string_view tag) const { return parse_int(tag_value(content, tag)); }
    double real(std::string_view tag) const { return parse_real(tag_value(content, tag)); }
    bool is(std::string_view tag, std::string_view value) const { return tag_value(content, tag) == value; }
};

std::vector<std::string> read_sounds(const Fields& fields, std::string_view tag) {
    std::vector<std::string> result;
    for (const Element& sound : elements(tag_content(fields.content, tag), "sound"))
        result.emplace_back(trim(sound.content));
    return result;
}

std::vector<MiniProjectile> read_projectiles(std::string_view list) {
    std::vector<MiniProjectile> result;
    for (const Element& projectile : elements(list, "projectile")) {
        const int count = projectile.attrs.whole("count", 1);
        result.insert(result.end(), size_t(count < 0 || count > MOST_PROJECTILES ? 1 : count),
                      {std::string(trim(projectile.content)), projectile.attrs.flag("fake")});
    }
    return result;
}

Color read_color(const Fields& color) { return Color::bytes(color.whole("r"), color.whole("g"), color.whole("b")); }

int defence_target(std::string_view target, int level) {
    constexpr int MISSILES = 1, DRONES = 3, LASERS = 4; // target classes of `Drone`
    if (target == "LASERS") return LASERS;
    if (target == "MISSILES") return MISSILES;
    if (target == "DRONES") return DRONES;
    return level == 2 ? LASERS : MISSILES;
}

bool is_letter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool is_digit(char c) { return c >= '0' && c <= '9'; }

/// Between a letter and a digit, and between a digit and a word of two or more letters.
bool word_begins(std::string_view text, size_t at) {
    if (at == 0 || text[at - 1] == ' ') return true;
    if (is_digit(text[at])) return is_letter(text[at - 1]);
    return is_digit(text[at - 1]) && is_letter(text[at]) && at + 1 < text.size() && is_letter(text[at + 1]);
}

/// The title of a thing that the blueprints give none.
std::string fallback_title(VarnData& data, std::string_view kind, std::string_view name) {
    const ItemKind* only = find_kind(kind);
    for (const ItemKind& k : KINDS) {
        if (k.title_prefix.empty() || (only && !only->title_prefix.empty() && only != &k)) continue;
        for (const std::string& written : {std::string(name), lower(name)}) {
            const std::string id = std::string(k.title_prefix) + written + "_title";
            if (std::string title = data.tr_id(id); title != id) return title;
        }
    }
    return VarnData::readable_name(name);
}

std::vector<ColorLayer> read_layers(std::string_view race) {
    std::vector<ColorLayer> result;
    for (const Element& layer : elements(tag_content(race, "colorList"), "layer")) {
        ColorLayer colors;
        for (const Attrs& c : tags(layer.content, "color"))
            colors.push_back(
                Color::bytes(c.whole("r", 255), c.whole("g", 255), c.whole("b", 255)).with_alpha(c.real("a", 1)));
        if (!colors.empty()) result.push_back(std::move(colors));
    }
    return result;
}

CrewNames read_names(std::string_view text) {
    CrewNames result;
    for (const Element& list : elements(text, "nameList")) {
        if (list.attrs.has("language")) continue;
        const bool male = !list.attrs.has("sex") || list.attrs["sex"] == "male";
        for (const Element& entry : elements(list.content, "name")) {
            const std::string name(trim(entry.content));
            if (name.empty()) continue;
            if (result.names.insert_or_assign(name, male).second) result.keys.push_back(name);
            if (entry.attrs.has("short")) result.short_names[name] = entry.attrs["short"];
        }
    }
    std::sort(result.keys.begin(), result.keys.end());
    return result;
}
}

std::vector<std::string> VarnData::blueprint_list(std::string_view name) {
    return cached(caches_->lists, name, [&] {
        std::vector<std::string> names;
        for (std::string_view file : LIST_FILES) {
            const NamedElement* list = caches_->files.index(file).find("blueprintList", name);
            if (!list) continue;
            for (const Element& entry : elements(list->content, "name"))
                if (!entry.content.empty()) names.emplace_back(trim(entry.content));
            break;
        }
        return names;
    });
}

std::vector<std::string> VarnData::blueprint_list_qe(std::string_view name, bool qe) {
    if (qe && !name.starts_with("OVERRIDE_"))
        if (auto extended = blueprint_list("OVERRIDE_" + std::string(name)); !extended.empty()) return extended;
    return blueprint_list(name);
}

std::string_view VarnData::item_text(std::string_view kind, std::string_view name) {
    const ItemKind* known = find_kind(kind);
    const NamedElement* found = known ? find_last(caches_->files, known->tag, name) : nullptr;
    return found ? found->content : std::string_view();
}

const ItemInfo& VarnData::item_info(std::string_view kind, std::string_view name) {
    return cached(caches_->items, std::string(kind) + ":" + std::string(name), [&] {
        ItemInfo info;
        const Fields fields{item_text(kind, name)};
        if (!fields.content.data()) return info;
        info.name = name;
        info.kind = kind;
        info.cost = fields.whole("cost");
        info.rarity = fields.whole("rarity");
        info.power = fields.whole("power");
        info.title = text_field(fields.content, "title");
        info.desc = text_field(fields.content, "desc");
        info.stackable = fields.is("stackable", "true");
        info.value = fields.real("value");
        info.tip = fields.text("tip");
        if (info.title.empty()) info.title = fallback_title(*this, kind, name);
        return info;
    });
}

std::string VarnData::text_field(std::string_view content, std::string_view tag) {
    const Attrs attrs = tag_attrs(content, tag);
    if (!attrs.has("id")) return std::string(tag_value(content, tag));
    const std::string_view id = attrs["id"];
    const std::string text = tr_id(id);
    return text == id ? "" : replace_all(text, "\\n", "\n");
}

std::string VarnData::blueprint_title(std::string_view name, std::string_view kind) {
    if (name.empty()) return "";
    for (const ItemKind& k : KINDS) {
        if (!kind.empty() && k.kind != kind) continue;
        if (const ItemInfo& info = item_info(k.kind, name); info.valid()) return info.title;
    }
    return fallback_title(*this, kind, name);
}

std::string VarnData::blueprint_short(std::string_view name, std::string_view kind) {
    for (std::string_view tried : {"weapon", "drone"}) {
        if (!kind.empty() && kind != tried) continue;
        const std::string_view content = item_text(tried, name);
        if (!content.data()) continue;
        std::string text = replace_all(text_field(content, "short"), "\\n", " ");
        std::replace(text.begin(), text.end(), '\n', ' ');
        return text.empty() ? blueprint_title(name, tried) : text;
    }
    return blueprint_title(name, kind);
}

std::string VarnData::readable_name(std::string_view id) {
    const std::string spaced = lower(replace_all(id, "_", " "));
    const std::string_view text = trim(spaced);
    std::string result;
    for (size_t at = 0; at < text.size(); ++at) {
        if (text[at] == ' ') continue;
        const bool begins = word_begins(text, at);
        if (begins && !result.empty()) result += ' ';
        result += begins ? upper(text.substr(at, 1)) : std::string(1, text[at]);
    }
    return result;
}

bool VarnData::has_weapon_blueprint(std::string_view name) {
    return find_first(caches_->files, "weaponBlueprint", name) != nullptr;
}

WeaponBlueprint VarnData::weapon_blueprint(std::string_view name) {
    WeaponBlueprint w;
    const NamedElement* found = find_first(caches_->files, "weaponBlueprint", name);
    if (!found) {
        log_error("Weapon not found: %s", name);
        return w;
    }
    const Fields f{found->content};
    w.name = name;
    w.type = f.text("type");
    w.damage = f.whole("damage");
    w.shots = std::max(1, f.whole("shots"));
    w.sp = f.whole("sp");
    w.cooldown = f.real("cooldown");
    w.power = f.whole("power");
    w.missiles = f.whole("missiles");
    w.speed = f.real("speed");
    w.image = f.text("image");
    w.title = text_field(f.content, "title");
    if (w.title.empty()) w.title = fallback_title(*this, "weapon", name);
    w.short_id = tag_attrs(f.content, "short")["id"];
    w.weapon_art = f.text("weaponArt");
    w.ion = f.whole("ion");
    w.sys_damage = f.whole("sysDamage");
    w.pers_damage = f.whole("persDamage");
    w.hull_bust = f.whole("hullBust");
    w.fire_chance = f.whole("fireChance");
    w.breach_chance = f.whole("breachChance");
    w.stun_chance = f.whole("stunChance");
    w.stun = f.real("stun");
    w.flavor_type = text_field(f.content, "flavorType");
    w.tooltip_text = text_field(f.content, "tooltip");
    w.lockdown = f.is("lockdown", "1") || f.is("lockdown", "true");
    w.charge_levels = std::max(1, f.whole("chargeLevels"));
    w.length = f.whole("length");
    w.radius = f.whole("radius");
    w.spin = f.real("spin");
    w.explosion = f.text("explosion");
    if (const auto color = tag_content(f.content, "color"); color.data()) w.color = read_color({color});
    const Fields boost{tag_content(f.content, "boost")};
    w.boost = {boost.text("type"), boost.real("amount"), boost.whole("count")};
    w.mini_projectiles = read_projectiles(tag_content(f.content, "projectiles"));
    w.launch_sounds = read_sounds(f, "launchSounds");
    w.hit_ship_sounds = read_sounds(f, "hitShipSounds");
    w.hit_shield_sounds = read_sounds(f, "hitShieldSounds");
    w.miss_sounds = read_sounds(f, "missSounds");
    w.drone_targetable = f.is("drone_targetable", "1");
    return w;
}

DroneBlueprint VarnData::drone_blueprint(std::string_view name) {
    DroneBlueprint d;
    const NamedElement* found = find_first(caches_->files, "droneBlueprint", name);
    if (!found) {
        log_error("Drone not found: %s", name);
        return d;
    }
    const Fields f{found->content};
    d.name = name;
    d.type = f.text("type");
    d.power = f.whole("power");
    d.cooldown = f.real("cooldown") / 1000; // the data gives milliseconds
    d.speed = f.real("speed");
    d.dodge = f.whole("dodge");
    if (!f.is("level", "")) d.level = f.whole("level");
    d.target_type = defence_target(tag_value(f.content, "target"), d.level);
    d.weapon = f.text("weaponBlueprint");
    d.drone_image = f.text("droneImage");
    d.icon = f.text("iconImage");
    d.title = text_field(f.content, "title");
    if (d.title.empty()) d.title = fallback_title(*this, "drone", name);
    d.short_name = text_field(f.content, "short");
    if (d.short_name.empty()) d.short_name = blueprint_title(name, "drone");
    return d;
}

const std::vector<ColorLayer>& VarnData::crew_colors(std::string_view race) {
    return cached(caches_->crew_colors, race, [&] { return read_layers(item_text("crew", race)); });
}

const CrewNames& VarnData::crew_names() {
    if (!caches_->crew_names) caches_->crew_names = read_names(bare_text("data/names.xml"));
    return *caches_->crew_names;
}
