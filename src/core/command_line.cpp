#include "core/command_line.h"

#include "core/log.h"
#include "core/services.h"
#include "core/text.h"

#include <algorithm>

namespace {
template <class Number>
Number number_or(std::optional<std::string_view> text, std::string_view prefix, Number otherwise) {
    if (!text) return otherwise;
    Number value{};
    if (read_number(*text, value)) return value;
    log_warning("%s%s: expected a number, using %s", prefix, *text, number_text(otherwise));
    return otherwise;
}
}

CommandLine& command_line() { return service<CommandLine>(); }

CommandLine::CommandLine(int count, const char* const* args) {
    if (count < 1) return;
    const std::vector<std::string> all(args + 1, args + count);
    const auto separator = std::find(all.begin(), all.end(), "--");
    args_.assign(separator == all.end() ? all.begin() : separator + 1, all.end());
}

bool CommandLine::has(std::string_view name) const {
    return std::find(args_.begin(), args_.end(), name) != args_.end();
}

bool CommandLine::has_prefix(std::string_view prefix) const { return value(prefix).has_value(); }

std::optional<std::string_view> CommandLine::value(std::string_view prefix) const {
    const auto all = values(prefix);
    return all.empty() ? std::nullopt : std::optional(all.back());
}

std::vector<std::string_view> CommandLine::values(std::string_view prefix) const {
    std::vector<std::string_view> found;
    for (std::string_view arg : args_)
        if (arg.starts_with(prefix)) found.push_back(arg.substr(prefix.size()));
    return found;
}

int CommandLine::number(std::string_view prefix, int otherwise) const {
    return number_or(value(prefix), prefix, otherwise);
}

double CommandLine::number(std::string_view prefix, double otherwise) const {
    return number_or(value(prefix), prefix, otherwise);
}
