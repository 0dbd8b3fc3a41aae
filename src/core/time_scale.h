// How much faster than the clock on the wall the program runs: 1 normally. The main loop stretches all the time it
// reports by it, and whoever needs real seconds takes it out again.
#pragma once

double time_scale();
void set_time_scale(double scale);
