// Everything that is heard: sound effects and music, each on a bus of its own below the master.
//
//     audio().sfx.decibels = -6;
//     varn_data().sounds().set_speaker(audio().speaker());
//     const auto music = audio().play_stems({"calm.ogg", "battle.ogg"}, true);
//     music->set_gain(1, 0);                 // the battle is silent, and stays in step
//
// Without a sound card, and in tests that don't ask for one, everything is accepted and nothing is heard; one that comes
// later is found.
#pragma once

#include "core/speaker.h"
#include "engine/al_device.h"
#include "engine/stem_player.h"

#include <memory>
#include <string>
#include <vector>

class SoundEffects;

/// Plain values; a change counts from the next update on.
struct AudioBus {
    double decibels = 0;
    bool muted = false;

    /// What its sounds are multiplied with.
    double gain() const;
};

class Audio {
  public:
    explicit Audio(AudioOutput output = AudioOutput::NONE);
    ~Audio();

    AudioBus master, music, sfx;

    /// What plays sound effects; none for `AudioOutput::NONE`.
    Speaker* speaker();
    /// The files of the effects may have changed: decodes them anew.
    void forget_files();
    /// Plays for as long as somebody holds it. None when there is nothing to hear: for `AudioOutput::NONE`, or when the
    /// first file cannot be decoded.
    std::shared_ptr<StemPlayer> play_stems(const std::vector<std::string>& files, bool loops);

    /// Once a frame, after all that asks for sounds.
    void update(double seconds);
    /// What `update` does while there is no device, or when its sound server was ended or it was unplugged: all goes on with
    /// what is there now.
    void reopen();
    /// The next frames of `AudioOutput::MEMORY`, left and right in turn.
    std::vector<int16_t> render(int frames) { return device_.render(frames); }

  private:
    AlDevice device_;
    std::unique_ptr<SoundEffects> effects_; // gone before the device
    std::vector<std::weak_ptr<StemPlayer>> stems_;
    double until_look_ = 0; // seconds, at whether a device is there
};

/// The audio of the running program (see `core/services.h`).
Audio& audio();
