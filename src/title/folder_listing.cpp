#include "title/folder_listing.h"

#include "core/files.h"
#include "core/text.h"

#include <algorithm>
#include <filesystem>
#include <tuple>

namespace fs = std::filesystem;

namespace {
bool passes(const FileFilter& filter, const std::string& name) {
    const auto has_ending = [name = lower(name)](std::string_view ending) { return name.ends_with(ending); };
    return filter.endings.empty() || std::any_of(filter.endings.begin(), filter.endings.end(), has_ending);
}

/// Sorts folders before files, hidden entries last among their kind, and all others by name. (false < true)
auto sort_key(const FolderEntry& entry) {
    return std::tuple(!entry.is_folder, entry.name.starts_with('.'), lower(entry.name));
}
}

std::vector<FolderEntry> folder_entries(const std::string& folder, const FileFilter& filter) {
    std::vector<FolderEntry> entries;
    for (std::string& name : list_folder(folder)) {
        std::error_code ignored; // set for broken links, which are listed as files
        const bool is_folder = fs::is_directory(fs::path(folder) / name, ignored);
        if (is_folder || passes(filter, name)) entries.push_back({std::move(name), is_folder});
    }
    std::sort(entries.begin(), entries.end(),
              [](const FolderEntry& a, const FolderEntry& b) { return sort_key(a) < sort_key(b); });
    return entries;
}

std::string downloads_folder() {
    const std::string home = home_folder(), downloads = home + "/Downloads";
    std::error_code ignored; // set if there is no such folder
    return fs::is_directory(downloads, ignored) ? downloads : home;
}
