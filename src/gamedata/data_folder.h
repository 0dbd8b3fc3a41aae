// Where the player's copy of the game data lies.
#pragma once

#include <string>
#include <string_view>

/// The files without which a folder is no game data, and an archive none either.
inline constexpr std::string_view REQUIRED_FILES[] = {"data/blueprints.xml", "data/sounds.xml"};
/// Written last into an unpacked folder.
inline constexpr std::string_view EXTRACTION_MARKER = ".halcyra_extracted";

/// The folder that the data setup unpacks into.
std::string user_data_dir();
/// Why a folder cannot be used; empty when it can.
std::string data_problem(const std::string& folder);

struct FoundFolder {
    std::string root;    // absolute and without detours; empty when no folder can be used
    std::string problem; // of the first folder that was there but could not be used
    bool sample = false; // it is the sample game's
};
/// A path as a player types it, made whole: "~/" is the home folder, which only some shells know in the middle of a word.
std::string typed_path(std::string_view path);

/// Asks the environment (`VARN_DATA`), then looks beside the program, then in the player's own folder. Whoever has no
/// data of their own plays the sample game; but it hides no folder that was named or damaged.
FoundFolder find_data_folder();
