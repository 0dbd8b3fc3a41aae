// `--screenshot=FILE`: a picture of the screen that the program starts with, and then the end.
#pragma once

#include <string_view>

class Node;

/// Nothing without that switch. `screen` is the word for it in the log.
void answer_screenshot_switch(Node& scene, std::string_view screen);
