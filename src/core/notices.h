// What the player must know wherever they are. `kit/notice_bar.h` shows it above all scenes.
#pragma once

#include <deque>
#include <string>
#include <string_view>

class Notices {
  public:
    /// After those that wait already. The same text is not said again before it was read.
    void say(std::string text);

    std::deque<std::string> waiting; // the first is being read
};

/// Those of the running program (see `core/services.h`).
Notices& notices();

/// `write_file` for what the player would miss. When it fails they are told, too: `what` ("Your profile"), and why.
bool write_or_tell(const std::string& path, std::string_view bytes, std::string_view what);
