// What the page around a web build asks of the autobattle. Outside a web page nobody asks for anything; tests give
// their own answers.
#pragma once

#include <functional>
#include <optional>
#include <string>

struct HostPage {
    /// The value of an expression in the page, as text. Empty: there is no page.
    std::function<std::string(const std::string& expression)> evaluate;
};

/// Of the running program (see `core/services.h`).
HostPage& host_page();

/// One side of the safe margins that the page gave as JSON, in window pixels; none when it does not name that side.
std::optional<double> page_margin(const std::string& json, const std::string& side);
