// Who covers whom. Drawing goes through this list from its start, the pointer from its end.
#pragma once

#include "engine/node.h"

#include <vector>

struct PlacedNode {
    Node* node; // good until the end of the frame, but perhaps freed since
    Transform to_canvas;
    Color tint;
    Sampling sampling;
    int layer;
    int depth;
};

/// The shown nodes from `top` down on one canvas. A sub-view is in the list, what it shows is not.
std::vector<PlacedNode> drawing_order(Node& top);
/// The same for what a sub-view shows, in the pixels of the view.
std::vector<PlacedNode> drawing_order(SubView& view);
