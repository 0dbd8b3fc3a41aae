#include "core/random.h"

#include <benchmark/benchmark.h>

static void draw_below(benchmark::State& state) {
    Rng rng(1);
    for (auto _ : state) benchmark::DoNotOptimize(rng.below(100));
}
BENCHMARK(draw_below);
