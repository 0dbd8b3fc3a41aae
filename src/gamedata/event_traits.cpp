#include "gamedata/event_traits.h"

#include "core/text.h"
#include "gamedata/event_db.h"
#include "gamedata/run_tuning.h"

#include <algorithm>
#include <set>

namespace {
constexpr int MAX_LIST_DEPTH = 32; // lists nested inside each other

/// The beginnings of words that belong to a topic.
using WordStarts = std::vector<std::string_view>;
const std::pair<EventTraits::Trait, WordStarts> TOPICS[] = {
    {EventTraits::NEBULA, {"neb", "cloud", "fog", "mist", "murk", "haze"}},
    {EventTraits::START, {"start", "begin", "intro", "opening", "prologue", "arriv", "sector", "new"}},
    {EventTraits::EXIT, {"exit", "gate", "finish", "way out", "next sector"}},
    {EventTraits::FUEL, {"fuel", "tank", "adrift", "stranded"}},
    {EventTraits::HELP, {"help", "distress", "signal", "call", "sos"}},
    {EventTraits::CREW, {"crew", "dead", "killed", "alive", "nobody"}}};

/// The text in lower case, with a space in front and in place of everything that is not a letter. So each word, even
/// the first, begins after a space.
std::string spaced_words(std::string_view text) {
    std::string words = " " + lower(text);
    for (char& c : words)
        if (c < 'a' || c > 'z') c = ' ';
    return words;
}

/// Whether one of the words, which come from `spaced_words`, belongs to the topic.
bool mentions(const std::string& words, const WordStarts& topic) {
    return std::any_of(topic.begin(), topic.end(),
                       [&](std::string_view start) { return words.find(" " + std::string(start)) != words.npos; });
}

bool is_nebula(const XmlNode& node) {
    return node.tag == "environment" && (node.attr("type") == "nebula" || node.attr("type") == "storm");
}

/// Whether an event does more than show text: a danger, a store, a change of the ship, or a choice.
bool something_happens(const XmlNode& event) {
    if (event.children_named("choice").size() > 1) return true; // a single choice is just a button to continue
    return std::any_of(event.children.begin(), event.children.end(), [](const XmlNodePtr& child) {
        if (child->tag == "choice" || child->tag == "event")
            return child->has_attr("load") || something_happens(*child);
        return child->tag != "text" && child->tag != "img" && !is_nebula(*child);
    });
}

/// Whether an event gives fuel, at once or after a choice.
bool gives_fuel(const XmlNode& node) {
    const bool is_fuel = node.tag == "item" && node.attr("type") == "fuel" && node.whole("max") > 0;
    return is_fuel || std::any_of(node.children.begin(), node.children.end(),
                                  [](const XmlNodePtr& child) { return gives_fuel(*child); });
}

/// The words of an event's name, without short ones.
std::set<std::string> meaningful_words(const std::string& name) {
    const std::string text = spaced_words(name);
    std::set<std::string> words;
    for (const std::string_view word : split(text, " "))
        if (word.size() > 2 && word != "the" && word != "and") words.emplace(word);
    return words;
}

/// Whether an event cannot replace a missing one: it is a variant of another event, or belongs to the last sector.
bool is_excluded(const std::string& name) {
    const std::string_view prefixes[] = {"OVERRIDE_", "BOSS_", "LAST_STAND_START", "FEDERATION_BASE"};
    return name.ends_with("_DLC") || std::any_of(std::begin(prefixes), std::end(prefixes),
                                                 [&](std::string_view prefix) { return name.starts_with(prefix); });
}

class TraitReader {
  public:
    explicit TraitReader(const EventDB& events)
        : events_(events) {}

    /// The traits of all events and lists that may replace a missing event.
    std::map<std::string, EventTraits> read_all() {
        std::set<std::string> names; // sorted, because the order matters if lists contain each other
        for (const auto& [name, event] : events_.events) names.insert(name);
        for (const auto& [name, list] : events_.lists) names.insert(name);
        for (const std::string& name : names) traits_of(name, 0);
        find_sources();
        std::erase_if(traits_, [](const auto& entry) { return is_excluded(entry.first); });
        return traits_;
    }

  private:
    /// The traits of an event or list, which are read only once. `depth` is the number of lists around it.
    EventTraits traits_of(const std::string& name, int depth) {
        if (depth == MAX_LIST_DEPTH) return {};
        // The entry is added before the list is read: lists that contain each other would be read forever.
        const auto [known, is_new] = traits_.try_emplace(name);
        if (!is_new) return known->second;
        EventTraits result;
        if (const auto list = events_.lists.find(name); list != events_.lists.end()) {
            result = average_of(list->second, depth);
        } else if (const auto event = events_.events.find(name); event != events_.events.end()) {
            result = read_event(*event->second);
        }
        for (const auto& [trait, topic] : TOPICS)
            if (mentions(spaced_words(name), topic)) result.score[trait] += 1;
        result.name_words = meaningful_words(name);
        known->second = result;
        return result;
    }

    /// The traits of a list: the average of its entries. Each entry counts the same, even if it is a list itself.
    EventTraits average_of(const std::vector<XmlNodePtr>& list, int depth) {
        EventTraits result;
        for (const XmlNodePtr& entry : list) {
            const EventTraits one =
                entry->has_attr("load") ? traits_of(entry->attr("load"), depth + 1) : read_event(*entry);
            for (int i = 0; i < EventTraits::TRAIT_COUNT; ++i) result.score[i] += one.score[i] / double(list.size());
            result.text_count += one.text_count; // the list can show the texts of all entries
        }
        return result;
    }

    /// Describes an event by what happens in it, and by the share of its texts that mention each topic.
    EventTraits read_event(const XmlNode& event) const {
        EventTraits result;
        const XmlNodePtr ship = event.child("ship"), fleet = event.child("fleet");
        const bool fight = ship && ship->flag("hostile"), reward = event.child("autoReward") != nullptr;
        result.score[EventTraits::FIGHT] = fight;
        result.score[EventTraits::REWARD] = reward;
        result.score[EventTraits::FLEET] = fleet && fleet->text == "rebel";
        result.score[EventTraits::NEBULA] = std::any_of(event.children.begin(), event.children.end(),
                                                        [](const XmlNodePtr& child) { return is_nebula(*child); });
        // Both topics serve to find the events in which a ship without fuel may get some.
        result.score[EventTraits::FUEL] = result.score[EventTraits::HELP] = gives_fuel(event);

        const std::vector<std::string> texts = texts_of(event);
        result.text_count = double(texts.size());
        if (texts.size() == 1) result.text_length = texts[0].size();
        const bool only_text = !something_happens(event);
        for (const std::string& text : texts) {
            const std::string words = spaced_words(text);
            bool special = false; // mentions something that ordinary events do not
            for (const auto& [trait, topic] : TOPICS) {
                if (!mentions(words, topic)) continue;
                result.score[trait] += 1 / result.text_count;
                if (trait == EventTraits::EXIT || trait == EventTraits::FUEL || trait == EventTraits::HELP)
                    special = true;
            }
            // Fights and rewards are ordinary whatever their texts mention.
            const bool ordinary = fight || reward || (only_text && !special);
            if (ordinary) result.score[EventTraits::ORDINARY] += 1 / result.text_count;
        }
        return result;
    }

    /// The texts of which the event shows one.
    std::vector<std::string> texts_of(const XmlNode& event) const {
        const XmlNodePtr text = event.child("text");
        if (!text) return {};
        if (!text->has_attr("load")) return {text_of(*text)};
        std::vector<std::string> texts;
        if (const auto list = events_.text_lists.find(text->attr("load")); list != events_.text_lists.end())
            for (const XmlNodePtr& one : list->second) texts.push_back(text_of(*one));
        return texts;
    }

    /// Finds out what leads to each event. Events to which nothing leads must be there because runs ask for them.
    void find_sources() {
        for (const auto& [name, event] : events_.events) note_targets(*event, name);
        for (const auto& [name, list] : events_.lists)
            for (const XmlNodePtr& entry : list) note_targets(*entry, name, EventTraits::LIST_OR_SHIP);
        for (const auto& [name, ship] : events_.ships)
            for (const XmlNodePtr& outcome : ship->children) note_targets(*outcome, "", EventTraits::LIST_OR_SHIP);
        const auto first = events_.sectors.find(run_tuning().name_of("first_sector"));
        for (const auto& [name, sector] : events_.sectors) {
            for (const XmlNodePtr& event_on_map : sector->children_named("event"))
                note_source(event_on_map->attr("name"), EventTraits::EVENT_OR_MAP);
            const XmlNodePtr start = sector->child("startEvent");
            // The first sector's start does not count: runs ask for that event by its own name.
            const bool is_first = first != events_.sectors.end() && sector == first->second;
            if (start && !is_first) note_source(start->text, EventTraits::SECTOR_START);
        }
    }

    /// Notes `source` for events that this element loads by name, and EVENT_OR_MAP for those that its children load.
    /// `owner` is the event or list that contains the element.
    void note_targets(const XmlNode& node, const std::string& owner,
                      EventTraits::Source source = EventTraits::EVENT_OR_MAP) {
        const bool loads_event = node.tag != "text" && node.tag != "ship"; // these load texts and ship templates
        const std::string loaded = loads_event ? node.attr("load") : "";
        const std::string quest = node.tag == "quest" ? node.attr("event") : "";
        for (const std::string& target : {loaded, quest}) {
            // An event that leads to its own plain version, such as FLEET_DLC to FLEET, does not count.
            const bool is_own_variant = (owner + "_").starts_with(target + "_");
            if (!is_own_variant) note_source(target, source);
        }
        for (const XmlNodePtr& child : node.children) note_targets(*child, owner);
    }

    void note_source(const std::string& name, EventTraits::Source source) {
        if (const auto found = traits_.find(name); found != traits_.end())
            found->second.source = std::max(found->second.source, source);
    }

    const EventDB& events_;
    std::map<std::string, EventTraits> traits_; // by the name of the event or list
};
}

std::map<std::string, EventTraits> event_traits(const EventDB& events) { return TraitReader(events).read_all(); }
