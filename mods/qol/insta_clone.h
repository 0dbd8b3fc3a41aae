// Where nothing threatens the ship, a working clone bay needs no time: one of the dead comes back in each step.
#pragma once

class Combat;

namespace InstaClone {
void step(const Combat& fight);
}
