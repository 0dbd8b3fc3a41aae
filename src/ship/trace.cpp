#include "ship/trace.h"

#include <cstdio>

bool Trace::verbose = false;
double Trace::game_time = 0;

void Trace::log(std::string_view message) {
    if (verbose) std::printf("[%6.2f s] %.*s\n", game_time, int(message.size()), message.data());
}
