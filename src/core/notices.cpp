#include "core/notices.h"

#include "core/services.h"

#include <algorithm>
#include <utility>

Notices& notices() { return service<Notices>(); }

void Notices::say(std::string text) {
    if (std::find(waiting.begin(), waiting.end(), text) == waiting.end()) waiting.push_back(std::move(text));
}
