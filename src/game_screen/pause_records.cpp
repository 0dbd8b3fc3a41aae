#include "game_screen/pause_records.h"

void PauseRecords::begin(bool& paused, PauseCause cause) {
    if (paused) return;
    paused = true;
    causes_.insert(cause);
}

void PauseRecords::end(bool& paused, PauseCause cause) {
    if (causes_.erase(cause) > 0) paused = false;
}

void PauseRecords::toggle(bool& paused) {
    paused = !paused;
    forget(PauseCause::FOCUS);
    forget(PauseCause::SELECTION);
}

bool PauseRecords::for_window() const {
    return has(PauseCause::WINDOW) || has(PauseCause::MENU) || has(PauseCause::OPTIONS);
}

void PauseRecords::hand_over(PauseCause from, PauseCause to) {
    if (causes_.erase(from) > 0) causes_.insert(to);
}
