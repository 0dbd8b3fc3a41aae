// How the game data is read: not as XML but by searching for tags, because the files of players and mods are not
// always well-formed. The text has no comments any more (`strip_comments`); names are case-sensitive, only values in
// double quotes count, and entities stay as written until `decoded`. All other results are views into the text that was
// searched.
#pragma once

#include "core/text.h"
#include "core/vec2.h"

#include <string>
#include <string_view>
#include <vector>

/// The text without its comments. One that is never closed stays.
std::string strip_comments(std::string_view text);
/// The text without every span from `open` to the nearest `close` behind it.
std::string strip_spans(std::string_view text, std::string_view open, std::string_view close);

/// What the text of an element says: "&quot;", "&#233;" and the like are the signs they stand for.
std::string decoded(std::string_view text);
/// A number of the file, or `otherwise` when it lies outside of what makes sense.
inline int within(int value, int from, int to, int otherwise) {
    return value >= from && value <= to ? value : otherwise;
}

/// Steps to the next name="value" from `from` on; false at the end. Names are of letters, digits, "_" and `more`.
bool next_attr(std::string_view body, size_t& from, std::string_view& name, std::string_view& value,
               std::string_view more = "");

/// What stands between the name of an opening tag and its end: name="value", name="value"...
class Attrs {
  public:
    Attrs() = default;
    explicit Attrs(std::string_view body)
        : body_(body) {}

    /// Whether there was such a tag at all.
    explicit operator bool() const { return body_.data() != nullptr; }
    /// Empty when there is none. Of two with one name the later counts.
    std::string_view operator[](std::string_view name) const;
    bool has(std::string_view name) const { return find(name).data() != nullptr; }
    int whole(std::string_view name, int otherwise = 0) const;
    double real(std::string_view name, double otherwise = 0) const;
    bool flag(std::string_view name, bool otherwise = false) const;
    Vec2 point(std::string_view x = "x", std::string_view y = "y") const { return {real(x), real(y)}; }
    bool next(size_t& from, std::string_view& name, std::string_view& value) const {
        return next_attr(body_, from, name, value);
    }

  private:
    std::string_view find(std::string_view name) const;

    std::string_view body_;
};

/// Without its ">" up to here it is no tag; bytes.
inline constexpr size_t LONGEST_TAG = 64 * 1024;

struct Tag {
    std::string_view name;
    Attrs attrs;
    size_t begin = 0; // of its "<" in the text
    size_t end = 0;   // behind its ">"
    bool closing = false;
    bool self_closing = false;
};

/// Steps to the next tag from `from` on; false at the end.
bool next_tag(std::string_view text, size_t& from, Tag& tag);

/// An element whose content runs to the first closing tag of its name, whatever lies between.
struct Element {
    std::string_view name;
    Attrs attrs;
    std::string_view content;
};

/// The pairs of opening and closing tag in order, one after the other; those inside an element are not listed.
std::vector<Element> elements(std::string_view block, std::string_view name);
std::vector<Element> elements(std::string_view block);
/// All opening and self-closing tags of that name, at any depth.
std::vector<Attrs> tags(std::string_view block, std::string_view name);

/// The trimmed content of the first element of that name; empty when there is none.
std::string_view tag_value(std::string_view block, std::string_view name);
/// The untrimmed content.
std::string_view tag_content(std::string_view block, std::string_view name);
/// The attributes of the first opening or self-closing tag of that name.
Attrs tag_attrs(std::string_view block, std::string_view name);

/// The plain fields of one element: <cost>50</cost>. Missing ones are empty or 0.
struct Fields {
    std::string_view content;

    std::string text(std::string_view tag) const { return std::string(tag_value(content, tag)); }
    int whole(std::string_view tag) const { return parse_int(tag_value(content, tag)); }
    double real(std::string_view tag) const { return parse_real(tag_value(content, tag)); }
    bool is(std::string_view tag, std::string_view value) const { return tag_value(content, tag) == value; }
};
