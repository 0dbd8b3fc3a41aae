// Which of five layouts a touch screen gets. Its canvas decides, and two choices of the player's.
#pragma once

#include "core/vec2.h"

#include <string_view>

enum class LayoutKind {
    BAND,      // phones: a band 720 high, weapons and drones in a column beside the enemy
    TALL,      // the column above the enemy; only a switch chooses it
    SPLIT,     // tablets and foldables: the own ship stands upright at the left
    PAN,       // the same screens: one ship at a time, as large as it can be
    PHONE_PAN, // that for phones
};

/// Both ships side by side in a scene that may be wider than the canvas.
constexpr bool pans(LayoutKind kind) { return kind == LayoutKind::PAN || kind == LayoutKind::PHONE_PAN; }
/// For the log.
std::string_view name_of(LayoutKind kind);

/// How much of the canvas a layout uses.
double layout_height(Vec2 canvas);

/// Of tall canvases: "split", "pan" or "edges".
std::string_view fold_layout();
/// No switch says otherwise.
bool fold_layout_is_option();
/// Of all others: "column" or "pan".
std::string_view phone_layout();

LayoutKind layout_kind(Vec2 canvas);
