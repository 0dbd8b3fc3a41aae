// What everybody does with texts. Texts are UTF-8; characters are counted, not bytes.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// Without white space at both ends.
std::string_view trim(std::string_view text);
/// The pieces between separators, empty ones included. They look into `text`: keep it alive.
std::vector<std::string_view> split(std::string_view text, std::string_view separator);
template <class Texts> std::string join(const Texts& texts, std::string_view separator) {
    std::string result;
    bool first = true;
    for (const auto& text : texts) {
        if (!first) result += separator;
        result += text;
        first = false;
    }
    return result;
}
std::string replace_all(std::string_view text, std::string_view from, std::string_view to);
/// Only the letters A to Z change, in every locale.
std::string lower(std::string_view text);
std::string upper(std::string_view text);

/// The text in lines of whole words, each as long as `fits` allows; a single word may be longer. "\n" ends a line.
std::vector<std::string> wrap_words(std::string_view text, const std::function<bool(std::string_view)>& fits);

/// How many characters the text shows; a byte that belongs to none counts as one.
int char_count(std::string_view text);
/// The character at byte `at`, which moves on behind it; U+FFFD for a broken one. `at` must lie inside the text.
char32_t next_char(std::string_view text, size_t& at);
void append_char(std::string& text, char32_t character);
/// Up to `count` characters from character `from` on.
std::string_view char_slice(std::string_view text, int from, int count);

/// The whole-number part of a text from outside: the digits before any decimal point, other characters ignored,
/// negative when a minus sign comes before the first digit. 0 without digits; the nearest int when it is too large.
int parse_int(std::string_view text);
/// The decimal number at the start of a text, 0 when there is none. Always finite.
double parse_real(std::string_view text);
/// The whole text as a number; false when anything else stands in it.
bool read_number(std::string_view text, double& value);
bool read_number(std::string_view text, int& value);
/// The shortest text that reads back as the same number.
std::string number_text(double value);
