// One slot of the weapon panel: how far its weapon has charged, whether it is armed or has a target, and what it needs.
#pragma once

#include "hud/armament/item_box.h"
#include "ship/weapon_state.h"

#include <vector>

class WeaponBox : public ItemBox {
  public:
    static constexpr float LONGEST_CHARGE = 30; // seconds, for a ship without a weapons system
    static constexpr Color CHARGING = Color::bytes(243, 255, 230);
    static constexpr Color READY = Color::bytes(120, 255, 120);
    static constexpr Color ARMED = Color::bytes(255, 120, 120);

    WeaponBox(ArmamentDrag& drag, int slot);

    // What the panel tells it in each frame.
    Handle<WeaponState> weapon;
    int crew_level = 0;                    // skill of who mans the weapons, 0 to 3
    float longest_charge = LONGEST_CHARGE; // seconds, of the ship's weapons
    int hack_level = 0;                    // of the weapons system
    bool selected = false;                 // the weapon is armed
    bool auto_armed = false;               // and will fire again and again

    Color status_color() const;
    /// Of the charge: it shows how a weapon with a target will fire.
    Color charge_color() const;

    /// In seconds. Charge bars are measured by it.
    static float longest_charge_of(const std::vector<WeaponPtr>& weapons, int crew_level);
    /// Of the charge bar, in px: the longer a weapon charges, the higher.
    static int bar_height(const WeaponState& weapon, int crew_level, float longest_charge);

    bool has_item() const override { return bool(weapon); }

  protected:
    bool hacked() const override { return hack_level > 1; }
    std::string tooltip(TooltipOptions& options) const override;
    void draw_item(Canvas& canvas) override;
    void drawn(Canvas& canvas) override;

  private:
    void draw_name(Canvas& canvas, const Color& color) const;
    void draw_charge(Canvas& canvas, const Color& color) const;
    void draw_charge_levels(Canvas& canvas, const Color& color) const;
    void draw_boost(Canvas& canvas, const Color& color) const;
};
