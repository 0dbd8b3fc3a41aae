// The player's data archive, open for reading: which files it holds and where their bytes lie. It knows two formats,
// one with an index and compressed files ("pkg"), and an older one without. Nothing that the index says is believed
// before it was checked against the length of the file.
#pragma once

#include <cstdint>
#include <cstdio>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct ArchiveEntry {
    std::string name;      // "/" between folders
    uint64_t offset = 0;   // of its first byte in the archive
    uint64_t size = 0;     // bytes in the archive
    uint64_t unpacked = 0; // bytes of the file itself
    bool deflate = false;  // compressed, in zlib's format
};

class DataArchive {
  public:
    static constexpr uint32_t MAX_ENTRIES = 200'000;

    /// Opens the archive and reads its index. What is wrong with it, in words for the player; empty when it is good.
    std::string open(const std::string& path);
    void close() { file_.reset(); }

    /// "pkg" or "legacy"; empty before a format was recognised.
    const std::string& format() const { return format_; }
    const std::vector<ArchiveEntry>& entries() const { return entries_; }
    /// Of all files when they are unpacked.
    uint64_t total_bytes() const { return total_bytes_; }
    bool has(std::string_view name) const;
    /// Fills the whole span with the bytes from `offset` on; false when there are not so many.
    bool read(uint64_t offset, std::span<uint8_t> into);

    /// Whether a name is one of a file inside the folder that everything is unpacked into.
    static bool safe_name(std::string_view name);

  private:
    struct Close {
        void operator()(std::FILE* file) const { std::fclose(file); }
    };

    std::string read_pkg_index();
    std::string add_pkg_entry(const uint8_t* record, std::string_view paths);
    std::string read_legacy_index();
    std::string add_legacy_entry(uint64_t offset);
    /// False when all names together are longer than those of any real archive.
    bool add(ArchiveEntry entry);

    std::unique_ptr<std::FILE, Close> file_;
    uint64_t position_ = 0;
    uint64_t length_ = 0;
    std::string format_;
    std::vector<ArchiveEntry> entries_;
    uint64_t name_bytes_ = 0;
    uint64_t total_bytes_ = 0;
};
