// Whatever makes sound effects audible: the engine's audio, or a recorder in tests.
#pragma once

#include <string>

class Speaker {
  public:
    virtual ~Speaker() = default;
    /// Whether the whole file can be decoded. It may take as long as that does.
    virtual bool can_play(const std::string&) { return true; }
    /// `file` lies on disk, WAV (see `core/wav_file.h`) or Ogg; `volume` from 0 up, 1 as recorded.
    virtual void play(const std::string& file, double volume) = 0;
    /// Repeats until it is stopped.
    virtual void start_loop(const std::string& id, const std::string& file, double volume) = 0;
    virtual void set_loop_volume(const std::string& id, double volume) = 0;
    virtual void pause_loop(const std::string& id, bool paused) = 0;
    /// Falls silent over `fade` seconds.
    virtual void stop_loop(const std::string& id, double fade) = 0;
};
