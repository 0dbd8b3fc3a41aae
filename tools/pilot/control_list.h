// Collects what can be used on the pieces of the screen, by names that stay the same from run to run.
#pragma once

#include "core/vec2.h"
#include "kit/menu_draw.h"

#include <optional>
#include <string>
#include <vector>

class ConfirmWindow;
class CrewManifestView;
class DeveloperBar;
class EquipmentView;
class EventBox;
class ModOptionsWindow;
class Node;
class Rng;
class SectorMapView;
class ShipListView;
class ShipScreen;
class StarMapView;
class StoreView;
class SystemsBar;
class UpgradesView;
class Widget;

struct ScreenControl {
    std::string name;
    Vec2 at;                     // pixels of the canvas
    std::optional<Vec2> drag_to; // it is drawn there, not clicked
    bool leads_on = false;       // the window goes, or says something else
    double appeal = 1;           // beside others of its name
};

class ControlList {
  public:
    /// What lies below the bar cannot be clicked there.
    ControlList(Rng& rng, const DeveloperBar* bar)
        : rng_(rng)
        , bar_(bar) {}

    void add(const ConfirmWindow& question);
    void add(const ModOptionsWindow& mods);
    void add(const ShipListView& ships);
    void add(const EventBox& event);
    void add(const StoreView& store);
    void add(const ShipScreen& ship);
    void add(const SectorMapView& map);
    void add(StarMapView& map);
    void add_buttons(const std::string& window, const Node& on, const MenuButtons& buttons);
    /// If it is a piece of the HUD that can be clicked.
    void add_hud(const Node& piece);

    std::vector<ScreenControl> found;

  private:
    void add(const SystemsBar& bar);
    void add(const UpgradesView& upgrades);
    void add(const CrewManifestView& crew);
    void add(const EquipmentView& equipment, const std::string& where);
    /// `at`: in the node's own pixels.
    ScreenControl& put(std::string name, const Node& on, Vec2 at, bool leads_on = false);
    Vec2 anywhere_in(const Rect& rect);
    /// Looks everywhere on a rectangle, for things that are met by their place alone.
    template <class See> void look_over(const Node& on, const Rect& rect, double step, See see);

    Rng& rng_;
    const DeveloperBar* bar_;
};
