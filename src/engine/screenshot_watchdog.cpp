#include "engine/screenshot_watchdog.h"

#include "core/command_line.h"
#include "core/text.h"
#include "engine/screenshot.h"

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <thread>

std::optional<double> screenshot_time_limit() {
    constexpr double MIN_WAIT = 5, LEEWAY = 30, MAX_WAIT = 1e6; // seconds
    if (!command_line().has_prefix("--screenshot="_switch)) return std::nullopt;
    double wait = MIN_WAIT; // until the first screenshot
    for (std::string_view given : command_line().values("--wait="_neutral_switch))
        wait = std::max(wait, parse_real(given));
    const ScreenshotBurst burst = ScreenshotBurst::from_command_line();
    const double until_last = wait + (burst.count - 1) * burst.gap;
    return std::min(until_last, MAX_WAIT) + LEEWAY;
}

void end_process_after(double seconds) {
    const auto limit = std::chrono::milliseconds(int64_t(seconds * 1000));
    std::thread([limit] {
        std::this_thread::sleep_for(limit);
        std::fprintf(stderr, "screenshot watchdog: no exit after %lld ms, killing the process\n",
                     static_cast<long long>(limit.count()));
        std::_Exit(EXIT_FAILURE);
    }).detach();
}
