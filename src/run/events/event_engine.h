// Makes events of the game's event files: follows lists and references, picks texts, rolls rewards.
//
//     EventEngine engine;
//     engine.rng.set_seed(sector_seed);
//     engine.clear_sector();
//     const EventPtr event = engine.base_event("NEUTRAL");
//
// All is drawn from `rng`, in the order of the files, and a draw is taken even where there is only one thing to choose:
// a sector follows from its seed and the data alone. An event comes whole, with the outcomes of all its choices, whose
// draws, texts and unique events are used up whether somebody sees them or not.
//
// The class is written in three files: event_engine.cpp (names, texts, draws), event_builder.cpp (an event's elements)
// and event_rewards.cpp (rewards, and what an encounter needs).
#pragma once

#include "core/random.h"
#include "gamedata/event_db.h"
#include "run/events/event_record.h"
#include "ship/difficulty.h"
#include "ship/varn_drive.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

/// What starts an encounter. Thresholds are points of the hull at which the ship gives up or runs.
struct ShipSetup {
    std::string blueprint;
    bool has_surrender = false;
    bool has_escape = false;
    int surrender_threshold = 0;
    int escape_threshold = 0;
    double escape_timer = VarnDrive::ESCAPE_SECONDS;
};

enum class CombatOutcome;

class EventEngine {
  public:
    static constexpr int MAX_DEPTH = 16; // of events inside choices

    explicit EventEngine(const EventDB& events = EventDB::shared());

    /// A draw modulo `n`, and modulo 1 for less.
    int draw(int n);
    /// From `least` to `most`, or 0 with a probability of `chance`. Up to 0 it is always `least`.
    int select_amount(int least, int most, double chance = -1);
    /// With the "min", "max" and "chance" of an element.
    int amount_of(const XmlNode& element);
    /// Forgets which unique events and texts this sector has had.
    void clear_sector();

    /// The event of that name, or one of the list. With a seed it is drawn from a row of its own.
    EventPtr base_event(const std::string& name, std::optional<int> seed = std::nullopt);
    /// One without text or effect.
    static EventPtr new_event(const std::string& name);
    /// "Continue": the choice of events that have no other.
    static EventChoice default_choice();
    EventPtr create_event(const XmlNodePtr& node, const std::string& name = "", int depth = 0);

    std::string resolve_text(const XmlNode& node);
    /// The text of an id, with its line breaks; empty for none.
    static std::string tr_text(std::string_view id);

    /// One name of a blueprint list, or the name itself.
    std::string resolve_item_name(const std::string& name);
    /// A "weapon", "drone" or "augment", the rarer the less often.
    std::string random_item(std::string_view kind);
    std::string random_crew();
    /// With what this sector's description changes.
    RarityTable crew_rarity_table() const;
    /// The same for things of any kind.
    RarityTable rarity_here(RarityTable usual) const;

    void generate_reward(EventRecord& event, std::string type, std::string_view level);
    int reward_scrap(int level);
    int reward_amount(std::string_view kind, int level);
    int scrap_level() const;

    /// These draw from the ship's own seed.
    ShipSetup setup_ship(const ShipEvent& ship);
    EventPtr ship_outcome_event(const ShipEvent& ship, CombatOutcome outcome);

    /// Logs what is wrong with the event data, and where.
    void warn(const std::string& problem) const;

    const EventDB* db;
    Rng rng;       // seeded anew for each sector
    int level = 0; // of the sector, from 0
    Difficulty difficulty = Difficulty::NORMAL;
    bool qe = true; // with the extended content
    std::set<std::string> used_unique;
    std::map<std::string, std::set<int>> used_text; // by text list
    XmlNodePtr last_text_pick;                      // the entry of a text list that the last text came from
    RarityTable crew_rarity;                        // of races in this sector, and of the goods in its stores

  private:
    std::pair<std::string, XmlNodePtr> walk_lists(std::string name);
    XmlNodePtr unused_text(const std::string& list);
    bool reward_goods(EventRecord& event, bool standard, int reward_level);

    std::string reading_; // the event, list or ship whose elements are being read
    int nested_ = 0;      // events under construction, one inside the other
    int made_ = 0;        // since the outermost one began
    bool cut_ = false;    // some had to be left out
};

template <class V> void fields(V& v, EventEngine& e) {
    v("level", e.level);
    v("difficulty", e.difficulty);
    v("qe", e.qe);
    v("used_unique", e.used_unique);
    v("used_text", e.used_text);
    v("crew_rarity", e.crew_rarity);
    v("rng", e.rng);
}
