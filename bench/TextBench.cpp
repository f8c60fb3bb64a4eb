#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/text/DisplayOrder.h"
#include "engine/text/TextLayout.h"

namespace {

TextSettings Settings() {
    TextSettings settings;
    settings.extent = {400, 300};
    return settings;
}

// Lays out two texts in turn, so that no result of the previous frame can be used again.
void LayOut(benchmark::State& state, std::string_view first, std::string_view second) {
    Engine engine;
    const TextSettings settings = Settings();
    TextLayout layout;
    for (auto _ : state) {
        layout.Set(first, settings);
        benchmark::DoNotOptimize(layout.Quads().data());
        std::swap(first, second);
    }
}

void Counter(benchmark::State& state) { LayOut(state, "Build 00:12:45", "Build 00:12:44"); }
BENCHMARK(Counter);

void ColoredLine(benchmark::State& state) {
    LayOut(state, "Power <color=#ffcc44>1,250,300</color> of 2,000,000",
           "Power <color=#ffcc44>1,250,301</color> of 2,000,000");
}
BENCHMARK(ColoredLine);

void ArabicLine(benchmark::State& state) {
    LayOut(state, "القائد، المدينة تتعرض للهجوم", "القائد، المدينة تتعرض للحصار");
}
BENCHMARK(ArabicLine);

void Paragraph(benchmark::State& state) {
    const std::string text =
        "The convoy reaches the northern relay within the hour, unless the storm over the ridge holds it up. Send a "
        "scout ahead, keep the second troop at the gate, and tell the alliance what you find on the way there.";
    LayOut(state, text, text + "!");
}
BENCHMARK(Paragraph);

void BestFit(benchmark::State& state) {
    Engine engine;
    TextSettings settings = Settings();
    settings.extent = {180, 40};
    settings.bestFit = true;
    TextLayout layout;
    std::string_view first = "Reinforcements arrived", second = "Reinforcements arrive";
    for (auto _ : state) {
        layout.Set(first, settings);
        benchmark::DoNotOptimize(layout.Quads().data());
        std::swap(first, second);
    }
}
BENCHMARK(BestFit);

void UnchangedText(benchmark::State& state) { LayOut(state, "Build 00:12:45", "Build 00:12:45"); }
BENCHMARK(UnchangedText);

void DisplayOrder(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(ToDisplayOrder("القائد، المدينة تتعرض للهجوم (512, 88)"));
}
BENCHMARK(DisplayOrder);

}  // namespace
