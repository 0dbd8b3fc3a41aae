// Sound effects by name. The game asks here; whoever owns a sound card listens as the `Speaker`. Without one the
// requests are only counted and logged, which is all that tests and simulations need.
#pragma once

#include "core/speaker.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class VarnData;

struct SoundRequest {
    std::string name;
    double t = 0; // real seconds since the process started
    bool found = false;
};

class SoundBoard {
  public:
    explicit SoundBoard(VarnData& data);
    ~SoundBoard();

    void play(std::string_view id, double volume = 1);
    /// One of them, all equally likely; nothing for an empty list.
    void play_random(const std::vector<std::string>& ids);
    bool has_sound(std::string_view id);

    void set_loop(std::string_view id, bool on, double fade_seconds = 0);
    /// Keeps a loop at a level that follows a count; 0 or less fades it out.
    void update_sound_loop(std::string_view id, double count);
    double loop_count(std::string_view id) const;
    void stop_sound_loop(std::string_view id);
    void pause_loops(bool paused);

    void set_speaker(Speaker* speaker);
    /// The last requests, oldest first, while recording is on.
    const std::vector<SoundRequest>& play_log() const;
    void record_plays(bool record, bool print);
    bool muted = false;

    /// Forgets what was read; loops go on.
    void reload();

  private:
    struct State;
    std::unique_ptr<State> state_;
};
