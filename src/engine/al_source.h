// Owns an OpenAL source, which plays one sound at a time. If OpenAL has no more sources, this one stays silent.
#pragma once

#include <AL/al.h>
#include <utility>

class AlSource {
  public:
    AlSource();
    ~AlSource();
    AlSource(AlSource&& o) noexcept
        : id_(std::exchange(o.id_, 0)) {}

    /// Frees the OpenAL source.
    void release();
    /// Replaces the OpenAL source by a new one on the current device.
    void acquire();

    /// OpenAL's id of the source; 0 if there is none.
    ALuint id() const { return id_; }
    void set_gain(double gain) const { alSourcef(id_, AL_GAIN, ALfloat(gain)); }
    /// The value of an OpenAL property, such as `AL_SOURCE_STATE`.
    int get(ALenum property) const;
    bool playing() const { return get(AL_SOURCE_STATE) == AL_PLAYING; }

  private:
    ALuint id_ = 0;
};
