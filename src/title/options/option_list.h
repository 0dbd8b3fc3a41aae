// What the two windows with options share: lines that step through their values, lines with a slider, and buttons; by
// mouse, by finger and by keys. A window says which lines there are, and what becomes of a press.
//
// It lies over the whole frame and takes the pointer while it is shown.
#pragma once

#include "core/color.h"
#include "engine/input_event.h"
#include "engine/signal.h"
#include "engine/widget.h"
#include "kit/menu_draw.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct OptionRow {
    std::string name; // without one it cannot be clicked
    std::vector<std::string> lines;
    int font = 0;
    Rect rect;
    Color color = WHITE;  // while the pointer is elsewhere
    std::string tag = {}; // a word of warning behind the text
    bool chosen = false;  // the window tells more about it

    // Only of a number.
    Rect slider = {};
    double share = 0;   // of the way from its smallest to its largest value
    double step = 0.05; // of the same way, for a key
    std::string value = {};

    bool has_slider() const { return slider.size.x > 0; }

    static constexpr int FONT = 13;
    static constexpr double HEIGHT = 22, STEP = 34; // pixels, of a line and to the next one
    /// One line of text, as wide as its words.
    static OptionRow line(Vec2 at, std::string name, std::string text);
};

class OptionList : public Widget {
  public:
    OptionList();

    Signal<> closed;
    void open();
    void close();

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    void pointer_left() override { hover(""); }
    void unhandled_key(InputEvent& event) override;

    /// Acts on the button, line or slider at this point and answers its name. `back`: with the other mouse button.
    std::string click(Vec2 at, bool back = false);
    std::string item_at(Vec2 at) const;
    const MenuButtons& buttons() const { return buttons_; }
    virtual std::vector<OptionRow> rows() const = 0;
    std::optional<OptionRow> row(std::string_view name) const;

  protected:
    /// Makes the buttons, before the window is shown.
    virtual void prepare() = 0;
    /// On a button, or on a line without a slider.
    virtual void press(const std::string& item, bool back) = 0;
    /// `share`: as in `OptionRow`. `save` follows when the slider is let go.
    virtual void slide(const std::string& name, double share) = 0;
    virtual void save() = 0;
    virtual bool closes(const InputEvent& key) const { return key.is_press(Key::ESCAPE); }
    /// All that lies below lines and buttons.
    virtual void draw_window(Canvas& canvas) const = 0;

    MenuButtons buttons_;
    std::string hover_;

  private:
    void use_key(Key key, bool held);
    void choose_next(int step);
    void hover(const std::string& item);
    void drag_to(double x);
    void let_go();
    void draw_row(Canvas& canvas, const OptionRow& row) const;

    std::string dragged_; // the line whose slider follows the pointer
};
