// What the command line says about the mode of the game screen and its battles.
#pragma once

/// To be called when the screen is loaded, before anything is built. Only the first call of the process reads more than
/// the difficulty: later on the title decides.
void read_start_switches();
