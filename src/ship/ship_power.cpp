// Power of the reactor and the battery, what damage and locks do to it, and who mans the systems.
//
// A system's `power` contains its `battery` bars; they are the top ones and are given back first. `user_power` is what
// the player wants: damage, locks and losses lower `power` alone, which climbs back when they end.
#include "combat/drone_system_rule.h"
#include "combat/trace.h"
#include "core/format.h"
#include "gamedata/varn_data.h"
#include "ship/ship_hooks.h"
#include "ship/ship_state.h"

#include <algorithm>

namespace {
constexpr int MOST_REACTOR_ROUNDS = 100;

/// Bars that the next step takes: shields count in pairs.
int power_step(const SystemState& system) {
    return system.id == "shields" && (system.power + system.bonus_power) % 2 == 0 ? 2 : 1;
}

bool powered_by_items(const SystemState& system) { return system.id == "weapons" || system.id == "drones"; }

std::optional<Skill> manning_skill(std::string_view id) {
    if (id == "pilot") return Skill::PILOT;
    if (id == "engines") return Skill::ENGINES;
    if (id == "shields") return Skill::SHIELDS;
    if (id == "weapons") return Skill::WEAPONS;
    return std::nullopt;
}
}

// ---- Accounting ----------------------------------------------------------------------------------------------------

int ShipState::system_power(std::string_view key) const {
    const SystemState* system = sys(key);
    return system ? system->effective_power() : 0;
}

int ShipState::reactor_used() const {
    int used = 0;
    for (const auto& [key, system] : systems)
        if (system->uses_reactor()) used += system->power - system->battery;
    return used;
}

int ShipState::reactor_capacity() const {
    const int capacity = std::max(reactor_max - reactor_hacked, 0);
    if (reactor_divide <= 1) return capacity;
    return std::min(capacity, (reactor_max + reactor_divide - 1) / reactor_divide);
}

int ShipState::reactor_free() const { return reactor_capacity() - reactor_used(); }

int ShipState::battery_used() const {
    int used = 0;
    for (const auto& [key, system] : systems) used += system->battery;
    return used;
}

int ShipState::battery_free() const { return battery_cap - battery_used(); }
int ShipState::power_free() const { return std::max(reactor_free(), 0) + std::max(battery_free(), 0); }
int ShipState::max_shield_layers() const { return system_power("shields") / 2; }

// ---- Changing power ------------------------------------------------------------------------------------------------

void ShipState::set_power(SystemState& system, int bars) {
    const int old = system.power;
    if (bars < old) {
        system.battery = std::max(system.battery - (old - bars), 0);
    } else if (bars > old) {
        const int added = bars - old;
        system.battery += added - std::clamp(reactor_free(), 0, added);
    }
    system.power = bars;
}

std::string ShipState::increase_power(std::string_view key, bool user) {
    SystemState* system = sys(key);
    if (!system || system->is_subsystem() || powered_by_items(*system)) return "max";
    if (system->is_power_locked()) return power_failed(key, "locked");
    const int step = power_step(*system);
    if (system->power + system->bonus_power + step > system->max_power()) return power_failed(key, "max");
    if (power_free() < step) return power_failed(key, "reactor");
    set_power(*system, system->power + step);
    if (user) system->user_power = system->power + system->bonus_power;
    return "ok";
}

bool ShipState::decrease_power(std::string_view key, bool user) {
    SystemState* system = sys(key);
    if (!system || powered_by_items(*system) || system->power <= 0 || system->is_power_locked()) return false;
    set_power(*system, system->power - 1);
    if (system->id == "shields") normalize_shields();
    if (user) system->user_power = system->power + system->bonus_power;
    clamp_shields();
    return true;
}

std::string ShipState::power_failed(std::string_view key, std::string_view reason) {
    if (reason == "reactor") failed_powerup = true;
    hooks().emit(power_up_failed, *this, std::string(key), std::string(reason));
    return std::string(reason);
}

bool ShipState::take_failed_powerup() { return std::exchange(failed_powerup, false); }

void ShipState::normalize_shields() {
    SystemState* shields = sys("shields");
    if (!shields) return;
    if (shields->user_power % 2 != 0) --shields->user_power;
    const bool odd = (shields->power + shields->bonus_power) % 2 != 0;
    if (odd && shields->power > 0 && !shields->is_locked()) set_power(*shields, shields->power - 1);
}

void ShipState::check_shields_collapse(int layers) {
    if (layers > 0 || shield_layers <= 0) return;
    shield_layers = 0;
    shield_sound("shieldsDown");
}

void ShipState::clamp_shields() {
    normalize_shields();
    const int most = max_shield_layers();
    check_shields_collapse(most);
    shield_layers = std::min(shield_layers, most);
}

void ShipState::shield_sound(std::string_view sound) {
    if (Trace::verbose) Trace::log(formatted("%s: %s", blueprint.name.empty() ? "?" : blueprint.name, sound));
    varn_data().play(sound);
}

// ---- Damage, losses and locks --------------------------------------------------------------------------------------

void ShipState::damage_system(std::string_view key, int amount) {
    SystemState* system = sys(key);
    if (!system) return;
    const std::string name(key);
    const std::optional<int> bars = hooks().filter(damage_system_filter, amount, *this, name);
    if (!bars) return;
    const int before = system->damage;
    system->damage = std::min(before + *bars, system->get_level());
    check_max_power(*system);
    if (system->damage > before) hooks().emit(system_damaged, *this, name, system->damage - before);
}

void ShipState::repair_system(std::string_view key, int amount) {
    SystemState* system = sys(key);
    for (int i = 0; system && i < amount && system->damage > 0; ++i) {
        --system->damage;
        hooks().emit(system_repaired, *this, std::string(key), system->damage);
        check_for_repower(*system);
    }
}

void ShipState::set_power_loss(std::string_view key, int bars) {
    SystemState* system = sys(key);
    if (!system) return;
    system->power_loss = std::max(bars, 0);
    check_max_power(*system);
    on_unlocked(*system);
}

void ShipState::clear_status(std::string_view key) {
    if (const SystemState* system = sys(key); system && system->power_loss > 0) set_power_loss(key, 0);
}

void ShipState::clear_all_status() {
    for (const std::string& key : systems.keys()) clear_status(key);
    reactor_divide = 1;
    check_reactor();
}

void ShipState::ion_system(std::string_view key, int amount) {
    SystemState* system = sys(key);
    if (!system || amount <= 0) return;
    system->add_ion(amount);
    if (system->id == "weapons") {
        int counted = 0;
        for (auto w = weapons.rbegin(); w != weapons.rend() && counted < amount; ++w) {
            if (!(*w)->powered) continue;
            counted += (*w)->power_cost();
            set_weapon_powered(**w, false);
        }
    } else if (system->id == "drones") {
        DroneSystemRule::force_decrease(*this, amount);
    } else if (system->is_subsystem()) {
        system->power = std::max(system->power - amount, 0);
    } else {
        set_power(*system, std::max(system->power - amount, 0));
    }
    clamp_shields();
}

void ShipState::check_max_power(SystemState& system) {
    const int most = system.max_power();
    system.bonus_power = std::min(system.bonus_power, most);
    if (system.id == "weapons") {
        for (auto w = weapons.rbegin(); w != weapons.rend(); ++w) {
            if (weapons_power_used() + system.bonus_power <= most) break;
            if ((*w)->powered) set_weapon_powered(**w, false);
        }
    } else if (system.id == "drones") {
        DroneSystemRule::check_max_power(*this);
    } else {
        set_power(system, std::clamp(most - system.bonus_power, 0, std::max(system.power, 0)));
    }
    clamp_shields();
}

void ShipState::check_reactor() {
    for (int round = 0; round < MOST_REACTOR_ROUNDS && reactor_free() < 0; ++round) {
        std::vector<SystemState*> candidates;
        for (const auto& [key, system] : systems)
            if (system->uses_reactor() && system->power > system->battery && !system->is_locked())
                candidates.push_back(system.get());
        const std::optional<int> pick = rng.pick(int(candidates.size()));
        if (!pick) return;
        SystemState& system = *candidates[size_t(*pick)];
        if (system.id == "weapons") {
            const auto last =
                std::find_if(weapons.rbegin(), weapons.rend(), [](const WeaponPtr& w) { return w->powered; });
            if (last != weapons.rend()) set_weapon_powered(**last, false);
        } else if (system.id == "drones") {
            DroneSystemRule::depower_last(*this);
        } else {
            --system.power;
            system.battery = std::min(system.battery, system.power);
            clamp_shields();
        }
    }
}

void ShipState::check_for_repower(SystemState& system) {
    if (powered_by_items(system) || system.is_subsystem()) return;
    while (system.power + system.bonus_power < system.user_power && !system.is_power_locked()) {
        const int left = system.max_power() - system.power - system.bonus_power;
        if (left <= 0 || left < power_step(system)) return;
        hooks().emit(repower_attempted, *this, system.id);
        const std::string word = increase_power(system.key, false);
        if (word == "ok") continue;
        system.user_power = system.power + system.bonus_power;
        hooks().emit(repower_failed, *this, system.id, word);
        return;
    }
}

void ShipState::on_unlocked(SystemState& system) { check_for_repower(system); }

void ShipState::force_unlock(SystemState& system) {
    if (!system.is_locked()) return;
    system.lock_system(0);
    on_unlocked(system);
}

void ShipState::set_safe() {
    was_safe = true;
    varn_charge = 1;
    if (SystemState* teleporter = sys("teleporter")) force_unlock(*teleporter);
    for (const char* key : {"cloaking", "battery"})
        if (SystemState* system = sys(key); system && system->is_ionized()) force_unlock(*system);
}

void ShipState::arrive_locks(bool force) {
    if (was_safe || force)
        for (const char* key : {"mind", "shields", "engines", "weapons", "pilot"})
            if (SystemState* system = sys(key)) force_unlock(*system);
    was_safe = false;
}

// ---- Weapons -------------------------------------------------------------------------------------------------------

int ShipState::weapons_capacity() const {
    const SystemState* system = sys("weapons");
    return system ? system->max_power() : 0;
}

int ShipState::weapons_power_used() const {
    int used = 0;
    for (const WeaponPtr& weapon : weapons)
        if (weapon->powered) used += weapon->power_cost() - weapon->bonus_power;
    return used;
}

void ShipState::set_weapon_powered(WeaponState& weapon, bool on) {
    weapon.powered = on;
    if (!on) weapon.clear_target();
    if (SystemState* system = sys("weapons")) set_power(*system, weapons_power_used());
}

std::string ShipState::try_power_weapon(WeaponState& weapon) {
    if (weapon.powered) return "ok";
    const SystemState* system = sys("weapons");
    if (!system) return "no_power";
    if (system->is_power_locked()) return power_failed("weapons", "locked");
    if (weapon.uses_missiles() && missiles() < 1) return power_failed("weapons", "no_missiles");
    const int needed = weapon.power_cost() - weapon.bonus_power;
    if (weapons_capacity() - weapons_power_used() - system->bonus_power < needed)
        return power_failed("weapons", "no_power");
    if (power_free() < needed) return power_failed("weapons", "reactor");
    set_weapon_powered(weapon, true);
    return "ok";
}

void ShipState::depower_weapon(WeaponState& weapon) {
    if (const SystemState* system = sys("weapons"); system && system->hacked()) return;
    set_weapon_powered(weapon, false);
}

bool ShipState::swap_weapons(int a, int b) {
    const auto is_slot = [&](int i) { return i >= 0 && i < int(weapons.size()); };
    if (a == b || !is_slot(a) || !is_slot(b)) return false;
    std::swap(weapons[size_t(a)], weapons[size_t(b)]);
    std::swap(weapons[size_t(a)]->mount_index, weapons[size_t(b)]->mount_index);
    return true;
}

void ShipState::set_autofire(bool on) {
    autofire = on;
    for (const WeaponPtr& weapon : weapons) weapon->set_autofire(on);
}

// ---- Bonus power of energy crew ------------------------------------------------------------------------------------

void ShipState::update_bonus_power() {
    OrderedMap<int, int> present, settled; // by room
    for (const CrewPtr& member : crew) {
        if (member->race != "energy" || member->is_drone() || member->player_owned != is_player || member->room < 0)
            continue;
        ++present[member->room];
        if (member->is_on_slot(*this)) ++settled[member->room];
    }
    const auto count_in = [](const OrderedMap<int, int>& rooms, int room) {
        const int* found = rooms.find(room);
        return found ? *found : 0;
    };
    for (const auto& [key, system] : systems) {
        set_bonus_power(*system, count_in(present, system->room), count_in(settled, system->room));
        if (system->bonus_power < system->last_bonus_power) check_for_repower(*system);
        system->last_bonus_power = system->bonus_power;
    }
}

void ShipState::set_bonus_power(SystemState& system, int amount, int permanent) {
    if (system.is_subsystem()) {
        system.bonus_power = 0;
        return;
    }
    const int most = system.max_power();
    const int bonus = system.bonus_power = std::min(amount, most);
    if (system.id == "weapons") return update_weapon_bonus(system);
    if (system.id == "drones") return DroneSystemRule::update_bonus(*this);

    // Bars of crew who only pass through are not what the player wants to keep.
    const int passing = std::max(bonus - permanent, 0);
    system.user_power = std::max(system.user_power, system.power + bonus - passing);
    if (system.power + bonus > most) {
        set_power(system, std::max(most - bonus, 0));
        clamp_shields();
    }
}

void ShipState::update_weapon_bonus(SystemState& system) {
    for (const WeaponPtr& weapon : weapons)
        if (std::exchange(weapon->bonus_repower, false) && !weapon->powered && !system.is_power_locked())
            try_power_weapon(*weapon);

    int left = system.bonus_power;
    for (const WeaponPtr& weapon : weapons) {
        const int before = weapon->bonus_power;
        weapon->bonus_power = std::min(left, weapon->power_cost());
        left -= weapon->bonus_power;
        if (weapon->powered && weapon->bonus_power < before) {
            set_weapon_powered(*weapon, false);
            weapon->bonus_repower = true;
            continue;
        }
        const bool covered = weapon->bonus_power > 0 && weapon->bonus_power == weapon->power_cost();
        const bool armed = !weapon->uses_missiles() || missiles() > 0;
        if (!weapon->powered && covered && armed && !system.is_power_locked()) set_weapon_powered(*weapon, true);
    }
    check_max_power(system);
    set_power(system, weapons_power_used());
}

// ---- Manning -------------------------------------------------------------------------------------------------------

bool ShipState::is_boostable(std::string_view id) const {
    if (id == "pilot") return system_power("engines") > 0;
    if (id == "artillery") return !player_art();
    return id == "shields" || id == "engines" || id == "weapons" || id == "sensors" || id == "doors";
}

bool ShipState::manning_blocked(const SystemState& system) const {
    return system.occupied || system.is_locked() || system.damage > 0 || system.power_loss > 0 ||
           system.hack_level >= 2 || (system.hack_level >= 1 && system.under_attack) || fires.contains(system.room) ||
           system.effective_power() - system.manning_boost <= 0;
}

CrewPtr ShipState::active_manning_crew(std::string_view key) const {
    const SystemState* system = sys(key);
    const int console = system ? graph->console_slot(system->room) : -1;
    if (console < 0) return nullptr;
    for (const CrewPtr& member : crew) {
        const bool at_console = member->target_room == system->room && member->slot == console;
        if (at_console && member->is_alive() && member->stun <= 0 && !member->is_drone() &&
            !member->is_intruder(*this) && member->is_on_slot(*this) && !member->is_busy())
            return member;
    }
    return nullptr;
}

int ShipState::crew_level_in(std::string_view key) const {
    const SystemState* system = sys(key);
    if (!system || system->damage > 0 || !is_boostable(system->id)) return 0;
    if (is_automated()) return 1;
    if (manning_blocked(*system)) return 0;
    const CrewPtr member = active_manning_crew(key);
    if (!member) return 0;
    const std::optional<Skill> skill = manning_skill(system->id);
    return skill ? member->skill_level(*skill) : 1;
}

bool ShipState::is_manned(std::string_view key) const {
    const SystemState* system = sys(key);
    if (!system) return false;
    return is_automated() || std::any_of(crew.begin(), crew.end(), [&](const CrewPtr& member) {
               return member->is_alive() && member->stun <= 0 && !member->is_drone() && !member->is_intruder(*this) &&
                      member->room == system->room;
           });
}

void ShipState::update_manning_boost() {
    for (const char* key : {"sensors", "doors"})
        if (SystemState* system = sys(key)) system->manning_boost = crew_level_in(key) > 0 ? 1 : 0;
}

void ShipState::take_free_console(CrewMember& who) {
    if (who.is_busy() || who.stun > 0 || who.is_drone() || who.is_intruder(*this) || !who.is_on_slot(*this)) return;
    const int console = graph->console_slot(who.room);
    if (console < 0 || who.slot == console || who.room != who.target_room) return;
    if (graph->is_taken(who.room, console)) return;
    if (graph->find_slot(who.room, &who) == console) who.walk_to_slot(*this, who.room, console);
}

void ShipState::gain_manning_skill(std::string_view id) {
    const std::optional<Skill> skill = manning_skill(id);
    if (!is_player || !skill) return;
    if (const CrewPtr member = active_manning_crew(id)) member->add_skill(*skill);
}

// ---- Doors and sensors ---------------------------------------------------------------------------------------------

bool ShipState::doors_function() const {
    const SystemState* doors = sys("doors");
    return doors && doors->effective_power() > 0 && !doors->is_power_locked();
}

int ShipState::manipulate_all_doors(bool open) {
    if (!doors_function()) return 0;
    int changed = 0;
    const auto set_all = [&](bool airlocks) {
        for (int i = 0; i < int(env->doors.size()); ++i) {
            const ShipDoor& door = env->doors[size_t(i)];
            if (door.airlock != airlocks || (!airlocks && door.hacked > 0)) continue;
            const bool before = door.open;
            env->set_door(i, open);
            if (door.open != before) ++changed;
        }
    };
    set_all(false);
    // Opening starts with the inner doors; a second order opens the airlocks.
    if (!open || changed == 0) set_all(true);
    env->update_door_sounds(true);
    return changed;
}

bool ShipState::sensors_provide(int feature) const {
    const SystemState* sensors = sys("sensors");
    if (!sensors || sensors->hack_effect() > 1) return false;
    const int power = sensors->effective_power();
    switch (feature) {
    case 1: return power > 0;
    case 2: return power > 1;
    case 3: return power > 3;
    case 4: return power > 2;
    default: return false;
    }
}
