#include <benchmark/benchmark.h>

#include "patches/PatchSlot.h"

namespace {

// An operation as small as can be, with a slot for patches and without.
struct Counter {
    int count = 0;
    void Plain(int step);
    void WithSlot(int step);
};

[[gnu::noinline]] void Counter::Plain(int step) { count += step; }

[[gnu::noinline]] void Counter::WithSlot(int step) {
    PATCH_SLOT((void), (PatchType<Counter>, PatchType<int>, ), (PatchGiven(*this), PatchGiven(step), ),
               PatchTaken<Counter&>(given[0]).WithSlot(PatchTaken<int>(given[1])), PatchReturn())
    count += step;
}

template <auto Operation>
void CallOperation(benchmark::State& state) {
    Counter counter;
    for (auto _ : state) {
        (counter.*Operation)(1);
        benchmark::DoNotOptimize(counter);
    }
}
BENCHMARK(CallOperation<&Counter::Plain>)->Name("Operation/without_slot");
BENCHMARK(CallOperation<&Counter::WithSlot>)->Name("Operation/with_empty_slot");

}  // namespace
