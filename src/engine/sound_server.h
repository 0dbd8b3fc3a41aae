// The program of the desktop that plays what others send it.
#pragma once

/// Whether one can be reached: also one that starts only when it is asked for something, or runs on another machine.
bool has_sound_server();
