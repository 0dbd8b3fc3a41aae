// Numbers in the texts of the game data.
#pragma once

#include <concepts>
#include <string>
#include <string_view>

struct WeaponBlueprint;

/// As players read it: "2", "0.5", "12.3457".
std::string number_word(double value);

/// What a text shows in one of its places.
class TextValue {
  public:
    TextValue(std::string text = "")
        : text_(std::move(text)) {}
    TextValue(const char* text)
        : text_(text) {}
    TextValue(std::string_view text)
        : text_(text) {}
    template <std::integral T>
    TextValue(T number)
        : text_(std::to_string(number)) {}
    TextValue(double number)
        : text_(number_word(number)) {}

    operator std::string_view() const { return text_; }

  private:
    std::string text_;
};

/// A text with the values in its places `\1` and `\2`.
std::string filled_in(std::string_view text, const TextValue& first, const TextValue& second);
/// The text of an id with its line breaks, and with the values in its places `\1` and `\2`.
std::string filled_text(std::string_view id, const TextValue& first = {}, const TextValue& second = {});

/// The shots of a flak weapon that do damage: the others are for show.
int damaging_shots(const WeaponBlueprint& weapon);
