// Shields, dodging, and what a hit does to hull, systems and crew.
#include "combat/lockdown_rule.h"
#include "combat/super_shield_rule.h"
#include "combat/trace.h"
#include "core/format.h"
#include "core/numbers.h"
#include "gamedata/varn_data.h"
#include "ship/augment_rule.h"
#include "ship/evasion_rule.h"
#include "ship/game_clock.h"
#include "ship/ship_hooks.h"
#include "ship/ship_state.h"

#include <algorithm>

namespace {
constexpr int LAYERS_PER_SPEEDUP = 6; // each layer above the first lets the next come up a sixth faster

bool rolled(int chance_of_10, Rng& rng) { return rng.below(10) < chance_of_10; }

template <class T> void erase_tile(TileMap<T>& rooms, int room, int tile) {
    auto* tiles = rooms.find(room);
    if (!tiles) return;
    tiles->erase(tile);
    if (tiles->empty()) rooms.erase(room);
}
}

// ---- Shields -------------------------------------------------------------------------------------------------------

void ShipState::tick_shields(double ticks) {
    SuperShieldRule::loop(*this);
    normalize_shields();
    const int most = max_shield_layers();
    check_shields_collapse(most);

    if (const SystemState* shields = sys("shields"); shields && shields->hacked()) {
        shield_layers = std::min(shield_layers, most);
        shield_charger -= seconds_of(ticks);
        if (shield_charger > 0) return;
        if (!std::exchange(shield_excess_hack, false)) shield_layers = std::max(shield_layers - 1, 0);
        shield_charger = SHIELD_CHARGE_TIME;
        return;
    }
    if (shield_layers >= most) {
        shield_layers = most;
        shield_charger = 0;
        return;
    }
    const double with_layers = 1 + double(std::max(shield_layers - 1, 0)) / LAYERS_PER_SPEEDUP;
    shield_charger += EvasionRule::skill_bonus(Skill::SHIELDS, crew_level_in("shields")) *
                      AugmentRule::shield_recharge_mult(*this) * seconds_of(ticks) * with_layers;
    if (shield_charger <= SHIELD_CHARGE_TIME) return;
    if (shield_layers == 0) {
        shield_up_t = 0;
        shield_sound("shieldsUp");
    }
    ++shield_layers;
    shield_charger = 0;
    shield_down_t = -1;
}

void ShipState::tick_shield_anims(double seconds) {
    if (shield_up_t >= 0) shield_up_t = std::min(shield_up_t + seconds, SHIELD_UP_TIME);
    if (shield_down_t >= 0 && (shield_down_t += seconds) >= SHIELD_DOWN_TIME) shield_down_t = -1;
    if (super_up_t >= 0 && ((super_up_t += seconds) >= SUPER_UP_TIME || super_shield < 1)) super_up_t = -1;
}

double ShipState::shield_up_scale() const { return std::clamp(shield_up_t / SHIELD_UP_TIME, 0.0, 1.0); }

void ShipState::shield_popped(Vec2 at, bool super_point) {
    shield_down_t = 0;
    shield_down_point = at;
    shield_down_super = super_point;
    if (shield_layers == 0) shield_sound("shieldsDown");
}

void ShipState::set_shield_layers_max(int layers) {
    SystemState* shields = sys("shields");
    if (!shields) return;
    const int bars = 2 * layers;
    shields->override_level = bars;
    shields->damage = 0;
    if (!is_player) reactor_max += std::max(bars - shields->power, 0);
    shields->power = shields->user_power = bars;
    shields->battery = 0;
    shield_layers = layers;
    shield_charger = 0;
    shield_up_t = SHIELD_UP_TIME;
}

std::string ShipState::on_projectile_enters_shield(const Damage& damage, Rng& draws, std::optional<Vec2> at) {
    if (roll_dodged(draws)) return "miss";
    const Vec2 point = at.value_or(shield_center);
    if (super_shield > 0) {
        if (SuperShieldRule::hit(*this, damage, draws).lost > 0) shield_popped(point, true);
        return "super";
    }
    if (shield_layers <= damage.shield_piercing) return "pass";

    if (damage.damage > 0 && has_target_ship()) gain_manning_skill("shields");
    shield_ion_resisted = damage.ion > 0 && AugmentRule::ion_resist(*this, draws);
    if (shield_ion_resisted) hooks().emit(augment_resisted, *this, std::string("ION_ARMOR"), -1);
    if (damage.damage > 0) {
        --shield_layers;
        shield_charger = 0;
        shield_popped(point, false);
    }
    return "shield";
}

void ShipState::shield_absorb(const Damage& damage) {
    if (damage.ion > 0 && !shield_ion_resisted) ion_system("shields", damage.ion);
    shield_ion_resisted = false;
}

void ShipState::damage_super_shield(int amount) { super_shield = std::max(super_shield - std::max(amount, 0), 0); }

void ShipState::add_super_shield(std::optional<Vec2> from) {
    super_shield = std::min(super_shield + 1, std::max(Drone::SUPER_SHIELD_MAX, super_shield));
    if (super_shield_max == 0) super_shield_max = Drone::SUPER_SHIELD_MAX;
    if (!from) return;
    super_up_t = 0;
    super_up_loc = *from;
    if (Trace::verbose)
        Trace::log(formatted("%s: super shield %d, wave from (%.0f, %.0f)",
                             blueprint.name.empty() ? "?" : blueprint.name, super_shield, from->x, from->y));
}

// ---- Dodging -------------------------------------------------------------------------------------------------------

int ShipState::default_dodge() const {
    return EvasionRule::dodge_factor(system_power("engines"), crew_level_in("engines"), crew_level_in("pilot"),
                                     system_power("pilot"), is_cloaked(), is_manned("pilot"));
}

int ShipState::dodge_factor() {
    if (is_destroyed()) return 0;
    for (const char* key : {"engines", "pilot"})
        if (const SystemState* system = sys(key); system && system->hacked()) return 0;
    return hooks().rule(
        evasion, [](ShipState& ship) { return ship.default_dodge(); }, *this);
}

bool ShipState::roll_dodged(Rng& draws) {
    const bool dodged = EvasionRule::roll_dodge(dodge_factor(), draws);
    if (dodged && !is_cloaked() && (has_target_ship() || !intruders().empty())) {
        gain_manning_skill("pilot");
        gain_manning_skill("engines");
    }
    hooks().emit(dodge_rolled, *this, dodged);
    return dodged;
}

// ---- A hit on the ship ---------------------------------------------------------------------------------------------

/// What the ship's armour stops of one hit.
struct ShipState::Resists {
    bool hull;
    bool system;
};

ShipState::Resists ShipState::roll_resists(Rng& draws) {
    const bool hull_resists = AugmentRule::resist(*this, "ROCK_ARMOR", draws);
    return {hull_resists, AugmentRule::resist(*this, "SYSTEM_CASING", draws)};
}

HitOutcome ShipState::apply_damage(int room, const Damage& damage, Rng& draws) {
    HitOutcome hit;
    hit.room = room;
    if (room < 0 || is_destroyed()) return hit;

    for (const CrewPtr& member : CrewList(crew)) {
        if (!member->is_alive() || member->room != room) continue;
        damage_crew_member(*member, damage, draws);
        ++hit.crew;
    }
    refresh_crew_rooms();

    Resists resists = roll_resists(draws);
    start_fire_or_breach(hit, damage, resists, draws);
    if (SystemState* system = system_in_room(room); system && damage.system_damage() < 0)
        repair_system(system->key, -damage.system_damage());
    hit_system(hit, damage, resists, draws);
    hit_hull(hit, damage, resists, room_rect(room).center(), draws);

    for (const std::string& augment : hit.resisted) hooks().emit(augment_resisted, *this, augment, room);
    hit.lockdown = damage.lockdown;
    if (hit.lockdown) LockdownRule::lockdown_room(*this, room, room_rect(room).center());
    hooks().emit(room_damaged, *this, room, hit);
    return hit;
}

void ShipState::start_fire_or_breach(HitOutcome& hit, const Damage& damage, Resists& resists, Rng& draws) {
    const int tiles = room_tiles(hit.room);
    if (rolled(damage.fire_chance, draws)) {
        for (int i = 0; i < 2 && tiles > 0; ++i) ignite(hit.room, draws.below(tiles));
        hit.fire = tiles > 0;
        return;
    }
    if (!rolled(damage.breach_chance, draws) || (resists.hull && damage.breach_chance < 10)) return;
    std::vector<int> whole_tiles;
    const auto* torn = breaches.find(hit.room);
    for (int tile = 0; tile < tiles; ++tile)
        if (!torn || !torn->contains(tile)) whole_tiles.push_back(tile);
    const std::optional<int> pick = draws.pick(int(whole_tiles.size()));
    if (!pick) return;
    add_breach(hit.room, whole_tiles[size_t(*pick)]);
    hit.breach = true;
    resists.hull = false; // the breach lets the damage through
}

void ShipState::hit_system(HitOutcome& hit, const Damage& damage, const Resists& resists, Rng& draws) {
    SystemState* system = system_in_room(hit.room);
    if (!system) return;
    const std::string key = system->key;
    if (const int bars = damage.system_damage(); bars > 0) {
        if (resists.system) {
            hit.resisted.push_back("SYSTEM_CASING");
        } else {
            damage_system(key, bars);
            hit.system = bars;
        }
    }
    if (damage.ion <= 0) return;
    if (AugmentRule::ion_resist(*this, draws)) {
        hit.resisted.push_back("ION_ARMOR");
    } else {
        ion_system(key, damage.ion);
        hit.ion = damage.ion;
    }
}

void ShipState::hit_hull(HitOutcome& hit, const Damage& damage, const Resists& resists, Vec2 point, Rng& draws) {
    if (damage.damage <= 0) return;
    if (resists.hull) {
        hit.resisted.push_back("ROCK_ARMOR");
        return;
    }
    hit.hull = damage.hull_bust && !system_in_room(hit.room) ? 2 * damage.damage : damage.damage;
    take_hull_damage(hit.hull);
    AugmentRule::crystal_check(*this, point, draws);
}

BeamOutcome ShipState::apply_beam(Vec2 point, int last_room, int last_tile, const Damage& damage, Rng& draws) {
    BeamOutcome hit;
    const int room = room_at(point);
    if (is_destroyed() || !hostile || room < 0) return hit;
    hit.room = room;
    hit.tile = tile_at(room, point);

    if (room != last_room) {
        hit.new_room = true;
        const Resists resists = roll_resists(draws);
        hit_system(hit, damage, resists, draws);
        hit_hull(hit, damage, resists, point, draws);
        for (const std::string& augment : hit.resisted) hooks().emit(augment_resisted, *this, augment, room);
    }
    if (room == last_room && hit.tile == last_tile) return hit;

    if (rolled(damage.fire_chance, draws)) {
        ignite(room, hit.tile);
        hit.fire = true;
    }
    const auto* torn = breaches.find(room);
    if (rolled(damage.breach_chance, draws) && (!torn || !torn->contains(hit.tile))) {
        add_breach(room, hit.tile);
        hit.breach = true;
    }
    for (const CrewPtr& member : CrewList(crew)) {
        if (!member->is_alive() || member->room != room || tile_at(room, member->pos) != hit.tile) continue;
        if (damage_crew_member(*member, damage, draws)) ++hit.killed;
        ++hit.crew;
    }
    refresh_crew_rooms();
    return hit;
}

bool ShipState::damage_crew_member(CrewMember& who, const Damage& damage, Rng& draws) {
    const Side side = who.player_owned ? Side::PLAYER : Side::ENEMY;
    if (!damage.friendly_fire && damage.owner == side) return false;
    who.stun = std::max(who.stun, damage.stun);
    if (rolled(damage.stun_chance, draws)) who.stun = std::max(who.stun, STUN_MIN);

    const std::optional<double> loss =
        hooks().filter(damage_crew, damage.crew_hp_change(who.player_owned), who, *this, damage);
    if (!loss) return false;
    const double before = who.hp;
    who.hp = std::clamp(who.hp - *loss, 0.0, who.max_hp);
    who.check_low_health_sound(before);
    hooks().emit(crew_damaged, *this, who, *loss);
    return !who.is_alive();
}

// ---- Fires, breaches, hull -----------------------------------------------------------------------------------------

void ShipState::ignite(int room, int tile) { fires[room][tile].health = REPAIRABLE_HEALTH; }

void ShipState::extinguish(int room, int tile) {
    erase_tile(fires, room, tile);
    env->spread_timers.erase(env->tile_global(room, tile));
}

void ShipState::add_breach(int room, int tile) {
    auto& torn = breaches[room];
    if (torn.contains(tile)) return;
    torn[tile].health = REPAIRABLE_HEALTH;
    if (const double* air = env->oxygen.find(room); air && *air > 0) env->play_sound("airLoss");
}

void ShipState::seal_breach(int room, int tile) { erase_tile(breaches, room, tile); }

void ShipState::take_hull_damage(int amount) {
    const std::optional<int> points = hooks().filter(damage_hull, amount, *this);
    if (!points) return;
    hull = std::clamp(hull - *points, 0, max_hull);
    last_damage = *points;
}

int ShipState::take_last_damage() { return std::exchange(last_damage, 0); }

void ShipState::damage_system_over_time(SystemState& system) {
    const bool was_broken = system.is_broken();
    damage_system(system.key, 1);
    system.exploded = !was_broken && system.is_broken();
}

void ShipState::check_exploded() {
    for (const auto& [key, system] : systems) {
        if (!std::exchange(system->exploded, false)) continue;
        if (!jumping) take_hull_damage(1);
        pending_explosions.push_back(system->room);
        if (Trace::verbose)
            Trace::log(formatted("%s: %s completely destroyed by damage over time, hull -1 (%d)",
                                 blueprint.name.empty() ? "?" : blueprint.name, system->id, hull));
    }
}

// ---- Cloak and sight -----------------------------------------------------------------------------------------------

bool ShipState::is_cloaked() const {
    const SystemState* cloak = sys("cloaking");
    return cloak && cloak->turned_on;
}

double ShipState::cloak_alpha() const { return is_cloaked() ? CLOAK_HULL_ALPHA * cloak_interior_alpha() : 1; }
double ShipState::cloak_overlay_alpha() const { return cloak_fade / CLOAK_FADE; }
double ShipState::cloak_interior_alpha() const { return 1 - 0.5 * cloak_overlay_alpha(); }

OrderedMap<int, bool> ShipState::blacked_out_rooms() const {
    OrderedMap<int, bool> dark;
    const ShipState* viewer = is_player ? this : opponent.get();
    if (viewer && viewer->is_player) {
        const SystemState* sensors = viewer->sys("sensors");
        const int power = sensors && !sensors->hacked() ? sensors->effective_power() : 0;
        if (power >= (is_player ? 1 : 2)) return dark;
    }
    for (const LayoutRoom& room : layout.rooms) dark[room.id] = true;
    for (const CrewPtr& member : crew) {
        if (!member->is_alive()) continue;
        if (member->player_owned || member->mind_controlled) dark.erase(member->room);
        if (member->player_owned && member->is_telepathic() && !member->is_drone() && member->room >= 0)
            for (int room : graph->room_neighbors(member->room)) dark.erase(room);
    }
    if (!is_player)
        for (const auto& [key, system] : systems)
            if (system->hack_effect() > 0) dark.erase(system->room);
    return dark;
}

bool ShipState::player_detects_life() const {
    const ShipState* players = is_player ? this : opponent.get();
    if (!players || !players->is_player) return false;
    if (AugmentRule::life_scanner(*players)) return true;
    const auto carries_slug = [](const ShipState* ship) {
        return ship && std::any_of(ship->crew.begin(), ship->crew.end(), [](const CrewPtr& member) {
                   return member->is_alive() && member->player_owned && !member->is_drone() && member->race == "slug";
               });
    };
    return carries_slug(players) || carries_slug(players->opponent.get());
}

bool ShipState::shows_interior() const {
    if (is_player || (hostile && !is_cloaked())) return true;
    return std::any_of(crew.begin(), crew.end(),
                       [](const CrewPtr& member) { return member->is_alive() && member->player_owned; });
}

int ShipState::oxygen_percentage() const { return sys("oxygen") ? rounded(env->average_oxygen()) : 0; }
