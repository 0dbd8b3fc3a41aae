// The space behind both ships at a beacon: stars, a planet or the fleet, and what its hazard shows.
#pragma once

#include "battle/asteroid_layers.h"
#include "battle/cloud_field.h"
#include "combat/hazard_env.h"
#include "core/handle.h"
#include "engine/widget.h"
#include "run/map/space_record.h"

#include <functional>
#include <memory>
#include <optional>

class Combat;
class MirroredBackground;
class ShipState;

class SpaceBackdrop : public Widget {
  public:
    /// What the hazard shows now.
    struct HazardLook {
        Env env = Env::NONE;
        double flash = -1; // seconds into a pulse of the pulsar, -1 none
    };

    /// The record stays shared with whoever keeps it. `hazard` may be empty.
    SpaceBackdrop(std::shared_ptr<SpaceRecord> space, std::function<HazardLook()> hazard, Handle<ShipState> player);

    /// A quiet place outside every run.
    static std::shared_ptr<SpaceRecord> sandbox_space();
    /// A triangle: 0 where a period begins, 1 in its middle.
    static double glow_alpha(double t, double period);

    void update(double seconds) override;
    void draw(Canvas& canvas) override;

    bool nebula() const { return env_ == Env::NEBULA || env_ == Env::STORM; }
    std::string back_path() const;
    const PlanetRecord* planet() const;
    Color space_tint() const;

    std::shared_ptr<const Combat> fight; // whose pauses it obeys
    std::function<bool()> player_paused; // the player's own pause, not one for a window
    Handle<AsteroidLayers> jump_source;  // carries the jump animation
    Handle<MirroredBackground> mirror;   // draws the stars instead, on touch screens

  private:
    const JumpView& jump() const;
    void sync_mirror();
    void draw_clouds(Canvas& canvas) const;
    void draw_fleet(Canvas& canvas, const Color& color) const;
    void draw_planet(Canvas& canvas, const Color& color) const;
    void draw_sun(Canvas& canvas, const Color& color) const;
    void draw_pulsar(Canvas& canvas, const Color& color) const;
    /// Turned about its centre; `base` is the jump's zoom.
    void draw_turned(Canvas& canvas, const TexturePtr& picture, Vec2 center, double degrees, double scale,
                     const Color& color) const;

    std::shared_ptr<SpaceRecord> space_;
    std::function<HazardLook()> hazard_;
    Handle<ShipState> player_;
    Env env_ = Env::NONE;
    std::optional<CloudField> clouds_;
    Transform zoom_;
};
