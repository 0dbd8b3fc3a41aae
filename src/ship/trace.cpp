#include "ship/trace.h"

#include <cstdio>

void Trace::print(std::string_view message) {
    std::printf("[%6.2f s] %.*s\n", state().game_time, int(message.size()), message.data());
}
