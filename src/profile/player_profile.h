// All that the program remembers of a player from run to run: ships that may be flown, achievements, victories, scores
// and statistics.
//
//     PlayerProfile& profile = player_profile();          // that of the active slot
//     if (profile.is_unlocked(ship, layout)) ...
//     profile.commit_run(run);
//     profile_slots().save_current();
//
// Ships have their number in `gamedata/player_ships.h`, layouts 0 to 2; a layout's key is "ship:layout".
#pragma once

#include "core/value.h"
#include "profile/profile_records.h"
#include "profile/trophies.h"

#include <array>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class CrewMember;
class RunState;

class PlayerProfile final : public Trophies {
  public:
    static constexpr int VERSION = 1;
    static constexpr const char* KIND = "halcyra-profile";
    static constexpr int TOP_MAX = 5; // rows of a score list
    /// What `crew_records` are about: `CrewMember::crew_stats` in their order. Text ids.
    static constexpr std::array<std::string_view, 5> CREW_RECORDS{"crew_evasions", "crew_repairs", "crew_kills",
                                                                  "crew_jumps", "crew_masteries"};
    static constexpr int ACH_SCRAP_TOTAL = 10000;
    static constexpr int ACH_SHIPS_TOTAL = 1000;

    using ScoreList = std::vector<ScoreEntry>;

    /// Of a newcomer, when there is no such file; one that cannot be read is kept beside it. Unlocks what earlier
    /// versions would not have unlocked.
    static PlayerProfile load_file(const std::string& path);
    /// False when it failed, and the player was told; or for a `newer` one.
    bool save_file(const std::string& path) const;
    /// With something of everything, for pictures.
    static PlayerProfile demo();

    static std::string layout_key(int ship, int type);
    /// Ship and layout of a blueprint; both -1 when it is no player's ship.
    static std::pair<int, int> ship_of(std::string_view blueprint);
    /// Those that the game data has.
    static std::vector<std::pair<int, int>> all_layouts();
    static std::vector<std::string> ship_achievement_ids(int ship);
    static ScoreEntry score_entry(const RunState& run);
    /// Its place in the list; none when it is too low for it. Of equal scores the older one stands first.
    static std::optional<int> insert_score(ScoreList& list, ScoreEntry entry);

    // Ships.
    bool is_unlocked(int ship, int type) const { return unlocked.contains(layout_key(ship, type)); }
    void unlock_everything();
    int unlock_percent() const;
    /// With all that this unlocks in turn. False when it was unlocked.
    bool unlock_ship(int ship, int type, bool hide_popup = false);
    /// What the ship's achievements and victories unlock.
    void check_ship_achievements(int ship, bool hide_popups = false);
    void check_crystal_unlock();
    /// Whoever has all ships has the achievement for it, too, without a word.
    void check_all_ships();

    // Achievements and victories.
    int achievement_difficulty(std::string_view id) const override;
    bool is_new(std::string_view id) const override { return fresh.contains(id); }
    int ship_victory(int ship, int type = -1) const override;
    bool quest_done(int ship) const override { return quests.contains(ship); }
    /// False when it was held already: with `multi`, on at least this difficulty.
    bool earn(const std::string& id, int difficulty, bool multi);
    /// Whether it is a new best.
    bool set_ship_victory(int ship, int type, int difficulty);

    // Runs.
    /// `stat` is a `ScoreKeeper::Stat`.
    void add_total(int stat, int amount);
    void update_crew_records(const CrewMember& member);
    /// Scores and best values of a run that is over. Once for each run.
    void commit_run(RunState& run);
    const ScoreList& ship_best(int ship, int type) const;

    // Saved.
    OrderedMap<std::string, bool> unlocked{};                  // by key of the layout; always true
    OrderedMap<std::string, int> achievements{};               // the difficulty of each
    OrderedMap<int, OrderedMap<int, int>> victories_by_ship{}; // ship -> layout -> difficulty
    OrderedMap<int, bool> quests{};                            // ships whose quest was done; always true
    ScoreList top_scores{};
    OrderedMap<std::string, ScoreList> ship_scores{}; // by key of the layout
    std::array<int, 4> stat_total{};                  // by `ScoreKeeper::Stat`
    std::array<int, 4> stat_max{};
    int games_played = 0;
    int victories = 0;
    std::vector<CrewRecord> crew_records = std::vector<CrewRecord>(CREW_RECORDS.size());
    ProfileExtra extra{};
    /// The seed of the run that was closed last. Killed before the run's own file is gone, the program does not bring the
    /// dead back.
    std::optional<int64_t> closed_run{};

    // Only in memory.
    bool replaces_damaged = false; // its file could not be read, and is kept
    bool newer = false; // of a later version of the program: written back, it would lose what this one does not know
    std::set<std::string, std::less<>> fresh{}; // see `is_new`
    std::optional<int> new_high{};              // the place of the last run in `top_scores`

    PlayerProfile();
};

template <class V> void fields(V& v, PlayerProfile& p) {
    v("unlocked", p.unlocked);
    v("achievements", p.achievements);
    v("victories_by_ship", p.victories_by_ship);
    v("quests", p.quests);
    v("top_scores", p.top_scores);
    v("ship_scores", p.ship_scores);
    v("stat_total", p.stat_total);
    v("stat_max", p.stat_max);
    v("games_played", p.games_played);
    v("victories", p.victories);
    v("crew_records", p.crew_records);
    v("extra", p.extra);
    v("closed_run", p.closed_run);
}

/// That of the active slot: `profile_slots().current()`.
PlayerProfile& player_profile();
