#include "core/wav_file.h"

#include "core/byte_order.h"

#include <cstdint>
#include <string_view>

namespace {
constexpr uint64_t RIFF_HEAD = 12, CHUNK_HEAD = 8;

void put_le32(std::string& file, uint64_t at, uint64_t value) {
    for (int i = 0; i < 4; ++i) file[size_t(at) + size_t(i)] = char(value >> (8 * i));
}

/// Whoever recorded this chunk never came back to write its length: it reaches to the end of the file.
bool has_no_length(std::string_view file, uint64_t chunk, uint64_t size) {
    const uint64_t rest = file.size() - chunk - CHUNK_HEAD;
    if (file.substr(chunk, 4) != "data") return false;
    return size > rest || (size == 0 && rest > 0 && file.substr(chunk + CHUNK_HEAD, 4) != "LIST");
}
}

std::string trimmed_wav(std::string file) {
    uint64_t end = RIFF_HEAD;
    bool changed = false;
    while (end + CHUNK_HEAD <= file.size()) {
        uint64_t size = le32(reinterpret_cast<const uint8_t*>(file.data()) + end + 4);
        if (has_no_length(file, end, size)) {
            size = file.size() - end - CHUNK_HEAD;
            put_le32(file, end + 4, size);
            changed = true;
        }
        if (end + CHUNK_HEAD + size > file.size()) break;
        end += CHUNK_HEAD + size + size % 2; // chunks begin at even places
    }
    if (end >= file.size() && !changed) return file;
    if (end < file.size()) file.resize(end);
    put_le32(file, 4, file.size() - CHUNK_HEAD);
    return file;
}
