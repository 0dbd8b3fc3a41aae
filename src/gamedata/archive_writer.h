// Writes data archives, as the player's `varn.dat` is one.
//
//     ArchiveWriter archive("varn.dat", ArchiveFormat::PKG, {"data/sounds.xml"});
//     std::string problem = archive.add("<VARN/>");
//     if (problem.empty()) problem = archive.finish();
#pragma once

#include "gamedata/data_archive.h"

#include <fstream>
#include <string>
#include <vector>

enum class ArchiveFormat { PKG, LEGACY };

/// What goes wrong is answered in words, all good things with an empty text.
class ArchiveWriter {
  public:
    /// The names of all files, in the order in which their bytes will come.
    ArchiveWriter(const std::string& path, ArchiveFormat format, const std::vector<std::string>& names);

    /// False when there is no place to write to.
    bool writable() const { return bool(out_); }
    /// The next file. A small one may still wait to be written when this returns.
    std::string add(std::string bytes);
    /// Once all files are in it; before that, nobody can read the archive.
    std::string finish();

  private:
    std::string index() const;

    std::string path_;
    ArchiveFormat format_;
    std::vector<ArchiveEntry> files_;
    size_t added_ = 0;
    std::ofstream out_;
};

/// Packs all files below the folder, hidden ones left out: for trying the data setup without the player's copy.
std::string pack_folder(const std::string& folder, const std::string& archive, ArchiveFormat format);
