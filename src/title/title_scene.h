// The first scene that is shown, and the one that every game returns to. It decides at once where to go on; when that
// is nowhere else, it stays and shows its menu, and from there the hangar.
//
// Views only say what the player wants (`TitleState::apply`); `obey` carries it out. So a new window of the title
// is made in `add_windows` and opened in `obey`; `fit_to_window` makes it as large as fingers need it.
#pragma once

#include "engine/widget.h"
#include "title/title_state.h"

#include <memory>

class CreditScreen;
class DeveloperBar;
class HangarView;
class InputProfile;
class ModOptionsWindow;
class OptionsWindow;
class ProfileView;
class StatsView;
class TitleMenu;
class TitleQuestion;
class Toast;

class TitleScene : public Widget {
  public:
    void entered() override;
    void left() override;
    void update(double seconds) override;
    void unhandled_key(InputEvent& event) override;

  private:
    bool go_elsewhere();
    void add_views();
    std::shared_ptr<InputProfile> prepare_input();
    void add_wallpaper_button();
    void add_windows();
    void add_tools();
    void apply_switches();
    void obey(TitleState::Command command);
    void play();
    void show_screen();
    void fit_to_window();

    std::shared_ptr<TitleState> title_; // none when the scene went on elsewhere
    Widget* frame_ = nullptr;           // the 1280x720 pixels that all views share
    TitleMenu* menu_ = nullptr;
    ProfileView* profiles_ = nullptr;
    HangarView* hangar_ = nullptr;
    StatsView* records_ = nullptr;
    TitleQuestion* new_game_ = nullptr; // before a new campaign takes the place of a saved one
    TitleQuestion* moved_ = nullptr;    // tells that the player's files have
    CreditScreen* credits_ = nullptr;
    OptionsWindow* options_ = nullptr;
    Toast* toast_ = nullptr;
    DeveloperBar* tools_ = nullptr;
    ModOptionsWindow* mod_options_ = nullptr;
};
