// Plays sound effects, as many at a time as are asked for. Each file is decoded once, beside the running game, and
// kept: a new one is heard a frame or two late rather than holding the game up.
#pragma once

#include "core/speaker.h"
#include "engine/al_source.h"

#include <list>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>

class SoundEffects : public Speaker {
  public:
    /// `in_step`: files are decoded when they are first heard, so that tests hear the same every time.
    explicit SoundEffects(bool in_step);
    ~SoundEffects() override;

    bool can_play(const std::string& file) override;
    void play(const std::string& file, double volume) override;
    void start_loop(const std::string& id, const std::string& file, double volume) override;
    void set_loop_volume(const std::string& id, double volume) override;
    void pause_loop(const std::string& id, bool paused) override;
    void stop_loop(const std::string& id, double fade) override;

    void update(double seconds, double bus_gain);
    /// Gives back all that belongs to the sound card. Loops begin anew on the next one.
    void leave_device();
    /// The files may have changed. What plays goes on.
    void forget_files() { recordings_.clear(); }

  private:
    class Recording;
    struct Voice {
        std::string file;
        std::shared_ptr<Recording> recording; // none before the next update
        std::string loop;                     // its id; empty for what plays once
        double volume = 1;                    // 1 as recorded
        bool paused = false;                  // asked for; the source follows once it is silent
        double paused_seconds = 0;            // since then
        double fade_seconds = 0;              // above 0: it is being stopped
        double fade = 1;                      // what is left of its loudness
        std::optional<AlSource> source;       // none until the recording is decoded
    };
    Voice* loop(const std::string& id);
    std::shared_ptr<Recording> recording(const std::string& file);
    /// False once it is over.
    bool step(Voice& voice, double seconds, double bus_gain);
    static bool start(Voice& voice);

    bool in_step_;
    std::unordered_map<std::string, std::shared_ptr<Recording>> recordings_; // by file
    std::list<Voice> voices_; // a source must be gone before its recording, so none of them is ever moved
};
