// What the program does most often, measured: `build/release/bench`. One file per subject; add yours beside these.
#include "core/services.h"

#include <benchmark/benchmark.h>

int main(int count, char** args) {
    const Services services;
    benchmark::Initialize(&count, args);
    if (benchmark::ReportUnrecognizedArguments(count, args)) return 1;
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
}
