// The arrows between the ships in the list of all: with which ship the next one is won.
#pragma once

#include "core/rect.h"

#include <functional>
#include <string>
#include <vector>

class Canvas;

struct UnlockArrow {
    enum class State {
        LOCKED,    // the player lacks the first ship too
        OPEN,      // a victory with the first unlocks the next
        BY_SECTOR, // going far with it is enough
        DONE
    };

    std::string text() const;
    void draw(Canvas& canvas) const;

    int from = 0; // ships
    int to = 0;
    int place = 0; // of the first, in `SHIP_ORDER`
    Rect rect;
    State state = State::LOCKED;
};

/// `has`: whether the player has the ship in its first layout.
std::vector<UnlockArrow> unlock_arrows(const std::function<bool(int ship)>& has);
