#include "core/notices.h"

#include "core/files.h"
#include "core/format.h"
#include "core/services.h"

#include <algorithm>
#include <utility>

Notices& notices() { return service<Notices>(); }

void Notices::say(std::string text) {
    if (std::find(waiting.begin(), waiting.end(), text) == waiting.end()) waiting.push_back(std::move(text));
}

bool write_or_tell(const std::string& path, std::string_view bytes, std::string_view what) {
    std::string problem;
    if (write_file(path, bytes, &problem)) return true;
    notices().say(formatted("%s could not be saved: %s.", what, problem));
    return false;
}
