// How a run ended.
#pragma once

#include <string_view>

enum class RunEnd {
    NONE, // it goes on
    VICTORY,
    CREW_DEAD,
    BLOWN_UP,
    BASE_LOST, // to the flagship
};

/// The id of the text that tells the player; the end's name in saves and profiles, too.
constexpr std::string_view word(RunEnd end) {
    switch (end) {
    case RunEnd::NONE: return "";
    case RunEnd::VICTORY: return "gameover_win";
    case RunEnd::CREW_DEAD: return "gameover_crew";
    case RunEnd::BLOWN_UP: return "gameover_blowup";
    case RunEnd::BASE_LOST: return "gameover_fedbase";
    }
    return "";
}

/// For hooks and titles: won or lost.
constexpr std::string_view verdict(RunEnd end) {
    return end == RunEnd::NONE ? "" : end == RunEnd::VICTORY ? "victory" : "gameover";
}
