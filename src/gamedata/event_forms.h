// What kind of event stands behind a name, told by its elements alone.
#pragma once

#include "gamedata/xml_node.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

class EventDB;

/// Which share of all that a name may begin with is of which kind, from 0 to 1.
struct EventForm {
    std::string name;
    double hostile = 0; // brings an enemy
    double fleet = 0;   // shows the hunting fleet
    double nebula = 0;
    double busy = 0; // a store, a danger, a question, or nothing to read
    double fuel = 0; // somebody may get some
    double reward = 0;
    double again = 0;   // may come more than once in a sector
    double varied = 0;  // how many different texts there are, 1 from ten on
    bool asked = false; // other events lead there: the game has another use for it
};

class EventForms {
  public:
    explicit EventForms(const EventDB& events);

    /// The event or list whose form scores highest, above 0; "" when there is none. Only names with this part count, and
    /// without one only names outside of clouds.
    std::string best(const std::function<double(const EventForm&)>& score, std::string_view part = "") const;

  private:
    void note_uses(const XmlNode& node);
    void add_openings(const std::string& name, std::vector<XmlNodePtr>& openings, int lists) const;
    void add(const std::string& name);
    void add(EventForm& sum, const XmlNode& opening) const;

    const EventDB& events_;
    std::set<std::string> asked_;
    std::map<std::string, EventForm> forms_;
};
