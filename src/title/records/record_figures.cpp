#include "title/records/record_figures.h"

#include "engine/canvas.h"
#include "kit/fitted_text.h"
#include "kit/hud_draw.h"
#include "kit/menu_draw.h"
#include "profile/player_profile.h"
#include "run/score_keeper.h"

#include <algorithm>
#include <string>

namespace {
constexpr int HEADING_FONT = 24, FONT = 13;
constexpr double HEADING_X = 695, LABEL_X = 700, VALUE_X = 1165;
// The column with the names of the crew members who hold a record:
constexpr double HOLDER_X = 1040, HOLDER_WIDTH = 136;    // its middle and width
constexpr double HEADINGS_END = 1228, LABELS_END = 1106; // x where headings and labels must end
constexpr double STEP = 20, CREW_STEP = 21;              // pixels from line to line

/// The text ids of what is counted, in the order of `ScoreKeeper::Stat`.
constexpr const char* STATS[] = {"defeated_stat", "beacons_stat", "scrap_stat", "crew_stat"};

void heading(Canvas& canvas, const char* id, double y) {
    HudDraw::text_in(canvas, {.right = HEADINGS_END}, HEADING_FONT, HudDraw::txt(id), {HEADING_X, y});
}

void line(Canvas& canvas, std::string_view id, std::string_view value, double y, double label_end = LABELS_END) {
    HudDraw::text_in(canvas, {.right = label_end}, FONT, HudDraw::txt(id), {LABEL_X, y});
    HudDraw::text(canvas, FONT, value, {VALUE_X, y}, WHITE, Align::CENTER);
}

void draw_best(Canvas& canvas, const PlayerProfile& profile, const ScoreKeeper* run) {
    heading(canvas, "records_heading", 100);
    for (size_t i = 0; i < std::size(STATS); ++i) {
        const int best = std::max(profile.stat_max[i], run ? run->current[i] : 0);
        line(canvas, std::string("most_") + STATS[i], std::to_string(best), 150 + STEP * double(i));
    }
}

void draw_crew(Canvas& canvas, const PlayerProfile& profile) {
    heading(canvas, "crew_heading", 240);
    double y = 285;
    for (size_t i = 0; i < profile.crew_records.size(); ++i, y += CREW_STEP) {
        const CrewRecord& record = profile.crew_records[i];
        const bool has_holder = record.value > 0;
        line(canvas, profile.CREW_RECORDS[i], has_holder ? std::to_string(record.value) : "-", y,
             HOLDER_X - HOLDER_WIDTH / 2);
        if (has_holder)
            HudDraw::text(canvas, FONT, fitted_text(FONT, record.name, HOLDER_WIDTH), {HOLDER_X, y},
                          MenuDraw::COL_SELECT, Align::CENTER);
    }
}
}

void draw_figures(Canvas& canvas, const PlayerProfile& profile, const ScoreKeeper* run) {
    constexpr double HEADING_Y = 395, TOP = 445;
    draw_best(canvas, profile, run);
    draw_crew(canvas, profile);
    heading(canvas, run ? "stats_heading" : "total_heading", HEADING_Y);
    for (size_t i = 0; i < std::size(STATS); ++i)
        line(canvas, std::string(run ? "" : "total_") + STATS[i],
             std::to_string(run ? run->current[i] : profile.stat_total[i]), TOP + STEP * double(i));
    if (run) return line(canvas, "final_score", std::to_string(run->score()), TOP + 5 * STEP);
    line(canvas, "total_games", std::to_string(profile.games_played), TOP + 4 * STEP);
    line(canvas, "total_victories", std::to_string(profile.victories), TOP + 5 * STEP);
}
