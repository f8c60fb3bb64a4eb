#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Template.h"

namespace {

// About as large as the largest windows: 200 objects of all usual kinds.
constexpr const char* kWindow = R"(<panel size="1500 900">
    <scroll fill="20">
        <row times="16" height="80">
            <image sprite="theme/blank" size="64"/>
            <column width="100%"><text text="Name {n}" style="heading"/><text text="What it is good for" style="small"/></column>
            <progress/>
            <button text="Take {n}"/>
            <toggle text="Again"/>
        </row>
    </scroll>
</panel>)";

void ReadWindow(benchmark::State& state) {
    Engine engine;
    Template::Parse(kWindow, "Bench.xml");
    for (auto _ : state) benchmark::DoNotOptimize(Template::Parse(kWindow, "Bench.xml"));
}
BENCHMARK(ReadWindow)->Unit(benchmark::kMillisecond);

void MakeWindow(benchmark::State& state) {
    Engine engine;
    const auto canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    const auto window = Template::Parse(kWindow, "Bench.xml");
    for (auto _ : state) {
        const auto made = window->Instantiate(canvas);
        state.PauseTiming();
        size_t count = made->GetComponentsInChildren<UIRect>(true).size();
        state.counters["objects"] = static_cast<double>(count);
        made->DestroyNow();
        engine.Frame(0.01);
        state.ResumeTiming();
    }
}
BENCHMARK(MakeWindow)->Unit(benchmark::kMillisecond);

// Up to the moment when it could be drawn: layout, texts and meshes included.
void OpenWindow(benchmark::State& state) {
    Engine engine;
    const auto canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    const auto window = Template::Parse(kWindow, "Bench.xml");
    for (auto _ : state) {
        const auto made = window->Instantiate(canvas);
        Canvas::UpdateAll();
        state.PauseTiming();
        made->DestroyNow();
        engine.Frame(0.01);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenWindow)->Unit(benchmark::kMillisecond);

}  // namespace
