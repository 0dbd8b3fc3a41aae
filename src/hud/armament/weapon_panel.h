// The player's weapons in the HUD. A click on a box powers its weapon or arms it, the right button takes the power
// back, and a weapon dragged over another trades places with it. Why a weapon gets no power is said above the panel.
//
//     hud.add<WeaponPanel>(weapon_control, WeaponPanel::Place{bar.plan().weapons_loc});
//
// Make a new one when the ship gets other slots.
#pragma once

#include "hud/armament/armament_panel.h"
#include "hud/warning_message.h"
#include "ship/answers.h"

class AutofireButton;
class SystemPowerColumn;
class WeaponBox;
class WeaponControl;

class WeaponPanel : public ArmamentPanel {
  public:
    using ArmamentPanel::Place;

    WeaponPanel(const std::shared_ptr<WeaponControl>& weapons, Place place);

    /// Hidden while the ship has 2 slots or fewer.
    AutofireButton& autofire() const { return *autofire_; }
    /// Of the weapon system, left of the boxes; an upright panel has none.
    const SystemPowerColumn* power_column() const { return power_column_; }

    bool below_drones = false; // their label takes a part of the place above

    void entered() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  protected:
    bool has_power(int slot) const override;
    void press(int slot) override;
    void depower(int slot) override;
    void swap(int slot, int other) override;
    bool warns() const override { return no_missiles_.running() || no_room_.running(); }

  private:
    void add_autofire(int slots);
    void hear(WeaponAnswer answer, std::string_view sound);
    void show_weapons();
    void show_armed(WeaponBox& box, bool next_shot_auto);

    Handle<WeaponControl> weapons_;
    std::vector<WeaponBox*> boxes_;
    AutofireButton* autofire_ = nullptr;
    const SystemPowerColumn* power_column_ = nullptr;
    WarningMessage no_missiles_{.text_id = "warning_no_missiles", .position = {203, -25}, .center = true};
    WarningMessage no_room_{.position = {220, -45}, .center = true};
};
