// The program from its start to its end, with a pilot in front of it.
#pragma once

#include "core/log.h"
#include "core/services.h"
#include "pilot.h"
#include "support/stage.h"

#include <cstdint>
#include <string>
#include <vector>

class RunState;
struct Tally;

/// One battle or campaign. Everything else follows from the seed.
struct Voyage {
    bool campaign = false;
    uint64_t seed = 0;
    bool mods = false;    // with everything that the comfort mod offers
    bool fingers = false; // on the screen of some phone, tablet or foldable
};

/// The next session is the first one of a new player. Call it once more at the end: it removes their files.
void forget_player();

class Session {
  public:
    struct End {
        std::string word;                // how the run ended
        std::string fault;               // empty when all is well
        std::string picture;             // of the fault; empty when there is no way to paint one
        std::vector<std::string> before; // the fault, the last lines of the log
        bool comes_back = false;         // the program was left in the middle of a campaign
    };

    /// `day`: how often the player has come back to this voyage.
    Session(const Voyage& voyage, int day, Tally& tally);
    /// To the end, or for that many seconds of play.
    End play(double limit);
    double seconds() const { return pilot_.seconds; }

  private:
    std::string end_word() const;
    void end_fight(const RunState& run, const std::string& how);
    std::string save_picture();

    Voyage voyage_;
    Tally& tally_;
    bool newcomer_; // has not fought yet
    Services services_;
    LogCapture log_;
    Stage stage_;
    Pilot pilot_;
};
