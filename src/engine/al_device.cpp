#include "engine/al_device.h"

#include "core/files.h"
#include "core/log.h"
#include "engine/sound_server.h"

#include <AL/alext.h>
#include <algorithm>
#include <cstdlib>
#include <dlfcn.h>
#include <string>

namespace {
template <class Function> Function extension(const char* name) {
    return reinterpret_cast<Function>(alcGetProcAddress(nullptr, name));
}

ALCdevice* open_memory() {
    const auto open = extension<LPALCLOOPBACKOPENDEVICESOFT>("alcLoopbackOpenDeviceSOFT");
    return open ? open(nullptr) : nullptr;
}

#ifdef __linux__
bool has_card() {
    const std::vector<std::string> names = list_folder("/proc/asound"); // "cards", and "card0" for the first
    return std::any_of(names.begin(), names.end(),
                       [](const std::string& name) { return name.starts_with("card") && name != "cards"; });
}

/// The cards' library says on the player's console why one cannot be opened. Once is enough, for we go on asking.
void say_nothing(const char*, int, const char*, int, const char*, ...) {}
void hush_alsa() {
    void* alsa = dlopen("libasound.so.2", RTLD_LAZY | RTLD_NOLOAD);
    void* set_listener = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr;
    if (set_listener) reinterpret_cast<int (*)(decltype(&say_nothing))>(set_listener)(say_nothing);
}

ALCdevice* open_speakers() {
    if (!has_card()) {
        if (!has_sound_server()) return nullptr; // OpenAL looks for one only once, and one may come
        setenv("ALSOFT_DRIVERS", "pulse", 0);    // looking for a card would make its library complain
    }
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    setenv("ALSOFT_CONF", (program_folder() + "/data/openal.conf").c_str(), 0); // a file of the player's own stays
    ALCdevice* device = alcOpenDevice(nullptr);
    if (!device) hush_alsa();
    return device;
}
#else
ALCdevice* open_speakers() { return alcOpenDevice(nullptr); }
#endif
}

void AlDevice::Closer::operator()(ALCcontext* context) const {
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
}

AlDevice::AlDevice(AudioOutput output)
    : output_(output) {
    if (output == AudioOutput::NONE) return;
    open();
    if (silent()) log_info("no sound: found nothing to play it on");
}

bool AlDevice::lost() const {
    ALCint connected = 1; // stays so where nobody can tell
    if (device_) alcGetIntegerv(device_.get(), ALC_CONNECTED, 1, &connected);
    return !device_ || !connected;
}

void AlDevice::reopen() {
    context_.reset();
    device_.reset();
    open();
}

void AlDevice::open() {
    const bool in_memory = output_ == AudioOutput::MEMORY;
    device_.reset(in_memory ? open_memory() : open_speakers());
    const ALCint memory_format[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY, MEMORY_RATE, 0};
    if (device_) context_.reset(alcCreateContext(device_.get(), in_memory ? memory_format : nullptr));
    if (context_) alcMakeContextCurrent(context_.get());
}

std::vector<int16_t> AlDevice::render(int frames) {
    std::vector<int16_t> samples(size_t(frames) * 2);
    static const auto render_samples = extension<LPALCRENDERSAMPLESSOFT>("alcRenderSamplesSOFT");
    if (context_ && output_ == AudioOutput::MEMORY) render_samples(device_.get(), samples.data(), frames);
    return samples;
}
