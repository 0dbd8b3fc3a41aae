// The box that explains an item: a framed text with its stats, perhaps a price, and a tip in a box below.
//
//     if (const auto info = ItemInfoBox::of_item("weapon", "LASER_BURST_3", true, run.engine->qe, {.where = "store"}))
//         ItemInfoBox::draw(canvas, column, *info);
//
// Content always passes the filter `infobox_content`; none comes back when a mod wants no box. `at` is the corner of the
// column in which a box stands: the frame itself lies `WindowPlaces::INFO_BOX_OFS` further in.
#pragma once

#include "core/color.h"
#include "core/rect.h"
#include "run_screens/info/info_content.h"
#include "run_screens/window_places.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Canvas;
class Node;

namespace ItemInfoBox {
inline constexpr double WIDTH = WindowPlaces::INFO_BOX_W;
inline constexpr Color WARNING = Color::bytes(255, 120, 120);

// Content.
/// Of a "weapon", "drone", "augment" or "item" (a supply). `has_system`: the ship has the one that the item needs.
std::optional<InfoContent> of_item(std::string_view kind, std::string_view name, bool has_system, bool qe,
                                   InfoContext context = {});
/// Any content that is ready but for the filter and the `body`.
std::optional<InfoContent> finished(InfoContent content, const InfoContext& context = {});
/// A description with lines of stats below it.
std::string composed(const std::string& description, const std::vector<std::string>& stats);
std::vector<std::string> weapon_stats(std::string_view weapon, bool qe);
std::vector<std::string> drone_stats(std::string_view drone);

// The box. It is as high as its kind's, or as `InfoContent::height` says, and grows with its text.
Rect frame(Vec2 at, const InfoContent& content, double width = WIDTH);
/// Answers the y just below the text.
double draw(Canvas& canvas, Vec2 at, const InfoContent& content, double width = WIDTH);
/// The tip's box alone, for panels of another form; nothing without a tip.
void draw_tip(Canvas& canvas, Vec2 corner, const InfoContent& content);
/// "{scrap}" in the text becomes an icon. It gets smaller where `room` px are too few.
void draw_price(Canvas& canvas, std::string_view price, Vec2 at, double room);
/// Where the column has to begin so that the whole box can be seen. `on`: the node that draws it.
Vec2 fitted(const Node& on, Vec2 at, const InfoContent& content, double width = WIDTH);
}
