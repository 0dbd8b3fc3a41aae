// What the player chose in the title: which of its two screens is shown, and in the hangar the ship of the next run,
// with its name, its crew's names and looks, and how hard the run will be.
//
//     TitleState title;
//     title.apply({TitleIntent::MENU_NEW_GAME}); // the hangar opens
//     title.apply({TitleIntent::NEXT_SHIP});
//     title.apply({TitleIntent::START});         // `pending` is START: the scene begins the run
//
// Views only send intents; those that are refused change nothing.
#pragma once

#include "core/ordered_map.h"
#include "run/run_setup.h"
#include "run_screens/title_intent.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class ShipState;

/// What stays as the player left it until the program ends.
struct HangarChoice {
    int ship_id = 0;
    int ship_type = 0;
    int difficulty = 1;
    bool qe = true; // with the extended content
    bool show_rooms = true;
    OrderedMap<std::string, RunSetup> put_away; // ships with their names and looks, by blueprint
};

class TitleState : public HangarChoice {
  public:
    enum class Screen { MENU, HANGAR };
    /// What the scene has to do in its next frame.
    enum class Command {
        NONE,
        CONTINUE,
        ASK_NEW_GAME, // the saved run would be lost
        OPTIONS,
        QUIT,
        STATS,
        CREDITS,
        TUTORIAL,
        START
    };
    static constexpr int SHIP_NAME_MAX = 16; // characters
    static constexpr int CREW_NAME_MAX = 15;
    static constexpr int TYPES = 3; // layouts A, B and C

    explicit TitleState(HangarChoice before = {});

    /// Whether the intent was accepted.
    bool apply(const TitleIntent& intent);
    void open_hangar();
    /// A layout that is locked becomes layout A.
    void switch_ship(int ship, int type);
    /// As a voyage began.
    void choose_as(const RunSetup& voyage);

    bool unlocked(int ship, int type) const;
    /// The next ship that is unlocked in the chosen layout; the same when there is no other.
    int next_ship(int step) const;
    bool needs_qe() const;
    /// The chosen ship needs the extended content, which is off.
    bool gated() const { return needs_qe() && !qe; }
    bool can_start() const { return screen == Screen::HANGAR && preview && !gated(); }
    RunSetup run_setup() const;

    // Answers of the player's files. Without a profile all ships are unlocked.
    std::function<bool()> has_save = [] { return false; };
    std::function<bool()> loses_save = [] { return false; }; // by a new campaign
    std::function<bool(int ship, int type)> profile_unlocked = [](int, int) { return true; };

    Screen screen = Screen::MENU;
    std::string ship_name;
    std::vector<CrewIdentityRecord> crew; // in the order of the preview's
    std::shared_ptr<ShipState> preview;   // none on the menu
    Command pending = Command::NONE;      // a newer one takes the place of an older one
    bool confirm_new_game = false;        // the question is open

  private:
    bool apply_on_menu(const TitleIntent& intent);
    bool apply_in_hangar(const TitleIntent& intent);
    bool ask(Command command);
    bool asks_first();
    bool new_game();
    bool start();
    bool answer_new_game(bool yes);
    bool leave_hangar();
    bool step_ship(int step);
    bool set_type(int type);
    bool random_ship();
    bool rename_ship(const std::string& text);
    bool rename_crew(int member, const std::string& text);
    bool change_look(int member, int step);
    /// Names and looks wait with their ship until it starts.
    void put_ship_away();
    /// After a change of names or looks.
    void dress_crew();

    bool unlock_all_;
    bool gives_up_save_ = false; // the player has agreed
};
