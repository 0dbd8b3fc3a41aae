#include "core/random.h"

#include <doctest/doctest.h>

TEST_CASE("equal seeds give equal draws, and a saved state goes on where it was") {
    Rng a(7), b(7);
    for (int i = 0; i < 5; ++i) CHECK(a.next() == b.next());
    Rng c(1);
    c.set_state(a.state());
    CHECK(c.next() == a.next());
}

TEST_CASE("picking from nothing answers none and draws nothing") {
    Rng rng(7);
    const uint64_t before = rng.state();
    CHECK_FALSE(rng.pick(0).has_value());
    CHECK(rng.state() == before);
}
