// The first scene that is shown, and the one that every game returns to. It decides at once where to go on; when that
// is nowhere else, it stays and shows its menu, and from there the hangar.
#pragma once

#include "engine/widget.h"
#include "title/title_state.h"

#include <memory>

class HangarView;
class ProfileView;
class StatsView;
class TitleMenu;

class TitleScene : public Widget {
  public:
    void entered() override;
    void update(double seconds) override;

  private:
    bool go_elsewhere();
    void add_views();
    void obey(TitleState::Command command);
    void show_screen();

    std::shared_ptr<TitleState> title_; // none when the scene went on elsewhere
    TitleMenu* menu_ = nullptr;
    ProfileView* profiles_ = nullptr;
    HangarView* hangar_ = nullptr;
    StatsView* records_ = nullptr;
};
