// The asteroid field behind the player's ship: three layers that drift by at their own speeds. During a jump a second,
// front copy passes before the ship.
#pragma once

#include "battle/jump_view.h"
#include "core/handle.h"
#include "engine/widget.h"

#include <array>
#include <functional>
#include <memory>

class Combat;
class ShipState;

/// Where the run is. Without a run nothing is shown.
struct BeaconField {
    int arrival = -1; // serial number of the arrival at this beacon
    bool asteroids = false;
};

class AsteroidLayers : public Widget {
  public:
    static constexpr int LAYERS = 3;

    /// The rear layers. `beacon` is asked each frame; they keep what they show once the run has moved on.
    AsteroidLayers(std::function<BeaconField()> beacon, Handle<ShipState> player);
    /// The front copy of `rear`.
    explicit AsteroidLayers(AsteroidLayers& rear);

    void update(double seconds) override;
    void draw(Canvas& canvas) override;

    static double jump_scale(double k);
    Color field_tint() const;

    std::shared_ptr<const Combat> fight; // whose pauses it obeys
    JumpView jump;
    std::array<double, LAYERS> scroll{}; // pixels

  private:
    bool active();
    void draw_layer(Canvas& canvas, int layer, const Rect& seen, const Color& color) const;

    std::function<BeaconField()> beacon_;
    Handle<ShipState> player_;
    Handle<AsteroidLayers> source_;
    bool front_ = false;
    int built_arrival_ = -1;
    bool shown_ = false;
};
