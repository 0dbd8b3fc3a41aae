#include "profile/run_save.h"

#include "gamedata/varn_data.h"
#include "profile/ship_save.h"
#include "run/event_engine.h"
#include "run/run_profile.h"
#include "run/run_state_fields.h"
#include "run/ship_management.h"
#include "ship/crew/crew_identity.h"
#include "ship/ship_state.h"

#include <string>
#include <utility>

namespace RunSave {
namespace {
constexpr const char* ENEMY_SHIP = "enemy_ship";

const Value& part(const Value& of, std::string_view name) {
    static const Value none;
    const Value* found = of.find(name);
    return found ? *found : none;
}

Value& entry(Value& of, const char* name) { return (*of.as<Value::Map>())[name]; }

/// Upgrades are paid when they are chosen, but the ship's only when its screen closes.
void add_pending_upgrades(Value& ship, const RunState& run) {
    const UpgradeSession& upgrades = run.mgmt->upgrades;
    for (auto& [key, system] : *entry(ship, "systems").as<Value::Map>()) {
        const std::string& id = *key.as<std::string>();
        if (const int levels = upgrades.pending(id); levels > 0)
            entry(system, "level") = run.ship->sys(id)->level + levels;
    }
    entry(entry(ship, "fields"), "reactor_max") = upgrades.reactor_level(*run.ship);
}

/// The player's crew over there, when the ship they are on is not saved.
void bring_home(Value& ship, const Value& enemy) {
    auto& crew = *entry(ship, "crew").as<Value::List>();
    for (const Value& member : *part(enemy, "crew").as<Value::List>()) {
        CrewMember who;
        load_fields(member, who);
        if (who.player_owned && who.is_alive()) crew.push_back(ShipSave::displaced(member));
    }
}

bool is_sound(const RunState& run) { return run.over.empty() && run.map && run.map->is_sound() && run.beacon(); }
}

Value build(RunState& run, ShipState* enemy, const std::optional<RunSetup>& setup) {
    Value::Map saved;
    saved.append("version", VERSION);
    saved.append("kind", KIND);
    saved.append("setup", to_value(setup));
    saved.append("run", save_fields(run));
    saved.append("engine", save_fields(*run.engine));
    Value ship = ShipSave::snapshot(*run.ship);
    add_pending_upgrades(ship, run);
    const Value other = enemy ? ShipSave::snapshot(*enemy) : Value();
    const bool meets_it = enemy && run.enemy && !run.enemy->done;
    if (enemy && !meets_it) bring_home(ship, other);
    saved.append("ship", std::move(ship));
    saved.append("inventory", save_fields(run.mgmt->inv));
    saved.append("crew_rng", to_value(CrewIdentity::rng()));
    if (meets_it) saved.append(ENEMY_SHIP, other);
    return saved;
}

bool is_ours(const Value& saved) {
    int version = 0;
    from_value(part(saved, "version"), version);
    return part(saved, "kind") == KIND && version <= VERSION;
}

RunPtr restore(const Value& saved) {
    const auto run = std::make_shared<RunState>();
    run->engine = std::make_shared<EventEngine>();
    load_fields(part(saved, "engine"), *run->engine);
    if (!load_fields(part(saved, "run"), *run) || !is_sound(*run)) return nullptr;
    run->ship = ShipSave::restore(part(saved, "ship"));
    if (!run->ship) return nullptr;

    load_fields(part(saved, "inventory"), run->mgmt->inv);
    from_value(part(saved, "crew_rng"), CrewIdentity::rng());
    if (!run->dialog) run->phase = RunState::Phase::IDLE;
    if (run->enemy) run->enemy->saved_ship = part(saved, ENEMY_SHIP);
    run->score.saved = false;
    settings().freeze_from(run->frozen_settings);
    set_difficulty(run->engine->difficulty);
    run_profile().listen();
    hooks().emit(run_loaded, *run);
    return run;
}

std::optional<RunSetup> setup_of(const Value& saved) {
    std::optional<RunSetup> setup;
    from_value(part(saved, "setup"), setup);
    return setup;
}

ShipPtr take_enemy_ship(RunState& run) {
    const Value saved = run.enemy ? std::exchange(run.enemy->saved_ship, {}) : Value();
    const Rng names = CrewIdentity::rng();
    const ShipPtr ship = run.build_enemy_ship();
    if (!ship || part(saved, "blueprint") != ship->blueprint.name) return ship;
    CrewIdentity::rng() = names; // its crew have theirs
    ShipSave::apply(*ship, saved);
    return ship;
}
}
