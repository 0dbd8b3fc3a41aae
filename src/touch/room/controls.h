// Where a plan puts all that a finger may hit: no two may overlap, and none may leave the canvas.
#pragma once

#include "touch/plan/plan.h"

#include <optional>
#include <string>
#include <vector>

struct Control {
    std::string name;
    Rect at;
    bool of_top = false; // as large as `HudSizes::top` says
};

/// It meets another one, or leaves the canvas.
struct Clash {
    Control control;
    std::optional<Control> other;

    bool of_top() const { return control.of_top || (other && other->of_top); }
};

std::vector<Control> controls(const Measures& now, const Plan& plan);
std::vector<Clash> find_clashes(const Measures& now, const Plan& plan);
/// The same in words.
std::vector<std::string> clashes(const Measures& now, const Plan& plan);
