#include "core/notices.h"

#include "core/services.h"

#include <algorithm>
#include <utility>

Notices& notices() { return service<Notices>(); }

void Notices::say(std::string text) {
    if (std::find(waiting.begin(), waiting.end(), text) == waiting.end()) waiting.push_back(std::move(text));
}

void Notices::say_at_once(std::string text) {
    if (!waiting.empty() && waiting.front() == text) return;
    std::erase(waiting, text);
    waiting.push_front(std::move(text));
    shown_for = 0;
}

void Notices::remove_first() {
    waiting.pop_front();
    shown_for = 0;
}
