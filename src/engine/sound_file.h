// Sound files, decoded whole. What is too long for that is streamed (see `ogg_reader.h`).
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Sound {
    int rate = 0;                 // frames a second
    std::vector<int16_t> samples; // left and right in turn, also of recordings with one channel
};

/// WAV or Ogg Vorbis, as the end of the path says. Without samples when the file is missing or damaged.
Sound load_sound(const std::string& path);
