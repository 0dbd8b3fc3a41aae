// The window around the enemy's ship. Two widgets make it: the frame lies behind the ship, and before it stands what is
// known of the enemy: hull, shields, class, systems, and whether he is about to flee. Takes no clicks.
#pragma once

#include "core/handle.h"
#include "engine/widget.h"
#include "hud/status/run_answers.h"
#include "ship/system_name.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class ShipState;

class EnemyWindow : public Widget {
  public:
    enum class Half { BACK, FRONT };

    struct InfoLine {
        std::string text;
        Color color;
    };
    struct EscapeWarning {
        std::string_view text_id; // empty: there is none
        bool pulsing = false;
        SystemName system = {}; // that holds the enemy up
    };

    EnemyWindow(const std::shared_ptr<ShipState>& enemy, Half half);
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

    // Where things lie, in the window's own pixels: those of the frame.
    Rect frame_rect() const;
    Vec2 status_origin() const;
    Vec2 info_origin() const; // right end of the lines
    double status_end() const;
    /// The systems' keys and the top left of their boxes.
    std::vector<std::pair<SystemName, Vec2>> system_boxes() const;

    /// Class and mood of the enemy, or how hackers cripple him.
    std::vector<InfoLine> info_lines() const;
    EscapeWarning escape_warning() const;

    // Set by the game screen.
    std::optional<RunAnswers::Encounter> met; // in a run
    bool show_power = false;                  // our sensors see how he uses it
    bool boss = false;                        // the larger window of the flagship

  private:
    void explain_systems();
    void draw_labels(Canvas& canvas) const;
    void draw_hull(Canvas& canvas) const;
    void draw_shields(Canvas& canvas) const;
    void draw_energy_shield(Canvas& canvas) const;
    void draw_info(Canvas& canvas) const;
    void draw_systems(Canvas& canvas) const;
    void draw_escape_warning(Canvas& canvas) const;
    Color tint() const;

    Handle<ShipState> enemy_;
    Half half_;
    std::string class_;      // of his ship
    double time_ = 0;        // seconds
    double escape_time_ = 0; // seconds since the warning began
};
