// The ship's own screen in a run, with a tab each for upgrades, crew and equipment. Whether it is open, and on which tab,
// is the run's to say (`ShipManagement`); this class shows that, and gives the run's ship management its time.
#pragma once

#include "engine/widget.h"

#include <memory>

class CrewManifestView;
class EquipmentView;
class InputProfile;
class RunState;
class UpgradesView;

class ShipScreen : public Widget {
  public:
    ShipScreen(std::shared_ptr<RunState> run, const std::shared_ptr<InputProfile>& input);

    void update(double seconds) override;
    /// A key went down, perhaps again. False only while the screen is closed.
    bool key(const InputEvent& event);

    // Its tabs.
    UpgradesView& upgrades() const { return *upgrades_; }
    CrewManifestView& crew() const { return *crew_; }
    EquipmentView& equipment() const { return *equipment_; }

    /// What it draws on, for screens that scale it.
    Rect touch_group() const;

  private:
    bool is_open() const;
    void press_own_key(Key key);

    std::shared_ptr<RunState> run_;
    UpgradesView* upgrades_;
    CrewManifestView* crew_;
    EquipmentView* equipment_;
};
