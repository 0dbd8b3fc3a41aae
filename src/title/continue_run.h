// The saved campaign goes on.
#pragma once

class Tree;

/// Switches to the game screen. When the campaign cannot go on, the player is told why, and all stays as it was, the file
/// too.
void continue_run(Tree& tree);
