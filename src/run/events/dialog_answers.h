// Gets a run past its dialogs, for developers who want to be elsewhere.
#pragma once

class RunState;

/// Takes the first choice that is open, and so on through what follows.
void answer_dialogs(RunState& run);
