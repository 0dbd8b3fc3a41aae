// Where OpenAL sends what it mixes. Only the files named `al_` and those that play know OpenAL.
#pragma once

#include <AL/alc.h>
#include <cstdint>
#include <memory>
#include <vector>

enum class AudioOutput {
    NONE,
    SPEAKERS,
    MEMORY, // whoever renders gets the samples: tests, and programs that measure
};

class AlDevice {
  public:
    static constexpr int MEMORY_RATE = 44100; // frames a second

    /// Without a sound card it stays silent.
    explicit AlDevice(AudioOutput output);

    bool silent() const { return !context_; }
    /// The sound server was ended, or the card unplugged.
    bool lost() const;
    /// Looks for a device anew. All sources and buffers must have been given back.
    void reopen();
    /// The next frames of a device in memory, left and right in turn.
    std::vector<int16_t> render(int frames);

    /// While one of these lives, changes wait, so that all of a frame are heard from the same moment on.
    class Together {
      public:
        explicit Together(const AlDevice& device)
            : context_(device.context_.get()) {
            alcSuspendContext(context_);
        }
        ~Together() { alcProcessContext(context_); }
        Together(const Together&) = delete;

      private:
        ALCcontext* context_;
    };

  private:
    void open();

    struct Closer {
        void operator()(ALCdevice* device) const { alcCloseDevice(device); }
        void operator()(ALCcontext* context) const;
    };
    AudioOutput output_;
    std::unique_ptr<ALCdevice, Closer> device_;
    std::unique_ptr<ALCcontext, Closer> context_;
};
