// Pictures of the window on disk.
#pragma once

#include <functional>
#include <string>

class Node;

/// After so many seconds, and one more drawn frame, writes what the window shows as a PNG. Nothing happens when the
/// node is gone by then; otherwise `done` hears whether the file is there.
void take_screenshot(Node& scene, const std::string& path, double wait_seconds, std::function<void(bool)> done);

/// What `--burst=COUNT:SECONDS` asks for: how many pictures, and the time between them.
struct PictureBurst {
    int count = 1;
    double gap = 0.1; // seconds

    static PictureBurst wanted();
};

/// Answers `--screenshot=FILE --wait=SECONDS`: the pictures, a line in the log that ends with what `describe` says, and
/// the end of the program. Of several each has its number in its name. Nothing without that switch.
void answer_screenshot_switch(Node& scene, double wait_seconds, std::function<std::string()> describe);
