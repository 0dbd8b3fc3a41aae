// Pictures of the window on disk.
#pragma once

#include <functional>
#include <string>

class Node;

/// After so many seconds, and one more drawn frame, writes what the window shows as a PNG. Nothing happens when the
/// node is gone by then; otherwise `done` hears whether the file is there.
void take_screenshot(Node& scene, const std::string& path, double wait_seconds, std::function<void(bool)> done);
