#include "engine/sound_file.h"

#include "core/byte_order.h"
#include "core/files.h"
#include "core/text.h"
#include "core/wav_file.h"
#include "engine/ogg_reader.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <string_view>

namespace {
constexpr int LONGEST_SECONDS = 120; // the rest of a longer effect is left out

/// How the samples of a WAV file lie in its bytes.
struct WavFormat {
    int channels = 0, rate = 0, sample_bytes = 0;
    bool real = false; // numbers from -1 to 1

    bool usable() const {
        return channels > 0 && rate >= LOWEST_RATE && rate <= HIGHEST_RATE && sample_bytes > 0 && sample_bytes <= 4;
    }
    int frame_bytes() const { return channels * sample_bytes; }
    /// The upper two bytes of whole numbers; a single byte counts from 128.
    int16_t sample(const uint8_t* at) const {
        if (real) {
            const uint32_t bits = le32(at);
            float value = 0;
            std::memcpy(&value, &bits, sizeof value);
            return int16_t(std::isfinite(value) ? std::clamp(value, -1.0f, 1.0f) * INT16_MAX : 0);
        }
        return sample_bytes == 1 ? int16_t((*at - 128) * 256) : int16_t(le16(at + sample_bytes - 2));
    }
};

WavFormat read_format(std::string_view chunk) {
    constexpr uint32_t PLAIN = 1, REAL = 3, EXTENDED = 0xFFFE; // the extended head tells the real kind further on
    constexpr size_t HEAD = 16, KIND_IN_EXTENDED = 24;
    const auto* bytes = reinterpret_cast<const uint8_t*>(chunk.data());
    if (chunk.size() < HEAD) return {};
    uint32_t kind = le16(bytes);
    if (kind == EXTENDED && chunk.size() >= KIND_IN_EXTENDED + 2) kind = le16(bytes + KIND_IN_EXTENDED);
    const uint32_t rate = std::min<uint32_t>(le32(bytes + 4), HIGHEST_RATE + 1), bits = le16(bytes + 14);
    if (kind == REAL ? bits != 32 : kind != PLAIN || bits % 8) return {};
    return {int(le16(bytes + 2)), int(rate), int(bits / 8), kind == REAL};
}

Sound read_samples(std::string_view chunk, const WavFormat& format) {
    Sound sound{format.rate, {}};
    const size_t frames = std::min(chunk.size() / size_t(format.frame_bytes()), size_t(format.rate) * LONGEST_SECONDS);
    sound.samples.reserve(frames * 2);
    const auto* at = reinterpret_cast<const uint8_t*>(chunk.data());
    for (size_t i = 0; i < frames; ++i, at += format.frame_bytes()) {
        sound.samples.push_back(format.sample(at));
        sound.samples.push_back(format.channels == 1 ? sound.samples.back() : format.sample(at + format.sample_bytes));
    }
    return sound;
}

/// `wav` ends with its last whole chunk.
Sound read_wav(std::string_view wav) {
    constexpr size_t RIFF_HEAD = 12, CHUNK_HEAD = 8;
    if (wav.size() < RIFF_HEAD || !wav.starts_with("RIFF") || wav.substr(8, 4) != "WAVE") return {};
    WavFormat format;
    for (size_t at = RIFF_HEAD; at + CHUNK_HEAD <= wav.size();) {
        const size_t size = le32(reinterpret_cast<const uint8_t*>(wav.data()) + at + 4);
        const std::string_view name = wav.substr(at, 4), content = wav.substr(at + CHUNK_HEAD, size);
        if (name == "fmt ") format = read_format(content);
        if (name == "data") return format.usable() ? read_samples(content, format) : Sound();
        at += CHUNK_HEAD + size + size % 2;
    }
    return {};
}

Sound read_ogg(const std::string& path) {
    OggReader reader(path);
    Sound sound{reader.rate(), {}};
    reader.read(sound.samples, reader.rate() * LONGEST_SECONDS);
    return sound;
}
}

Sound load_sound(const std::string& path) {
    if (lower(path).ends_with(".ogg")) return read_ogg(path);
    const auto file = read_file(path);
    return file ? read_wav(trimmed_wav(*file)) : Sound();
}
