#include "core/random.h"

#include <bit>
#include <chrono>

namespace {
// The constants and steps of PCG32.
constexpr uint64_t MULTIPLIER = 6364136223846793005ULL;
constexpr uint64_t INCREMENT = 1442695040888963407ULL;
}

Rng::Rng()
    : Rng((uint64_t(global_rng().next()) << 32) | global_rng().next()) {}

Rng::Rng(uint64_t seed) { set_seed(seed); }

void Rng::set_seed(uint64_t seed) {
    seed_ = seed;
    state_ = seed + INCREMENT;
    next();
}

uint32_t Rng::next() {
    const uint64_t old = state_;
    state_ = old * MULTIPLIER + INCREMENT;
    const uint32_t shifted = uint32_t(((old >> 18) ^ old) >> 27);
    const int turn = int(old >> 59);
    return std::rotr(shifted, turn);
}

std::optional<int> Rng::pick(int n) {
    if (n < 1) return std::nullopt;
    return int(next() % uint32_t(n));
}

int Rng::below(int n) { return pick(n).value_or(0); }

int Rng::between(int from, int to) {
    if (to <= from) return from;
    const uint64_t count = uint64_t(int64_t(to) - from) + 1; // up to 2^32
    return int(from + int64_t(next() % count));
}

double Rng::real() { return double(next()) / UINT32_MAX; }

double Rng::real(double from, double to) { return from + (to - from) * real(); }

Rng& global_rng() {
    static Rng rng(uint64_t(std::chrono::steady_clock::now().time_since_epoch().count()));
    return rng;
}
