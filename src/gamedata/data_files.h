// The texts of the data folder. Each file is read, filtered, freed of comments and indexed once, when it is first asked
// for.
#pragma once

#include "gamedata/element_index.h"
#include "gamedata/text_map.h"

#include <optional>
#include <string>
#include <string_view>

class DataFiles {
  public:
    /// Empty while no folder is known: then no file of the game data is found.
    std::string root;

    /// See `VarnData`. A file whose name is written in other case is found as well, and one that the game lacks below
    /// the program's own `data`.
    std::string path_of(std::string_view path);
    const std::string& text(std::string_view path);
    const std::string& bare_text(std::string_view path);
    const ElementIndex& index(std::string_view path);
    void clear() { files_.clear(); }

  private:
    struct File {
        std::string text;
        std::optional<std::string> bare;
        std::optional<ElementIndex> index;
    };
    File& file(std::string_view path);

    TextMap<File> files_;
    std::optional<TextMap<std::string>> names_; // in any case; made when a file is missed for the first time
};
