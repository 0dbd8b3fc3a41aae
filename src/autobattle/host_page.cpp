#include "autobattle/host_page.h"

#include "core/services.h"

#include <nlohmann/json.hpp>

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#endif

namespace {
/// Only a web build runs inside a page.
HostPage real_page() {
#ifdef __EMSCRIPTEN__
    return {[](const std::string& expression) -> std::string {
        const char* value = emscripten_run_script_string(expression.c_str());
        return value ? value : "";
    }};
#else
    return {};
#endif
}

struct PageService {
    HostPage page = real_page();
};
}

HostPage& host_page() { return service<PageService>().page; }

std::optional<double> page_margin(const std::string& json, const std::string& side) {
    const auto margins = nlohmann::json::parse(json, nullptr, /*allow_exceptions=*/false); // bad text gives no object
    if (!margins.is_object() || !margins.contains(side) || !margins[side].is_number()) return std::nullopt;
    return margins[side].get<double>();
}
