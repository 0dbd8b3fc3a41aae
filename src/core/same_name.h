// Names of systems and races are compared thousands of times in each step of a fight. This does it without a call.
#pragma once

#include <cstdint>
#include <cstring>
#include <string_view>

/// The same as `a == b`, faster for names of 4 to 16 letters: it looks at both ends, which meet in the middle.
inline bool same_name(std::string_view a, std::string_view b) {
    if (a.size() != b.size()) return false;
    const auto ends_match = [&]<class Word>(Word) {
        Word words[4];
        std::memcpy(&words[0], a.data(), sizeof(Word));
        std::memcpy(&words[1], b.data(), sizeof(Word));
        std::memcpy(&words[2], a.data() + a.size() - sizeof(Word), sizeof(Word));
        std::memcpy(&words[3], b.data() + b.size() - sizeof(Word), sizeof(Word));
        return words[0] == words[1] && words[2] == words[3];
    };
    if (a.size() >= 4 && a.size() <= 8) return ends_match(uint32_t());
    if (a.size() > 8 && a.size() <= 16) return ends_match(uint64_t());
    return a == b;
}
