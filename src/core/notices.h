// What the player must know wherever they are. `kit/notice_bar.h` shows it above all scenes.
#pragma once

#include <deque>
#include <string>

class Notices {
  public:
    /// After those that wait already. The same text is not said again before it was read.
    void say(std::string text);

    std::deque<std::string> waiting; // the first is being read
};

/// Those of the running program (see `core/services.h`).
Notices& notices();
