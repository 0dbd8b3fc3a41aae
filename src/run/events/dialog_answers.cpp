#include "run/events/dialog_answers.h"

#include "run/run_state.h"

#include <algorithm>

namespace {
constexpr int MAX_DIALOGS = 8; // most dialogs answered in a row, as events may lead back to themselves
}

void answer_dialogs(RunState& run) {
    for (int i = 0; i < MAX_DIALOGS && run.phase == RunState::Phase::DIALOG && !run.dialog_choices.empty(); ++i) {
        const auto enabled = std::find_if(run.dialog_choices.begin(), run.dialog_choices.end(),
                                          [](const ChoiceView& choice) { return choice.enabled; });
        if (enabled == run.dialog_choices.end()) return;
        run.choose(int(enabled - run.dialog_choices.begin()));
    }
}
