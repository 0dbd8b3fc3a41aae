// Which run the game screen plays.
#pragma once

#include <memory>

class RunState;

/// The run in play, else a new one as the title and the command line want it.
std::shared_ptr<RunState> take_run();
