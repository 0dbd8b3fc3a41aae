// The status column of one side: reads its ship, draws it in the look of the game's HUD, changes nothing. The right
// column is the left one mirrored.
#pragma once

#include "autobattle/autobattle_layout.h"
#include "engine/widget.h"

#include <memory>
#include <string>
#include <vector>

class CrewMember;
class HudPen;
class ShipState;

class AutobattleHud : public Widget {
  public:
    static constexpr double WIDTH = 400;

    explicit AutobattleHud(bool mirrored);

    void show(std::shared_ptr<ShipState> ship, std::string subtitle);
    /// What the ships must leave free, unscaled.
    double column_width() const;
    double top_height() const;

    void update(double seconds) override { time_ += seconds; }
    void draw(Canvas& canvas) override;

    AutobattleUi mode = AutobattleUi::FULL;

  private:
    struct CrewLine {
        std::shared_ptr<CrewMember> member;
        bool away = false; // aboard the opponent
    };

    std::vector<CrewLine> crew_lines() const;
    void draw_name(HudPen& pen) const;
    // These answer where the next block begins.
    double draw_systems(HudPen& pen, double y) const;
    double draw_weapons(HudPen& pen, double y) const;
    void draw_crew(HudPen& pen, double y) const;

    std::shared_ptr<ShipState> ship_;
    std::string subtitle_;
    bool mirrored_;
    double time_ = 0; // seconds
};
