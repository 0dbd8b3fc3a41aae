// The index of a data file must cost no more than three plain passes over its tags. After it, a look-up is one in a
// table.
#include "gamedata/element_index.h"

#include <benchmark/benchmark.h>
#include <cstdint>
#include <fstream>
#include <sstream>

namespace {
/// 10 MB made of the sample's blueprints, each copy with names of its own.
const std::string& blueprints() {
    static const std::string text = [] {
        std::ostringstream sample;
        sample << std::ifstream("sample/varn-data/data/blueprints.xml").rdbuf();
        const std::string one = sample.str();
        if (one.empty()) throw std::runtime_error("run this in the project's folder: the sample data is missing");
        std::string all;
        for (int copy = 0; all.size() < 10'000'000; ++copy) {
            size_t from = 0;
            for (size_t at = one.find("Blueprint name=\""); at != one.npos; at = one.find("Blueprint name=\"", from)) {
                all.append(one, from, at + 16 - from).append(std::to_string(copy)).append("_");
                from = at + 16;
            }
            all.append(one, from);
        }
        return all;
    }();
    return text;
}

void plain_pass(benchmark::State& state) {
    const std::string text = strip_comments(blueprints());
    for (auto _ : state) {
        size_t count = 0;
        Tag tag;
        for (size_t from = 0; next_tag(text, from, tag);) ++count;
        benchmark::DoNotOptimize(count);
    }
    state.SetBytesProcessed(int64_t(text.size()) * state.iterations());
}
BENCHMARK(plain_pass)->Unit(benchmark::kMillisecond);

void comments_and_index(benchmark::State& state) {
    for (auto _ : state) {
        const std::string text = strip_comments(blueprints());
        benchmark::DoNotOptimize(ElementIndex(text));
    }
    state.SetBytesProcessed(int64_t(blueprints().size()) * state.iterations());
}
BENCHMARK(comments_and_index)->Unit(benchmark::kMillisecond);

void look_up(benchmark::State& state) {
    const std::string text = strip_comments(blueprints());
    const ElementIndex index(text);
    for (auto _ : state) benchmark::DoNotOptimize(index.find("weaponBlueprint", "7_LASER_BURST_2"));
}
BENCHMARK(look_up);
}
