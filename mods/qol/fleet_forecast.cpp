#include "fleet_forecast.h"

#include "core/numbers.h"
#include "engine/canvas.h"
#include "kit/hud_draw.h"
#include "mod/settings.h"
#include "run/last_stand/last_stand.h"
#include "run/map/beacon.h"
#include "run/map/pursuit.h"
#include "run/map/rebel_fleet.h"
#include "run/map/star_map.h"
#include "run/run_state.h"
#include "run_screens/map/beacon_signs.h"
#include "run_screens/map/distress_panel.h"
#include "run_screens/map/star_map_places.h"
#include "settings_list.h"

#include <algorithm>
#include <optional>
#include <string>

namespace {
constexpr int LAST_JUMP = 8;

// Pixels, unless said otherwise.
constexpr double ARC_STEP = 0.5; // degrees
constexpr double REFERENCE_RADIUS = 767;
/// Rows of numbers, from the top: directions from the fleet's centre, at the reference radius.
constexpr Vec2 ROWS[] = {{651, -374}, {696, -277}, {727, -166}, {744, -61},
                         {744, 60},   {727, 164},  {696, 277},  {651, 369}};
constexpr int ROW_ORDER[] = {3, 4, 2, 5, 1, 6, 0, 7}; // the middle ones first
constexpr double NUDGE = 12;                          // along the edge
constexpr int NUDGES = 8;                             // to each side
constexpr int FONT = 52;
constexpr double PLATE_HEIGHT = 20, PLATE_MARGIN = 10;
constexpr double BUTTON_GAP = 4, NOTE_GAP = 16;
constexpr double HERE = 34, ELSEWHERE = 20; // around beacons
constexpr Color EDGE = Color::bytes(225, 225, 225), RIM = Color::bytes(200, 200, 200);
constexpr Color PLATE = Color::bytes(20, 20, 24), DIGITS = Color::bytes(245, 245, 245);
constexpr const char* NO_FUEL = "map/map_fuel_text_nofuel.png";

using StarMapPlaces::WINDOW;

/// The fleet with its centre at this x has all beacons, or fills the whole window.
bool has_everything(const RunState& run, double x) {
    const Vec2 center(x, run.fleet->center.y);
    const auto inside = [&](Vec2 p) { return distance(p, center) < run.fleet->radius(); };
    const std::vector<Beacon>& beacons = run.map->beacons;
    if (std::all_of(beacons.begin(), beacons.end(), [&](const Beacon& b) { return inside(b.pos); })) return true;
    const Rect window = WINDOW.moved(-StarMapPlaces::origin());
    const Vec2 corners[] = {window.pos, window.end(), {window.end().x, window.pos.y}, {window.pos.x, window.end().y}};
    return std::all_of(std::begin(corners), std::end(corners), inside);
}

void draw_arc(Canvas& canvas, Vec2 center, double radius, const Color& color) {
    const Rect inside = WINDOW.grown(-1);
    std::vector<Vec2> run; // of neighbours that can be seen
    const auto end_run = [&] {
        if (run.size() > 1) canvas.polyline(run, color, 2);
        run.clear();
    };
    for (double angle = -90; angle <= 90; angle += ARC_STEP) {
        const Vec2 point = center + from_angle(radians(angle)) * radius;
        if (inside.contains(point))
            run.push_back(point);
        else
            end_run();
    }
    end_run();
}

/// Puts each number beside its edge where nothing else lies, in the row of the last one if it can.
class NumberPlates {
  public:
    NumberPlates(Canvas& canvas, const RunState& run, Vec2 origin, double radius)
        : canvas_(canvas)
        , radius_(radius) {
        block_map(run, origin);
    }

    /// Nothing is drawn where no place is free.
    void draw(int jump, Vec2 center, double plate, double rim, double digits) {
        const std::string text = std::to_string(jump);
        const std::optional<Rect> place = find_place(text, center);
        if (!place) return;
        taken_.push_back(*place);
        canvas_.fill(*place, PLATE.with_alpha(plate));
        canvas_.outline(*place, RIM.with_alpha(rim), 1);
        HudDraw::text(canvas_, FONT, text, {place->center().x, place->pos.y - 1}, DIGITS.with_alpha(digits),
                      Align::CENTER);
    }

  private:
    void block_map(const RunState& run, Vec2 origin) {
        for (const Beacon& beacon : run.map->beacons) {
            const double half = &beacon == run.beacon() ? HERE : ELSEWHERE;
            taken_.push_back(Rect(origin + beacon.pos, {}).grown(half));
        }
        for (const Rect& label : BeaconSigns::label_rects(run)) taken_.push_back(label);
        taken_.push_back({WINDOW.pos + Vec2(-7, -7), {200, 45}});  // the tab with the title
        taken_.push_back({WINDOW.pos + Vec2(-7, 510), {500, 30}}); // and the sector's
        taken_.push_back(StarMapPlaces::NEXT_SECTOR.grown(BUTTON_GAP));
        if (!BeaconSigns::out_of_fuel(run) && !run.waiting()) return;
        const DistressPanel help = DistressPanel::of_words();
        taken_.push_back(help.wait.merged(help.distress).grown(BUTTON_GAP));
        const TexturePtr note = HudDraw::tex(NO_FUEL);
        const Vec2 size = note ? Vec2(note->size) : Vec2(300, 60);
        taken_.push_back(Rect(WINDOW.pos + Vec2(WINDOW.size.x / 2 + 16, 62) - size / 2, size).grown(NOTE_GAP));
    }

    std::optional<Rect> find_place(const std::string& text, Vec2 center) {
        if (row_ >= 0)
            if (const auto place = place_in_row(row_, text, center)) return place;
        for (const int row : ROW_ORDER)
            if (const auto place = row == row_ ? std::nullopt : place_in_row(row, text, center)) {
                row_ = row;
                return place;
            }
        return std::nullopt;
    }

    std::optional<Rect> place_in_row(int row, const std::string& text, Vec2 center) const {
        const Vec2 size(varn_data().text_width(FONT, text) + PLATE_MARGIN, PLATE_HEIGHT);
        const double reach = length(ROWS[row]) * radius_ / REFERENCE_RADIUS;
        for (int n = 0; n <= 2 * NUDGES; ++n) {
            const int nudges = n % 2 == 1 ? (n + 1) / 2 : -n / 2; // 0, 1, -1, 2, -2, ...
            const Vec2 middle = center + from_angle(angle(ROWS[row]) + nudges * NUDGE / reach) * reach;
            const Rect plate(floored(middle - size / 2 + Vec2(0.5, 0.5)), size);
            if (is_free(plate)) return plate;
        }
        return std::nullopt;
    }

    bool is_free(const Rect& plate) const {
        return plate.clipped(WINDOW.grown(-6)) == plate &&
               std::none_of(taken_.begin(), taken_.end(), [&](const Rect& other) { return other.intersects(plate); });
    }

    Canvas& canvas_;
    double radius_;
    std::vector<Rect> taken_;
    int row_ = -1; // of the last number
};
}

std::vector<FleetForecast::Edge> FleetForecast::forecast(const RunState& run) {
    if (!run.fleet || !run.map || LastStand::active(run)) return {};
    const bool nebula_sector = Pursuit::in_nebula_sector(run);
    const Beacon* here = run.beacon();
    const bool leaving_nebula = here && here->nebula;
    // Without fuel the ship will leave from where it is.
    const bool later_nebula = BeaconSigns::out_of_fuel(run) ? leaving_nebula : nebula_sector;

    RebelFleet fleet = *run.fleet;
    double x = BeaconSigns::next_fleet_center(run).x;
    fleet.advance(leaving_nebula, nebula_sector);
    std::vector<Edge> edges;
    for (int jump = 2; jump <= LAST_JUMP && !has_everything(run, x); ++jump) {
        const bool held_back = fleet.pursuit_delay < 0;
        const int move = fleet.advance(later_nebula, nebula_sector);
        if (move <= 0 && !held_back) break;
        if (move <= 0) continue;
        x += move;
        edges.push_back({jump, x});
    }
    return edges;
}

void FleetForecast::draw(Canvas& canvas, const RunState& run, Vec2 origin) {
    if (!settings().on(FLEET_EDGES)) return;
    const std::vector<Edge> edges = forecast(run);
    if (edges.empty()) return;
    const bool numbers = settings().on(FLEET_NUMBERS);
    const double radius = run.fleet->radius();
    const auto center = [&](double x) { return origin + Vec2(x, run.fleet->center.y); };
    NumberPlates plates(canvas, run, origin, radius);
    const double next = BeaconSigns::next_fleet_center(run).x;
    if (numbers && next > run.fleet->center.x) plates.draw(1, center(next), 0.85, 0.7, 0.85);
    for (size_t i = 0; i < edges.size(); ++i) {
        const double alpha = std::max(0.7 - 0.07 * double(i), 0.3);
        draw_arc(canvas, center(edges[i].x), radius, EDGE.with_alpha(alpha));
        if (numbers)
            plates.draw(edges[i].jump, center(edges[i].x), 0.6 * alpha + 0.25, alpha, std::min(alpha + 0.15, 1.0));
    }
}
