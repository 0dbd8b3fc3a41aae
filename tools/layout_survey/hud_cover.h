// How much of the own ship lies below the HUD, pixel by pixel, as the player sees it.
#pragma once

#include "core/image.h"

#include <string>

class SurveyScreen;

struct HudCover {
    std::string record; // one line of JSON, in pixels of the canvas
    Image screen;
    /// The HUD in blue; rooms in green, those that it covers in red; the hull in yellow.
    Image check;
};

/// For a window that draws.
HudCover measure_cover(SurveyScreen& survey);
