// Records what games look and sound like: a hash for each window, of everything that was drawn while it was open and of
// the sounds that were played, but not of the music.
#pragma once

#include <cstdint>
#include <map>
#include <string>

class Tree;

class ScreenRecord {
  public:
    /// Call after each frame: adds what it drew, and the sounds since the last call, to the hash of this window. Sounds
    /// only count if `SoundBoard::record_plays` is on.
    void add(const std::string& window, const Tree& tree);
    /// A line for each window: its name, the number of frames, and the hash.
    std::string text() const;

  private:
    struct Window {
        int frames = 0;
        uint64_t hash = 0;
    };
    std::map<std::string, Window> windows_;
    double last_sound_ = -1; // `SoundRequest::t` of the last sound that was added
};
