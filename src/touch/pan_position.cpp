#include "touch/pan_position.h"

void PanPosition::show(const Measures&, const Plan&) {}
void PanPosition::reset() { position_ = 0; }
void PanPosition::forget_widgets() {}
std::vector<Node*> PanPosition::widgets() const { return {}; }
void PanPosition::tick(double) {}
void PanPosition::watch(const InputEvent&) {}
bool PanPosition::input(InputEvent&) { return false; }
