// What follows the name of a switch of the command line: "enemy:shields:2@1.5". Parts lie between colons, and the
// moment at which it acts behind the last "@".
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SwitchValue {
  public:
    explicit SwitchValue(std::string_view given);

    /// Without the moment.
    const std::string& text() const { return text_; }
    int size() const { return int(parts_.size()); }
    /// Empty where there is none.
    std::string_view part(int index) const;
    /// `otherwise` only where there is no such part: anything but a number is 0.
    int number(int index = 0, int otherwise = 0) const;
    double real(int index = 0) const;
    /// Seconds after the start of the battle.
    const std::optional<double>& at() const { return at_; }

  private:
    std::string text_;
    std::vector<std::string> parts_;
    std::optional<double> at_;
};
