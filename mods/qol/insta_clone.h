// While the ship is safe (see `InstaHeal::danger`), a working clone bay needs no time: it revives one crew member per
// step.
#pragma once

class Combat;

namespace InstaClone {
void step(const Combat& fight);
}
