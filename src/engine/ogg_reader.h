// An Ogg Vorbis file, decoded piece by piece.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Rates beyond these, in frames a second, are damage.
inline constexpr int LOWEST_RATE = 4000;
inline constexpr int HIGHEST_RATE = 192000;

class OggReader {
  public:
    explicit OggReader(const std::string& path);
    ~OggReader();
    OggReader(OggReader&&) noexcept;
    OggReader& operator=(OggReader&&) noexcept;

    /// Frames a second; 0 when the file is missing or cannot be decoded.
    int rate() const { return rate_; }
    /// Appends the next frames, left and right in turn. How many; fewer than asked only at the end.
    int read(std::vector<int16_t>& to, int frames);
    void rewind();

  private:
    struct File;
    std::unique_ptr<File> file_;
    int rate_ = 0;
};
