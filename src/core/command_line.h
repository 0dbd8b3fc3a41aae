// The switches that the user gave: the arguments after "--", or all of them when there is no "--".
//
//     if (command_line().has("--mute")) ...
//     const int seed = command_line().number("--seed=", 0);
#pragma once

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
