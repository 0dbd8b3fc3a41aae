// What the HUD is told in each frame: its pieces know neither the run nor the other ship's plans.
#pragma once

#include "hud/status/run_answers.h"

class GameScreen;
class RunState;

RunAnswers answers_of(const RunState& run);
void feed_hud(GameScreen& screen);
