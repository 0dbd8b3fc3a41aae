#include "run_screens/answer_delay.h"

#include "kit/input_mode.h"
#include "profile/game_options.h"

/// Fingers need it, whatever the options say: they may tap twice to choose.
bool AnswerDelay::running() const {
    const bool wanted = by_touch() || game_options().event_choice != GameOptions::AT_ONCE;
    return wanted && shown_for_ < SECONDS;
}
