// The parts of a picture that can be drawn at any width: some keep their width, others are stretched. See
// `MenuDraw::slices`.
#pragma once

#include "kit/menu_draw.h"

/// Columns that keep their width: `width` of them, beginning with column `from`.
constexpr Slice fixed_columns(double from, double width) { return {from, width, width}; }
/// A single column, drawn `to_width` pixels wide.
constexpr Slice stretched_column(double column, double to_width) { return {column, 1, to_width}; }
