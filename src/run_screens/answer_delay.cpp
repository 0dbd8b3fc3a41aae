#include "run_screens/answer_delay.h"

#include "kit/input_mode.h"
#include "profile/game_options.h"

bool AnswerDelay::running() const {
    // Touch screens always have the delay: the second tap of a quick double tap must not answer the next window.
    const bool has_delay = by_touch() || game_options().event_choice != GameOptions::AT_ONCE;
    return has_delay && shown_for_ < SECONDS;
}
