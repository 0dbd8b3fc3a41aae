// Room for something between rectangles that it must not touch: all searches for a place on the canvas stand on this.
#pragma once

#include "core/rect.h"

#include <initializer_list>
#include <optional>
#include <vector>

/// From one x to another, both included. It may have no length: then something fits exactly.
struct Span {
    double from = 0;
    double to = 0;

    double length() const { return to - from; }
    double nearest(double x) const { return x < from ? from : x > to ? to : x; }
};

inline constexpr double FIT_STEP = 4; // px between the heights that searches try

/// How far right, between `range`'s ends, `pieces` may be moved together so that none overlaps an obstacle, once they
/// are moved down by `y`. From left to right.
std::vector<Span> free_places(const std::vector<Rect>& pieces, double y, const std::vector<Rect>& obstacles,
                              Span range);
/// The first of the places that lie nearest to `x`; none when there are none.
std::optional<double> nearest(const std::vector<Span>& places, double x);
/// Where in `room` the top left of `pieces`, which lie at (0, 0), may be so that none overlaps an obstacle: the place
/// nearest to `wanted`.
std::optional<Vec2> nearest_place(const std::vector<Rect>& pieces, const Rect& room, const std::vector<Rect>& obstacles,
                                  Vec2 wanted);

std::vector<Rect> scaled(std::vector<Rect> pieces, double by);
std::vector<Rect> joined(std::initializer_list<std::vector<Rect>> lists);

/// Where something from one x to another ends: `gap` above all pieces that it would meet, or at `bottom`.
double end_above(const std::vector<Rect>& pieces, double from, double to, double bottom, double gap);
/// Where it begins below them.
double begin_below(const std::vector<Rect>& pieces, double from, double to, double gap);
