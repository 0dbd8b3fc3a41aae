// What the command line says about the mode of the game screen.
#pragma once

/// To be called when the screen is loaded, before anything is built. Only the first call of the process reads the mode:
/// later on the title decides.
void read_start_switches();
