// Continuing the saved run from the title.
#pragma once

class Tree;

/// Loads the saved run and switches to the game screen. If it cannot be loaded, tells the player why and keeps the
/// file.
void continue_run(Tree& tree);
