// The saved campaign goes on.
#pragma once

class Tree;

/// Switches to the game screen. False when the save cannot be read: then all stays as it was, the file too.
bool continue_run(Tree& tree);
