// What a player can read off the screen: which window is on top, what can be clicked there, whether the battle stands
// still. It asks the widgets, never the game behind them. Points are pixels of the canvas.
#pragma once

#include "core/vec2.h"
#include "engine/canvas.h"
#include "engine/node.h"
#include "engine/tree.h"

#include <optional>
#include <string>
#include <vector>

class Rng;

struct Control {
    std::string name;
    Vec2 at;
};

class Eyes {
  public:
    /// `rng`: where to look, on maps.
    Eyes(Tree& tree, Rng& rng)
        : tree_(tree)
        , rng_(rng) {}

    /// Empty while nothing lies over the battle.
    std::string window() const;
    /// Of that window, else those of the HUD.
    std::vector<Control> controls() const;
    /// The screen says so.
    bool paused() const;

    /// The player's ship comes from another beacon or goes to one; it is drawn smaller then. That takes no notice of pauses.
    bool jumping() const;

    enum class Side { OURS, THEIRS };
    /// Somewhere on a ship's picture; none while it is not shown.
    std::optional<Vec2> spot_on(Side side) const;
    /// All that is drawn of both ships.
    std::vector<DrawItem> ships() const;

  private:
    /// The first of its kind.
    template <class T> T* shown() const {
        for (Node* node : tree_.nodes())
            if (T* found = dynamic_cast<T*>(node); found && found->shown()) return found;
        return nullptr;
    }

    Tree& tree_;
    Rng& rng_;
};
