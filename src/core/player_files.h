// The files that a player would miss: campaigns, profiles, options. They lie in `user_folder()`.
//
// One window has them at a time. A second one plays, and writes nothing.
#pragma once

#include <optional>
#include <string>
#include <string_view>

class PlayerFiles {
  public:
    /// No file of ours comes near it; larger ones are neither read nor written.
    static constexpr size_t LARGEST = 16 << 20; // bytes
    /// Stays in the folder, also when there is nothing else.
    static constexpr std::string_view LOCK = "in_use.lock";

    PlayerFiles() = default;
    ~PlayerFiles();
    PlayerFiles(const PlayerFiles&) = delete;

    /// To be called once, by a program with a window. Removes what a killed program left half written. False when the
    /// files are another window's.
    bool claim();
    bool ours() const { return ours_; }

  private:
    bool ours_ = true; // tests and tools are alone
    int lock_ = -1;    // a file descriptor: the system lets go of it with the program, however that ends
};

/// Those of the running program (see `core/services.h`).
PlayerFiles& player_files();

/// Like `read_file`.
std::optional<std::string> read_player_file(const std::string& path);
/// Like `write_file`. `problem` stays empty when the files are another window's.
bool write_player_file(const std::string& path, std::string_view bytes, std::string& problem);
/// The same, and the player is told when it fails: `what` ("Your profile"), and why.
bool write_or_tell(const std::string& path, std::string_view bytes, std::string_view what);
/// Keeps a copy of a damaged file as "PATH.damaged", before anything writes over it.
void keep_damaged(const std::string& path);
