// Touch layouts on a desktop: `--device=phone` gives the window the shape of one.
#pragma once

#include <string>

class Window;

/// Changes nothing when the command line names no device.
void preview_device(Window& window, const std::string& title);
