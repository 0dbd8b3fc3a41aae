#include "core/wav_file.h"

#include "core/byte_order.h"

#include <cstdint>

std::string trimmed_wav(std::string file) {
    constexpr uint64_t RIFF_HEAD = 12, CHUNK_HEAD = 8;
    const auto* bytes = reinterpret_cast<const uint8_t*>(file.data());
    uint64_t end = RIFF_HEAD;
    while (end + CHUNK_HEAD <= file.size()) {
        const uint64_t size = le32(bytes + end + 4);
        if (end + CHUNK_HEAD + size > file.size()) break;
        end += CHUNK_HEAD + size + size % 2; // chunks begin at even places
    }
    if (end >= file.size()) return file;
    file.resize(end);
    for (int i = 0; i < 4; ++i) file[size_t(4 + i)] = char((end - CHUNK_HEAD) >> (8 * i));
    return file;
}
