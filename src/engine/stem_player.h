// Plays a piece of music that consists of stems: streamed files that start together and stay in step to the sample,
// each with its own gain. A shorter one is silent until the longest ends; only then does a loop begin anew.
#pragma once

#include "engine/al_source.h"
#include "engine/ogg_reader.h"

#include <cstdint>
#include <string>
#include <vector>

class StemPlayer {
  public:
    /// Files that cannot be decoded stay silent.
    StemPlayer(const std::vector<std::string>& files, bool loops);
    ~StemPlayer();
    StemPlayer(const StemPlayer&) = delete;

    /// False when the first file cannot be decoded.
    bool usable() const { return stems_[0].rate > 0; }
    /// Counts from the next update on. A stem that is not there stays silent.
    void set_gain(size_t stem, double gain) {
        if (stem < stems_.size()) stems_[stem].gain = gain;
    }
    /// All stems are over. A loop never is.
    bool ended() const { return ended_; }

    void update(double bus_gain);
    /// Gives back all that belongs to the sound card, and goes on with another one: a moment later in the music.
    void leave_device();
    void join_device();

  private:
    struct Stem {
        OggReader reader;
        int rate = 0; // frames a second
        AlSource source;
        std::vector<ALuint> buffers; // that are free
        double gain = 1;
        std::vector<int16_t> samples; // the next piece
    };
    void take_back_buffers();
    /// Silence follows a stem that is over. The seconds of the piece; 0 when all are over.
    double decode_piece();
    void queue_pieces();
    static void queue(Stem& stem);
    void start();
    void stop();

    std::vector<Stem> stems_;
    bool loops_;
    bool started_ = false;
    bool at_end_ = false; // everything is queued
    bool ended_ = false;
};
