// How fast time passes in the program: 1 is real time, 2 twice as fast. The main loop multiplies the seconds of each
// frame by this factor; code that needs real seconds divides by it.
#pragma once

double time_scale();
void set_time_scale(double scale);
