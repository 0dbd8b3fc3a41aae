// Two ships that fight for you to watch, round after round, without end.
//
// The rounds are `AutobattleRound`, who fights is `AutobattleMatchup`, where everything lies is `AutobattleLayout`;
// this is the scene that shows them.
#pragma once

#include "autobattle/autobattle_layout.h"
#include "autobattle/autobattle_matchup.h"
#include "core/random.h"
#include "engine/widget.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

class AutobattleHud;
class AutobattleRound;
class Space;
class SpaceBackdrop;

class Autobattle : public Widget {
  public:
    Autobattle();
    ~Autobattle() override;

    /// What a word asks for: "full", "hull only", "off", ...; none for any other.
    static std::optional<AutobattleUi> parse_ui_mode(std::string_view word);
    void set_ui_mode(AutobattleUi mode);

    void start_round();

    void entered() override;
    void left() override;
    void step(double seconds) override;
    void update(double seconds) override;
    void input(InputEvent& event) override;
    void unhandled_key(InputEvent& event) override;

    const AutobattleRound* round() const { return round_.get(); }
    int round_no() const { return round_no_; }
    double zoom() const { return zoom_; }

  private:
    class Overlay;

    void read_switches();
    std::string picture_note() const;
    void clear_round();
    void announce_round() const;
    void lay_out();
    void lay_out_backdrop(Vec2 canvas);
    SafeMargins safe_margins(Vec2 canvas) const;
    void ask_page(double seconds);
    void back_to_menu();

    std::shared_ptr<AutobattleRound> round_; // its views hold it too
    SpaceBackdrop* backdrop_ = nullptr;
    Space* left_view_ = nullptr;
    Space* right_view_ = nullptr;
    AutobattleHud* left_hud_ = nullptr;
    AutobattleHud* right_hud_ = nullptr;
    Widget* overlay_ = nullptr;

    double round_time_ = 210; // seconds
    double player_chance_ = AutobattleMatchup::PLAYER_CHANCE;
    AutobattleUi ui_mode_ = AutobattleUi::FULL;
    Rng rng_;
    int round_no_ = 0;
    double zoom_ = 1;
    double idle_ = 0; // real seconds since the pointer moved
    double page_poll_ = 0;
    std::string page_margins_;
    Difficulty found_difficulty_ = Difficulty::NORMAL; // put back at the end
};
