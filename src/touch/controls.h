// Where a plan puts all that a finger may hit: no two may overlap, and none may leave the canvas.
#pragma once

#include "touch/plan.h"

#include <string>
#include <vector>

struct Control {
    std::string name;
    Rect at;
};

std::vector<Control> controls(const Measures& now, const Plan& plan);
/// What is wrong with them, in words; empty when nothing is.
std::vector<std::string> clashes(const Measures& now, const Plan& plan);
