// The switches that the user gave: the arguments after "--", or all of them when there is no "--".
//
//     if (command_line().has("--calm"_switch)) ...
//     const int seed = command_line().number("--seed="_switch, 0);
//
// Whoever reads a switch makes it known by that: the game warns of all others. One that players want stands in
// `ombrel/usage.cpp`, too; one that stages a moment is a row of a table in `game_screen/staging`.
#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class CommandLine {
  public:
    CommandLine() = default;
    CommandLine(int count, const char* const* args);
    explicit CommandLine(std::vector<std::string> args)
        : args_(std::move(args)) {}

    const std::vector<std::string>& args() const { return args_; }
    /// Tests give themselves the switches they need.
    void set(std::vector<std::string> args) { args_ = std::move(args); }

    bool has(std::string_view name) const;
    bool has_prefix(std::string_view prefix) const;
    /// What follows "--name=", the last time it was given.
    std::optional<std::string_view> value(std::string_view prefix) const;
    /// What follows "--name=", each time it was given.
    std::vector<std::string_view> values(std::string_view prefix) const;
    /// A number after "--name="; anything else gets a warning, and `otherwise` holds.
    int number(std::string_view prefix, int otherwise) const;
    double number(std::string_view prefix, double otherwise) const;

  private:
    std::vector<std::string> args_;
};

/// The switches of the running program (see `core/services.h`).
CommandLine& command_line();

/// A switch that the program knows. "--calm" stands alone, behind "--seed=" is a value, and behind "--pause[=]" may be one,
/// or a moment: "--pause", "--pause=yes", "--pause@2".
class Switch {
  public:
    enum Kind { PLAIN, NEUTRAL }; // neutral ones say nothing about where the program starts

    /// For constants: all must be there before `main` begins.
    Switch(const char* name, Kind kind = PLAIN);
    Switch(const Switch&) = delete;

    operator std::string_view() const { return name_; }
    /// None when the argument is another switch.
    std::optional<std::string_view> value_in(std::string_view argument) const;
    Kind kind() const { return kind_; }

  private:
    std::string_view name_;
    Kind kind_;
};

bool is_neutral_switch(std::string_view argument);
void warn_of_unknown_switches(const std::vector<std::string>& arguments);

// "--calm"_switch and "--calm"_neutral: one object for each text that stands somewhere, made when the program starts.
template <size_t SIZE> struct SwitchText {
    consteval SwitchText(const char (&text)[SIZE]) { std::copy_n(text, SIZE, letters); }
    char letters[SIZE];
};
template <SwitchText TEXT, Switch::Kind KIND> inline const Switch NAMED_SWITCH{TEXT.letters, KIND};
template <SwitchText TEXT> const Switch& operator""_switch() { return NAMED_SWITCH<TEXT, Switch::PLAIN>; }
template <SwitchText TEXT> const Switch& operator""_neutral() { return NAMED_SWITCH<TEXT, Switch::NEUTRAL>; }
