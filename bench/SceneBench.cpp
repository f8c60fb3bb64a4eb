#include <benchmark/benchmark.h>

#include "City.h"
#include "Drawing.h"
#include "engine/Engine.h"
#include "engine/render/Window.h"

namespace {

enum class View { Still, Moving };

// Whole frames of a city of 60 buildings with the usual panels over it, at 1280 x 720. It waits for the
// device, so the time is that of drawing and not of ordering it.
void CityFrame(benchmark::State& state, View view, bool withHud) {
    Engine engine;
    Clock::SetManual(1000);
    if (!Window::Current().Open("bench", 1280, 720)) return state.SkipWithError("there is no graphics device");
    City city;
    if (withHud) city.AddHud();
    engine.Frame(0.033);
    DrawNow();  // prepares the shaders
    float way = 0.4f;
    for (auto _ : state) {
        if (view == View::Moving) {
            city.camera->SetPosition(city.camera->Position() + Vector3(way, 0, 0));
            if (std::abs(city.camera->Position().x) > 20) way = -way;
        }
        engine.Frame(0.033);
        DrawNow();
    }
}

BENCHMARK_CAPTURE(CityFrame, still, View::Still, false)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK_CAPTURE(CityFrame, still_with_hud, View::Still, true)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
BENCHMARK_CAPTURE(CityFrame, moving_with_hud, View::Moving, true)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

void TakePicture(benchmark::State& state) {
    Engine engine;
    if (!Window::Current().Open("bench", 1280, 720)) return state.SkipWithError("there is no graphics device");
    const City city;
    engine.Frame();
    for (auto _ : state) benchmark::DoNotOptimize(Window::Current().TakePicture()->EncodePng());
}
BENCHMARK(TakePicture)->Unit(benchmark::kMillisecond);

}  // namespace
