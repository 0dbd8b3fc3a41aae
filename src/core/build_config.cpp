#include "core/build_config.h"

#include "core/files.h"
#include "core/services.h"

#include <utility>

namespace {
/// Splits a path at its first slash into section and key. Without a slash, the section is empty.
std::pair<std::string_view, std::string_view> section_and_key(std::string_view path) {
    const size_t slash = path.find('/');
    if (slash == path.npos) return {"", path};
    return {path.substr(0, slash), path.substr(slash + 1)};
}
}

BuildConfig::BuildConfig()
    : file_(ConfigFile::load(program_folder() + "/data/build.cfg").value_or(ConfigFile())) {}

const Value* BuildConfig::find(std::string_view path) const {
    const auto [section, key] = section_and_key(path);
    return file_.find(section, key);
}

bool BuildConfig::is_on(std::string_view path) const {
    const Value* value = find(path);
    return value && *value == Value(true);
}

BuildConfig& build_config() { return service<BuildConfig>(); }
