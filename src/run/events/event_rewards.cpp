// Rewards that events leave to the game, and what an encounter needs to begin and to end.
#include "core/numbers.h"
#include "core/scoped_value.h"
#include "gamedata/event_stand_ins.h"
#include "gamedata/run_tuning.h"
#include "run/combat_outcome.h"
#include "run/events/event_engine.h"
#include "run/ship_generator.h"

#include <array>

namespace {
/// What stands there for a level; nothing when the tuning file has no such entry.
template <class T> T at_level(const std::vector<T>& table, int level) {
    return level >= 0 && level < int(table.size()) ? table[size_t(level)] : T();
}

struct Goods {
    const char* type = nullptr;
    int Resources::*amount = nullptr;
};
constexpr Goods GOODS[] = {
    {"fuel", &Resources::fuel}, {"missiles", &Resources::missiles}, {"droneparts", &Resources::drones}};

const std::vector<WholeRange>& amounts_of(std::string_view resource) {
    const RewardTuning& tuning = run_tuning().reward;
    if (resource == "fuel") return tuning.fuel;
    return resource == "missiles" ? tuning.missiles : tuning.droneparts;
}
}

int EventEngine::scrap_level() const {
    if (difficulty == Difficulty::EASY) return level + 1;
    return difficulty == Difficulty::HARD ? std::max(level - 1, 0) : level;
}

int EventEngine::reward_scrap(int reward_level) {
    const RewardTuning& tuning = run_tuning().reward;
    const RealRange factor = at_level(tuning.scrap_variance, reward_level);
    const int low = rounded(factor.low * 1000), high = rounded(factor.high * 1000);
    const double drawn = (low + draw(high + 1 - low)) / 1000.0;
    return whole(drawn * (tuning.scrap_base + tuning.scrap_per_level * scrap_level()));
}

int EventEngine::reward_amount(std::string_view resource, int reward_level) {
    const WholeRange amount = at_level(amounts_of(resource), reward_level);
    return amount.min + draw(amount.max + 1 - amount.min);
}

void EventEngine::generate_reward(EventRecord& event, std::string type, std::string_view level_name) {
    const int reward_level = level_name == "LOW" ? 0 : level_name == "MED" ? 1 : level_name == "HIGH" ? 2 : draw(3);
    event.auto_reward = AutoReward{type, reward_level};
    if (type == "standard" || type == "stuff")
        type = reward_goods(event, type == "standard", reward_level) ? "item" : type;
    if (type == "scrap_only") event.res.scrap = reward_scrap(reward_level);
    for (const Goods& goods : GOODS) {
        const bool alone = type == std::string(goods.type) + "_only";
        if (type != goods.type && !alone) continue;
        if (!alone) event.res.scrap = reward_scrap(reward_level);
        event.res.*goods.amount = reward_amount(goods.type, reward_level);
    }

    if (!event.weapon.empty() || !event.drone.empty() || !event.augment.empty()) return;
    if (type == "item") type = EVENT_ITEMS[draw(3)].name;
    for (const EventItem& item : EVENT_ITEMS) {
        if (type != item.name) continue;
        event.*item.blueprint = random_item(type);
        event.res.scrap = reward_scrap(reward_level);
    }
}

/// Scrap and two different goods; true when the reward turns into an item.
bool EventEngine::reward_goods(EventRecord& event, bool standard, int reward_level) {
    event.res.scrap = reward_scrap(standard ? reward_level : 0);
    std::vector<Goods> left(std::begin(GOODS), std::end(GOODS));
    std::array<Goods, 2> drawn;
    for (Goods& goods : drawn) {
        const auto pick = left.begin() + draw(int(left.size()));
        goods = *pick;
        left.erase(pick);
    }
    for (const Goods& goods : drawn) event.res.*goods.amount = reward_amount(goods.type, standard ? 0 : reward_level);
    const RewardTuning& tuning = run_tuning().reward;
    return draw(100) < (standard ? tuning.standard_item_percent : tuning.stuff_item_percent);
}

ShipSetup EventEngine::setup_ship(const ShipEvent& ship) {
    const ScopedValue own(rng, Rng(uint64_t(ship.seed)));
    static const XmlNode NO_TEMPLATE;
    const XmlNode& node = ship.node ? *ship.node : NO_TEMPLATE;
    ShipSetup setup;
    setup.blueprint = node.attr("blueprint");
    if (setup.blueprint.empty()) {
        const std::string fleet = node.attr("auto_blueprint");
        setup.blueprint =
            ShipGenerator::choose_blueprint(fleet.empty() ? default_fleet(*db) : fleet, level, difficulty, rng);
    }

    const XmlNodePtr surrender = node.child("surrender"), escape = node.child("escape");
    setup.has_surrender = bool(surrender);
    setup.has_escape = bool(escape);
    const int drawn = draw(5) + 1;
    draw(5);
    setup.escape_threshold = added(level / 2, escape ? amount_of(*escape) : 0);
    if (setup.escape_threshold == drawn) --setup.escape_threshold;
    setup.surrender_threshold = added(level / 2, surrender ? amount_of(*surrender) : 0);
    if (setup.surrender_threshold == setup.escape_threshold) --setup.escape_threshold;
    if (const double seconds = escape ? escape->real("timer") : 0; seconds > 0) setup.escape_timer = seconds;
    return setup;
}

EventPtr EventEngine::ship_outcome_event(const ShipEvent& ship, CombatOutcome outcome) {
    if (const XmlNodePtr told = ship.node ? ship.node->child(word(outcome)) : nullptr) {
        if (told->has_attr("load")) return base_event(told->attr("load"), ship.seed);
        const ScopedValue own(rng, Rng(uint64_t(ship.seed)));
        return create_event(told, ship.template_name + "_" + std::string(word(outcome)));
    }
    if (outcome == CombatOutcome::DESTROYED) return base_event(run_tuning().name_of("destroyed_default"), ship.seed);
    if (outcome == CombatOutcome::DEAD_CREW) return base_event(run_tuning().name_of("dead_crew_default"), ship.seed);
    return nullptr;
}
