// The player's records, over the title or over the end of a run. The left half shows the best runs of all ships or of
// one, the right half numbers or achievements; a tab on each half turns to its other page.
//
//     records.open();
//     records.open_session(run->score); // after a run: its own numbers in place of the sums of all runs
#pragma once

#include "engine/widget.h"
#include "kit/menu_draw.h"
#include "run/score_keeper.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

class InputProfile;
class ShipListView;

class StatsView : public Widget {
  public:
    enum class Left { TOP_SCORES, SHIP_BEST };
    enum class Right { NUMBERS, ACHIEVEMENTS };

    /// `unlocked`: whether a layout can be chosen among the scores of one ship.
    StatsView(std::function<bool(int ship, int type)> unlocked, std::shared_ptr<const InputProfile> input);

    /// On the pages of the last time.
    void open();
    void open_at(Left left, Right right);
    void open_session(const ScoreKeeper& score);
    void close() { visible = false; }

    const MenuButtons& buttons() const { return buttons_; }

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

  private:
    void lay_out();
    void lay_out_ship_choice();
    void click(const std::string& name);
    void step_ship(int step);
    void show_ship(int ship, int type);
    void look_at_honours();
    void draw_left(Canvas& canvas) const;
    void draw_right(Canvas& canvas) const;
    void draw_tabs(Canvas& canvas) const;
    void draw_buttons(Canvas& canvas) const;

    std::function<bool(int ship, int type)> unlocked_;
    ShipListView& list_; // above the rest
    Left left_ = Left::TOP_SCORES;
    Right right_ = Right::ACHIEVEMENTS;
    bool more_ = false; // the page of `MoreStats` lies over both halves
    int ship_ = 0;      // whose best runs are shown, in which layout
    int type_ = 0;
    std::optional<ScoreKeeper> session_; // of a run that is just over
    MenuButtons buttons_;
    std::string hovered_;
    int honour_ = -1;      // below the pointer
    int ship_honour_ = -1; // the same for those of the ship
};
