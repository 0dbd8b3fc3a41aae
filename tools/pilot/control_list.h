// Collects what can be clicked on the pieces of the screen, by a name that stays the same from run to run.
#pragma once

#include "eyes.h"
#include "kit/menu_draw.h"

#include <string>
#include <vector>

class ConfirmWindow;
class EventBox;
class SectorMapView;
class ShipScreen;
class StarMapView;
class StoreView;
class SystemsBar;

class ControlList {
  public:
    explicit ControlList(Rng& rng)
        : rng_(rng) {}

    void add(const ConfirmWindow& question);
    void add(const EventBox& event);
    void add(const StoreView& store);
    void add(const ShipScreen& ship);
    void add(const SectorMapView& map);
    void add(const StarMapView& map);
    void add_buttons(const std::string& window, const Node& on, const MenuButtons& buttons);
    /// If it is a piece of the HUD that can be clicked.
    void add_hud(const Node& piece);

    std::vector<Control> found;

  private:
    void add(const SystemsBar& bar);
    /// `at`: in the node's own pixels.
    void put(std::string name, const Node& on, Vec2 at) {
        found.push_back({std::move(name), on.canvas_transform() * at});
    }
    Vec2 anywhere_in(const Rect& rect);

    Rng& rng_;
};
