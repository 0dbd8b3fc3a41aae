// What a folder offers to somebody who looks for a file.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct FileFilter {
    std::string_view text_id;              // of its button
    std::vector<std::string_view> endings; // any file when there are none
};

struct FolderEntry {
    std::string name;
    bool is_folder = false;
    bool operator==(const FolderEntry&) const = default;
};

/// Folders first, hidden ones last among their kind, in the order of the alphabet.
std::vector<FolderEntry> folder_entries(const std::string& folder, const FileFilter& filter);
/// The folder of the user's downloads, or else the user's own.
std::string downloads_folder();
