// The player's drones in the HUD. A click on a box launches its drone, or gives or takes its power; the right button
// takes the power, and a drone dragged over another trades places with it. Why a drone stays in is said above the panel.
//
//     hud.add<DronePanel>(ship, DronePanel::Place{bar.plan().drones_loc});
//
// Make a new one when the ship gets other slots.
#pragma once

#include "hud/armament/armament_panel.h"
#include "hud/warning_message.h"
#include "ship/answers.h"

#include <array>

class Drone;
class DroneBox;

class DronePanel : public ArmamentPanel {
  public:
    using ArmamentPanel::Place;

    DronePanel(const std::shared_ptr<ShipState>& ship, Place place);

    /// What a click on the slot's box or its key does; nothing without a drone there.
    void toggle(int slot);
    void depower(int slot) override;

    void entered() override;
    void update(double seconds) override;
    void draw(Canvas& canvas) override;

  protected:
    bool has_power(int slot) const override;
    void press(int slot) override;
    void swap(int slot, int other) override;
    bool warns() const override {
        return no_parts_.running() || no_target_.running() || no_room_.running() || spent_.running();
    }

  private:
    std::shared_ptr<Drone> drone(int slot) const;
    void show_drones();
    /// None for refusals that other parts of the HUD explain.
    WarningMessage* warning_for(DroneAnswer answer, const Drone& drone);
    /// In place of any other.
    void warn(WarningMessage& reason);
    /// In the order in which they are drawn.
    std::array<WarningMessage*, 4> warnings() { return {&no_parts_, &no_target_, &no_room_, &spent_}; }

    /// A drone that ran on the battery goes dark with it.
    void watch_battery();

    std::vector<DroneBox*> boxes_;
    bool on_battery_ = false; // in the last frame, and how many drones had power then
    int with_power_ = 0;
    WarningMessage no_parts_{.text_id = "warning_no_drones", .position = {112, -25}, .center = true};
    WarningMessage no_target_{.text_id = "warning_no_enemy_ship", .position = {124, -60}, .center = true};
    WarningMessage no_room_{.position = {115, -45}, .center = true};
    WarningMessage spent_{.text_id = "warning_battery_spent", .position = {115, -45}, .center = true};
};
