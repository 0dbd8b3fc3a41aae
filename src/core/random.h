// The one kind of random generator (PCG32). Equal seeds give equal draws on every machine and in every build.
#pragma once

#include <cstdint>
#include <optional>

class Rng {
  public:
    /// Takes its seed from the process-wide generator, so that a seeded process repeats itself.
    Rng();
    explicit Rng(uint64_t seed);

    uint64_t seed() const { return seed_; }
    uint64_t state() const { return state_; }
    /// Starts the row of draws of this seed anew.
    void set_seed(uint64_t seed);
    /// Goes on from a saved place in the row.
    void set_state(uint64_t state) { state_ = state; }

    uint32_t next();
    /// A draw modulo `n`, and none when `n` is below 1: then nothing is drawn either.
    std::optional<int> pick(int n);
    /// A draw modulo `n`, for an `n` that is known to be above 0 (else 0).
    int below(int n);
    /// From `from` to `to`, both included.
    int between(int from, int to);
    /// From 0 to 1, both included.
    double real();
    double real(double from, double to);

  private:
    uint64_t seed_ = 0;
    uint64_t state_ = 0;
};

/// From 0 to 2147483647: what seeds are made of.
inline int draw_31_bits(Rng& rng) { return int(rng.next() & 0x7fffffff); }

/// The process-wide generator: looks, and the seeds of everything that starts "unseeded".
Rng& global_rng();
