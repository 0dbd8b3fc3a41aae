// What a run asks of the player's profile, which is built on top of it and fills this in. Without a profile nothing is
// counted, and every ship is locked.
#pragma once

#include <functional>

struct RunProfile {
    /// Before each run starts or goes on: whoever keeps statistics may start to listen.
    std::function<void()> listen = [] {};
    /// One more of a lifetime total; `stat` is a `ScoreKeeper::Stat`.
    std::function<void(int stat, int amount)> add_total = [](int, int) {};
    /// Whether the ship's first layout can be flown.
    std::function<bool(int ship)> ship_unlocked = [](int) { return false; };
};

/// That of the running program.
RunProfile& run_profile();
