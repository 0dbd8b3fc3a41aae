// The store of the beacon where the ship is: a tab to buy and one to sell. It holds nothing of the store; what the player
// does goes to the run by the `InputProfile`.
//
//     auto& store = root.add<StoreView>(run, input);
//     store.embed_sell_view(equipment, [&] { return equipment->layout().beside(); });
//
// With a mouse, what lies below the pointer is selected and explained, and a click buys it. Fingers select with the first
// tap and buy with the second.
#pragma once

#include "engine/widget.h"
#include "kit/menu_draw.h"
#include "run_screens/info/info_content.h"
#include "run_screens/store/store_goods.h"
#include "run_screens/store/store_layout.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class ConfirmWindow;
class InputProfile;

class StoreView : public Widget {
  public:
    StoreView(std::shared_ptr<RunState> run, std::shared_ptr<InputProfile> input);

    /// Shows the sell tab's content, over the whole frame and with its own buttons. `beside`: what it draws outside the
    /// window. Replaces an earlier one.
    void embed_sell_view(std::shared_ptr<Widget> view, std::function<Rect()> beside = nullptr);
    /// None before that.
    Widget* sell_view() const { return sell_view_; }

    void update(double seconds) override;
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;

    // What the player can reach now; the first spot around a point counts.
    std::vector<StoreLayout::Spot> spots() const;
    int code_at(Vec2 at) const;
    /// What is on sale in a box; none for all other codes, and while the window is closed.
    const StoreOffer* offer(int code) const;
    void click(int code);

    // What is explained.
    /// The code of it; `StoreLayout::NOTHING` for none.
    int info_code() const;
    std::optional<InfoContent> info_content(int code) const;
    /// The word with which the store refuses the offer at this point; empty where it refuses none.
    std::string blocked_reason(Vec2 at) const;

    /// As the sell tab's content draws it once more, when the pointer is over it.
    static MenuButton close_button();
    /// What it draws on, for screens that scale it.
    Rect touch_group() const;
    const RunState& run() const { return *run_; }

  private:
    /// None while the window is closed.
    std::shared_ptr<RunStore> store() const;
    std::optional<InfoContent> offer_content(const StoreOffer& offer) const;
    /// Of what lies below a mouse.
    int hovered() const;
    void hover(int code);
    void update_question();
    void explain_refusal();

    void draw_tabs(Canvas& canvas) const;
    void draw_info(Canvas& canvas) const;

    std::shared_ptr<RunState> run_;
    std::shared_ptr<InputProfile> input_;
    StoreGoods goods_;
    Widget* sell_view_ = nullptr;
    std::function<Rect()> beside_;
    ConfirmWindow* question_;
    std::optional<Vec2> staged_pointer_; // for pictures
    // Codes of the last motion and the last press.
    int hovered_ = StoreLayout::NOTHING;
    int pressed_ = StoreLayout::NOTHING;
};
