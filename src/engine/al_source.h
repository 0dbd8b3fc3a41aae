// One of the things that OpenAL plays at the same time. When it has no more of them, this one stays silent.
#pragma once

#include <AL/al.h>
#include <utility>

class AlSource {
  public:
    AlSource();
    ~AlSource();
    AlSource(AlSource&& o) noexcept
        : id_(std::exchange(o.id_, 0)) {}

    /// Gives back its part of the sound card.
    void let_go();
    /// Takes a new one, of the card that is there now.
    void take();

    ALuint id() const { return id_; }
    void set_gain(double gain) const { alSourcef(id_, AL_GAIN, ALfloat(gain)); }
    int get(ALenum what) const;
    bool playing() const { return get(AL_SOURCE_STATE) == AL_PLAYING; }

  private:
    ALuint id_ = 0;
};
