// The floating window in which the player sets how large the controls of a touch screen are. What a slider says counts
// at once, for the HUD behind it; SAVE keeps it for this form of screen.
//
// It is drawn at twice its size: its own pixels are two of the canvas.
#pragma once

#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"
#include "profile/game_options.h"

#include <array>
#include <functional>
#include <optional>
#include <string>

class CalibrationQuestions;

class CalibrationPanel : public Widget {
  public:
    struct Screen {
        /// How large a group is shown now, where nobody has set it.
        std::function<double(const std::string& group)> scale_in_use;
        /// The left edge of a column that the panel should not cover; none without one.
        std::function<std::optional<double>()> column_left;
    };

    CalibrationPanel(Screen screen, CalibrationQuestions& questions);

    /// The player has left: whether the new sizes are kept.
    Signal<bool> finished;

    /// Whether a pointer event belongs to the panel and not to the battle behind it.
    bool captures(const InputEvent& event);

    double value(const std::string& group) const;
    void set_group(const std::string& group, double scale);
    void save();
    void reset();
    void back();

    void entered() override;
    void left() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;

    /// The item at a point of the panel: "top-", "top+", "top" for its slider, "save", "reset", "back", "toggle".
    std::string item_at(Vec2 at) const;
    Rect slider(const std::string& group) const;
    const MenuButtons& buttons() const { return buttons_; }

  private:
    void read_switches();
    void load_form_factor();
    void use(GameOptions::HudScales scales);
    bool changed() const;

    void lay_out();
    void add_rows(Vec2 corner, double label_width);
    Rect band() const;
    void keep_on_canvas();
    void go_home();

    void press(Vec2 at);
    void drag(Vec2 at);
    void release(Vec2 at);
    void slide(const std::string& group, double x);

    void draw_rows(Canvas& canvas) const;

    Screen screen_;
    CalibrationQuestions& questions_;
    std::string form_; // of the screen
    MenuButtons buttons_;
    Rect panel_;
    Rect strip_; // with the title: it moves the panel
    double note_y_ = 0;
    bool collapsed_ = false;
    bool placed_ = false;
    bool sample_due_ = false; // a window of the new size is shown once the finger is up

    std::string hover_;
    std::string pressed_;
    std::optional<Vec2> grip_; // where the finger holds the panel that it moves
    bool press_inside_ = false;
};
