// Looks for a sound server: the desktop's program that plays the sounds of all others.
#pragma once

/// False only if there is certainly no sound server. One that starts on demand or runs on another machine counts, too.
bool has_sound_server();
