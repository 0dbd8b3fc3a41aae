// What the dialog shows of an event: its choices, and what it gives and takes.
#pragma once

#include "run/events/event_record.h"

#include <optional>
#include <string>
#include <vector>

/// Somebody who joins or is lost.
struct CrewReward {
    std::string name;
    bool lost = false;
    std::string race = "human";
    bool male = true;
    std::vector<int> colors; // one a colour layer
    SkillLevels skills;
    bool traitor = false;
};

/// What a choice leads to, as far as it may be known before.
struct RewardPreview {
    Resources res;
    int damage = 0;     // of the hull
    int pursuit = 0;    // jumps that the fleet gains
    std::string weapon; // blueprints
    std::string drone;
    std::string augment;
    std::vector<CrewReward> crew;
};

struct ChoiceView {
    int index = 0; // in the event's choices
    std::string text;
    bool enabled = false;
    bool blue = false; // it needs something that the ship has
    RewardPreview preview_res;
    EventPtr event; // what is shown next
};

enum class UpgradeOutcome { NONE = 0, DONE = 1, AT_MAXIMUM = 2, MISSING = 3 };

/// One line of what an event brings. `kind` is that of a resource or item, or "crew", "crew_lost", "removed",
/// "upgrade", "system", "hull" or "boarders"; for what was handed over also "cargo" or "over".
struct RewardRow {
    std::string kind;
    std::string name; // blueprint, item, race or system
    int amount = 0;   // resources, levels, boarders; of the hull below 0 for damage
    UpgradeOutcome flag = UpgradeOutcome::NONE;
    std::optional<CrewReward> crew;
};

template <class V> void fields(V& v, CrewReward& c) {
    v("name", c.name);
    v("lost", c.lost);
    v("race", c.race);
    v("male", c.male);
    v("colors", c.colors);
    v("skills", c.skills);
    v("traitor", c.traitor);
}

template <class V> void fields(V& v, RewardPreview& p) {
    v("res", p.res);
    v("damage", p.damage);
    v("pursuit", p.pursuit);
    v("weapon", p.weapon);
    v("drone", p.drone);
    v("augment", p.augment);
    v("crew", p.crew);
}

template <class V> void fields(V& v, ChoiceView& c) {
    v("index", c.index);
    v("text", c.text);
    v("enabled", c.enabled);
    v("blue", c.blue);
    v("preview_res", c.preview_res);
    v("event", c.event);
}

template <class V> void fields(V& v, RewardRow& r) {
    v("kind", r.kind);
    v("name", r.name);
    v("amount", r.amount);
    v("flag", r.flag);
    v("crew", r.crew);
}
