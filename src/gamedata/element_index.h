// The blueprints, lists and animations of one text by their names, found in a single pass over its tags.
#pragma once

#include "gamedata/markup.h"

#include <string_view>
#include <unordered_map>
#include <vector>

struct NamedElement {
    Attrs attrs;
    std::string_view content;
    size_t begin = 0; // of its opening tag in the text
};

class ElementIndex {
  public:
    ElementIndex() = default;
    /// `text` must outlive the index.
    explicit ElementIndex(std::string_view text);

    /// The first element of that tag with that name; none when there is none.
    const NamedElement* find(std::string_view tag, std::string_view name) const;
    /// The last one that begins before `position`, else the first.
    const NamedElement* find_before(std::string_view tag, std::string_view name, size_t position) const;

  private:
    struct Key {
        std::string_view tag;
        std::string_view name;
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        size_t operator()(const Key& key) const;
    };
    struct Entry {
        NamedElement element;
        int next = -1; // with the same tag and name
    };
    struct Row {
        int first = -1;
        int last = -1;
    };

    void add(const Key& key, const NamedElement& element);

    std::vector<Entry> entries_;
    std::unordered_map<Key, Row, Hash> rows_;
};
