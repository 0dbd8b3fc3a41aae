// Packs a folder into a data archive, as the player's `varn.dat` is one: for trying the data setup without the player's
// copy.
#pragma once

#include <string>

enum class ArchiveFormat { PKG, LEGACY };

/// Packs all files below the folder, hidden ones left out. What went wrong, or an empty text.
std::string pack_folder(const std::string& folder, const std::string& archive, ArchiveFormat format);
