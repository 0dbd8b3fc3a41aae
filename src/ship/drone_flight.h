// How a drone moves: along its orbit, straight to a point, or adrift.
#pragma once

#include "ship/drone.h"

class DroneFlight {
  public:
    explicit DroneFlight(Drone& drone)
        : drone_(drone) {}

    /// Starts somewhere on the orbit, on the way to another point of it.
    void randomize_start();
    void pick_destination();
    void next_waypoint();
    /// Goes on from where it drifted to.
    void resume_orbit();
    /// Pixels a tick.
    double speed() const;
    /// Whether it arrived.
    bool fly_to(Vec2 goal, double speed, double ticks);
    void drift(double ticks);

  private:
    const ShipState* ellipse_ship() const;
    Vec2 ellipse_point(int degrees, double scale) const;

    Drone& drone_;
};
