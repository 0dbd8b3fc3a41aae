// Saves that a bad disk or a curious player has changed. Each is refused, or plays on.
//
// By hand, and with the sanitizers, many more than in the tests:
//     DAMAGED_SAVES=100000 DAMAGE_SEED=1 build/test/tests_sim --source-file=*damaged_saves*
#include "combat/combat.h"
#include "core/files.h"
#include "profile/run_save.h"
#include "run/run_frame.h"
#include "run/run_state.h"
#include "support/game_data.h"

#include <doctest/doctest.h>

#include <cstdlib>
#include <limits>

namespace {
int wanted(const char* variable, int otherwise) {
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : otherwise;
}

void play(RunState& run, Combat& fight, int steps) {
    for (int step = 0; step < steps && run.over.empty(); ++step) {
        fight.step(1.0 / 30);
        run_frame(run, fight, 1.0 / 30);
    }
}

/// A battle in full swing.
Value campaign() {
    const RunPtr run = RunState::new_run(5, {.ship = "PLAYER_SHIP_MANTIS"});
    run->close_dialog();
    run->meet({.blueprint = "REBEL_FAT", .hostile = true});
    Combat fight;
    fight.rng.set_seed(1);
    RunSave::begin_fight(*run, fight);
    fight.add_ai(*run->ship);
    play(*run, fight, 900);
    REQUIRE_FALSE(fight.projectiles.empty());
    return RunSave::build(*run, &fight);
}

/// Every value below one, itself included.
void collect(Value& value, std::vector<Value*>& all) {
    all.push_back(&value);
    if (auto* list = value.as<Value::List>())
        for (Value& item : *list) collect(item, all);
    if (auto* map = value.as<Value::Map>())
        for (auto& [key, item] : *map) collect(item, all);
}

Value strange(Rng& rng) {
    const Value values[] = {0,
                            -1,
                            1,
                            99999,
                            std::numeric_limits<int>::max(),
                            std::numeric_limits<int>::min(),
                            std::numeric_limits<int64_t>::max(),
                            1e300,
                            -1e300,
                            0.0,
                            std::numeric_limits<double>::quiet_NaN(),
                            std::numeric_limits<double>::infinity(),
                            "",
                            "../../nowhere",
                            true,
                            {},
                            Vec2(1e9, -1e9),
                            Value::List{},
                            Value::Map{}};
    return values[rng.below(int(std::size(values)))];
}

/// Values changed, exchanged or lost.
void damage(Value& saved, Rng& rng) {
    for (int times = 1 + rng.below(4); times > 0; --times) {
        std::vector<Value*> all;
        collect(saved, all);
        Value& hit = *all[size_t(1 + rng.below(int(all.size()) - 1))];
        const Value other = *all[size_t(1 + rng.below(int(all.size()) - 1))];
        auto* list = hit.as<Value::List>();
        if (list && !list->empty() && rng.below(2) == 0)
            list->resize(size_t(rng.below(int(list->size()))));
        else
            hit = rng.below(3) == 0 ? other : strange(rng);
    }
}

void damage(std::string& bytes, Rng& rng) {
    for (int times = 1 + rng.below(3); times > 0; --times)
        bytes[size_t(rng.below(int(bytes.size())))] ^= char(1 << rng.below(8));
    if (rng.below(8) == 0) bytes.resize(size_t(rng.below(int(bytes.size()))));
}
}

TEST_CASE("a damaged save is refused, or plays on") {
    const SampleData sample;
    const LogCapture quiet;
    varn_data().sounds().muted = true;
    const Value whole = campaign();
    const std::string bytes = to_bytes(whole);
    Rng rng;
    rng.set_seed(uint64_t(wanted("DAMAGE_SEED", 1)));
    int played = 0, refused = 0;
    for (int left = wanted("DAMAGED_SAVES", 150); left > 0; --left) {
        const uint64_t seed = rng.state();
        CAPTURE(seed);
        std::string changed = bytes;
        if (left % 2 == 0) {
            Value value = whole;
            damage(value, rng);
            changed = to_bytes(value);
        } else {
            damage(changed, rng);
        }
        if (std::getenv("DAMAGE_KEEP")) write_file(std::getenv("DAMAGE_KEEP"), changed);
        std::string problem;
        const std::optional<Value> read = from_bytes(changed, problem);
        const RunPtr run = read && RunSave::is_ours(*read) ? RunSave::restore(*read) : nullptr;
        ++(run ? played : refused);
        if (!run) continue;
        Combat fight;
        RunSave::begin_fight(*run, fight);
        play(*run, fight, 10);
        to_bytes(RunSave::build(*run, &fight));
    }
    CHECK(played > 0);
    CHECK(refused > 0);
}
