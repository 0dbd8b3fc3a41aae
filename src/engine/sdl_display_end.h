// Some desktops end their X server at a logout while programs still run. Xlib then ends the program on the spot, without a
// word to anybody.
#pragma once

class Tree;

/// Once the window is open: whoever listens to `Tree::sent_away` is told before that.
void tell_of_display_end(Tree& tree);
