// A hash for texts (FNV-1a), the same in every build and on every machine: it can seed generators and be saved.
#pragma once

#include <cstdint>
#include <string_view>

constexpr uint64_t hash64(std::string_view text) {
    uint64_t hash = 14695981039346656037ULL;
    for (char c : text) hash = (hash ^ uint8_t(c)) * 1099511628211ULL;
    return hash;
}
