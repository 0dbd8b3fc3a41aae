// What kind of event stands behind a name, told by its elements alone.
#pragma once

#include "gamedata/xml_node.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

class EventDB;

/// Which share of all that a name may begin with is of which kind, from 0 to 1.
struct EventForm {
    std::string name;
    double hostile = 0; // brings an enemy
    double fleet = 0;   // shows the hunting fleet
    double nebula = 0;
    double busy = 0; // a danger, a store, a question, or nothing to read
    double fuel = 0; // somebody may get some
    double reward = 0;
    double again = 0;           // may come more than once in a sector
    double varied = 0;          // how many different texts there are, 1 from ten on
    int letters = 0;            // of the text of a single event
    bool asked = false;         // other events lead there: the game has another use for it
    std::set<std::string> ends; // what it is to ships that load it: "destroyed", "deadCrew" and so on
};

class EventForms {
  public:
    using Score = std::function<double(const EventForm&)>;

    explicit EventForms(const EventDB& events);

    /// The event or list whose form scores highest, above 0; "" when there is none.
    std::string best(const Score& score) const;
    /// Whether one that nothing leads to scores above 0 among those whose names go on from this one, as EXIT_FOG from EXIT.
    bool has_kin(const EventForm& form, const Score& score) const;

  private:
    void note_uses(const XmlNode& node);
    std::vector<XmlNodePtr> openings_of(const std::string& name) const;
    bool gives_fuel(const XmlNode& event, bool follow = true);
    bool loads_fuel(const std::string& name);
    void add(const std::string& name);
    void add(EventForm& sum, const XmlNode& opening);

    const EventDB& events_;
    std::set<std::string> asked_;
    std::set<std::string> clouded_; // by the lists of clouds that hold them
    std::map<std::string, std::set<std::string>> ends_;
    std::map<std::string, bool> fuel_; // what was found for the names that answers load
    std::map<std::string, EventForm> forms_;
};
