// The flagship is far larger than other ships. The command line says how a touch screen copes with that.
#pragma once

#include "touch/measure/layout_kind.h"

class GameScreen;

enum class FlagshipWindow {
    LARGE, // as with a mouse: a window of its own
    FIT,   // smaller, in the usual window
    CLIP,  // as large as others, and cut off at the usual window's edges
};

/// What the first good `--flagship-window=` says.
FlagshipWindow flagship_window();
/// His picture stands in the middle of the large window; else his rooms do, as with a mouse. `--flagship-center=`.
bool flagship_centred_by_picture();

bool shows_flagship(const GameScreen& screen);
/// Scenes that slide have no room for the large window.
bool has_large_window(const GameScreen& screen, LayoutKind kind);
