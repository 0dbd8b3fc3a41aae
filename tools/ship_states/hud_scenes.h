// Pieces of the combat HUD, each on a ship in a state that shows what it can do, and windows of a run.
#pragma once

#include "combat/combat.h"
#include "engine/tree.h"
#include "ship/ship_state.h"

#include <memory>
#include <utility>
#include <vector>

class SystemsBar;

struct HudStage {
    explicit HudStage(Tree& tree);

    /// Gives the ship a system of that level, without power.
    SystemState& install(SystemName system, int level) const;
    /// As much as it takes and the reactor gives.
    void power(SystemName system, int bars = 99) const;
    template <class T, class... Args> T& show(Args&&... args) {
        return tree.root().add<T>(std::forward<Args>(args)...);
    }
    /// The ships live on, and the picture with them.
    void run(double seconds) const;

    Tree& tree;
    ShipPtr ship;
    ShipPtr enemy;
    std::shared_ptr<Combat> combat = std::make_shared<Combat>();
    SystemsBar* bar = nullptr;  // of the scenes that show it
    std::shared_ptr<void> keep; // what a widget needs and does not own
};

struct HudScene {
    const char* name;
    void (*happens)(HudStage&);
};

extern const std::vector<HudScene> HUD_SCENES;
extern const std::vector<HudScene> STATUS_SCENES;
extern const std::vector<HudScene> CREW_SCENES;
extern const std::vector<HudScene> ARMAMENT_SCENES;
extern const std::vector<HudScene> WINDOW_SCENES;
