// How a click, a tap or a key becomes an intent. With a mouse, hovering previews and one click acts. Fingers cannot
// hover: the first tap selects, a second one on the same thing or a button of the screen acts.
//
//     const auto input = std::make_shared<InputProfile>();
//     input->run = run;
//     input->beacon_click(7); // selects it and jumps
//
// Operations answer whether anybody accepted what they sent; without a receiver nobody does.
#pragma once

#include "core/key.h"
#include "core/vec2.h"
#include "kit/input_mode.h"
#include "run/run_intent.h"
#include "run_screens/answer_delay.h"
#include "run_screens/title_intent.h"

#include <functional>
#include <memory>
#include <string>

class RunState;

class InputProfile {
  public:
    static constexpr double SWIPE_MIN = 10; // pixels; a swipe is longer

    /// What mouse and fingers ask alike.
    bool send(const RunIntent& intent);
    bool send(RunIntent::Type type, int arg = -1) { return send({.type = type, .arg = arg}); }

    // The map.
    bool beacon_hover(int id);
    bool beacon_click(int id);
    bool jump_button() { return send(RunIntent::CONFIRM_JUMP); }
    bool close_map() { return send(RunIntent::CLOSE_MAP); }
    /// Of the command bar: opens the map.
    bool varn_button() { return send(RunIntent::OPEN_MAP); }
    bool next_sector() { return send(RunIntent::NEXT_SECTOR); }
    bool wait_button() { return send(RunIntent::WAIT); }
    bool distress_button() { return send(RunIntent::TOGGLE_DISTRESS); }

    // The sectors.
    bool sector_hover(int id);
    bool sector_click(int id);
    /// The next sectors by their place, from 0.
    bool sector_key(int place);
    bool sector_jump_button() { return send(RunIntent::CONFIRM_SECTOR); }
    bool close_sector_map() { return send(RunIntent::CLOSE_SECTOR_MAP); }

    // The store.
    void store_hover(int code);
    bool store_click(int code);
    bool store_open() { return send(RunIntent::OPEN_STORE); }
    bool store_close() { return send(RunIntent::CLOSE_STORE); }
    bool store_confirm(bool yes) { return send(RunIntent::STORE_CONFIRM, yes); }
    bool store_page(int page) { return send(RunIntent::STORE_PAGE, page); }
    bool store_tab(int tab) { return send(RunIntent::STORE_TAB, tab); }

    // The upgrades of the ship; `id` is that of a system, or "reactor".
    /// `selected`: the one that the last tap chose.
    bool upgrade_click(const std::string& id, std::string& selected);
    bool upgrade_right_click(const std::string& id);

    // Events.
    AnswerDelay dialog_delay; // of the one that is shown
    bool choice_hover(int choice);
    bool choice_click(int choice);
    /// Unless the player wants answers by mouse only.
    bool choice_key(int choice);

    // The title. Mice act on the press, fingers on the release.
    bool title_press(const TitleIntent& intent) { return !by_touch() && send(intent); }
    bool title_release(const TitleIntent& intent) { return by_touch() && send(intent); }
    bool hangar_swipe(Vec2 moved);
    bool hangar_key(Key key);

    std::shared_ptr<RunState> run; // gets what is asked of a run
    /// What the title offers. Both or none.
    std::function<bool(const TitleIntent&)> title;
    std::function<int()> title_ship_type;

  private:
    bool send(const TitleIntent& intent) { return title && title(intent); }
    bool step_ship_type(int step);
    /// The same thing again.
    template <class T> static bool second_tap(const T& selected, const T& tapped) {
        return !by_touch() || selected == tapped;
    }
};
