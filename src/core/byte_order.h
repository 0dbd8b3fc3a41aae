// Functions to read unsigned numbers of 16 or 32 bits, big-endian ("be") or little-endian ("le"). The caller must make
// sure that there are enough bytes.
#pragma once

#include <cstdint>

constexpr uint32_t be16(const uint8_t* b) { return uint32_t(b[0]) << 8 | b[1]; }
constexpr uint32_t be32(const uint8_t* b) { return be16(b) << 16 | be16(b + 2); }
constexpr uint32_t le16(const uint8_t* b) { return uint32_t(b[1]) << 8 | b[0]; }
constexpr uint32_t le32(const uint8_t* b) { return le16(b + 2) << 16 | le16(b); }
