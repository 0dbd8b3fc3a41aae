// Everything below a layer is drawn on the canvas (or on the sub-view around it) as if it hung at the top of the tree:
// parents' places, tints and depths do not count, only whether they are hidden. Higher numbers cover lower ones, and
// get the pointer first; what is on no layer is on number 0.
#pragma once

#include "engine/node.h"

class Layer : public Node {
  public:
    explicit Layer(int number_ = 1)
        : number(number_) {}

    Layer* as_layer() override { return this; }

    int number;
    // `position` is the layer's offset.
};
