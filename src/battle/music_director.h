// The music of the program: gives the decisions of `MusicLogic` to the sound card, and tells it what happens in the
// game. It goes on while the battle pauses and across all changes of scene.
#pragma once

#include "battle/music_logic.h"
#include "core/hooks.h"

#include <map>
#include <memory>
#include <string_view>

class StemPlayer;

/// Whether the music is that of a fight; the player's ship, whether a hostile enemy is there, and the hazards of the
/// beacon. Ship and hazards may be none.
inline constexpr Filter<bool, ShipState*, bool, const HazardRule*> music_combat{"music_combat"};

class MusicDirector {
  public:
    static constexpr double VICTORY_TITLE_DELAY = 25.0; // seconds

    MusicDirector();

    void open_main_menu();
    /// With the name of its description; also when a saved run goes on.
    void enter_sector(std::string_view description);
    void boss_destroyed();
    /// To be called every frame of a battle. Outside a run a battle brings its own music when nothing plays.
    void check_world(ShipState* player, bool hostile_enemy, const HazardRule* hazard, bool in_run);

    void start_playlist(const MusicLogic::Names& names);
    void stop_playlist(double fade_seconds);

    /// Once a frame.
    void update(double seconds);
    const MusicLogic& logic() const { return logic_; }

  private:
    void carry_out_events();
    void start(const MusicEvent& event);
    void set_volumes();

    MusicLogic logic_;
    std::map<int, std::shared_ptr<StemPlayer>> players_; // by serial
    double victory_timer_ = -1;                          // seconds until the title's music, -1 when none is due
    Subscription sector_entered_, run_ended_, victory_begins_;
};

/// The music of the running program (see `core/services.h`).
MusicDirector& music();
