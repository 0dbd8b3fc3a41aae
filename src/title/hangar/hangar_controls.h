// The buttons of the hangar, made anew for each state of it: where they lie, what they say and what they ask for.
#pragma once

#include "kit/menu_draw.h"
#include "run_screens/title_intent.h"

#include <map>
#include <string>

class TitleState;

/// The box that switches the extended content. It is as wide as its words.
struct ExtrasBox {
    ExtrasBox();

    double off_width = 0, on_width = 0;
    double x = 0;
    double title_x = 0; // middle
    Rect off, on;
};

struct HangarControls {
    static constexpr int CREW_BOXES = 4;
    static constexpr Vec2 CREW_BOX[CREW_BOXES] = {{70, 519}, {230, 519}, {70, 612}, {230, 612}};
    static constexpr Rect DETAILS{100, 542, 211, 125}; // of one crew member

    HangarControls() = default;
    /// `customizing`: whose details are open, -1 for nobody's.
    HangarControls(const TitleState& title, int customizing);

    /// Empty beside them. What lies below the open details cannot be met.
    std::string at(Vec2 point) const;

    MenuButtons buttons;
    std::map<std::string, TitleIntent> intents; // of those that the hangar does not see to itself

  private:
    void add(const std::string& name, MenuButton button);
    void add(const std::string& name, MenuButton button, TitleIntent intent);
    void add_start(const TitleState& title);
    void add_ships();
    void add_layouts(const TitleState& title);
    void add_details(int member);

    bool details_ = false;
};

/// The number after "custom" or "type"; -1 for all other names.
int number_after(const std::string& name, const std::string& word);
