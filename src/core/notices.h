// What the player must know wherever they are. `kit/notice_bar.h` shows it above all scenes.
#pragma once

#include <deque>
#include <string>

class Notices {
  public:
    static constexpr double READING = 1; // seconds: whoever saw the first one for so long knows it

    /// After those that wait already. The same text is not said again before it was read.
    void say(std::string text);
    /// Before all others: something of the player's was not kept.
    void say_at_once(std::string text);
    /// Takes away the first one.
    void next();
    /// Whether the player knows the first one, or there is none.
    bool first_is_read() const { return waiting.empty() || shown_for >= READING; }

    std::deque<std::string> waiting; // the first is being read
    double shown_for = 0;            // seconds, the first one
};

/// Those of the running program (see `core/services.h`).
Notices& notices();
