#include <benchmark/benchmark.h>

#include "engine/Engine.h"

namespace {

class Still : public Component {
private:
    BOUND(Still)
};
BIND(Still)

class Busy : public Component {
public:
    void OnFrame() override { ++frames; }
    int frames = 0;

private:
    BOUND(Busy)
};
BIND(Busy)

// A frame with ten thousand objects, whose component has something to do in each frame or not.
template <class T>
void TenThousandObjects(benchmark::State& state) {
    Engine engine;
    Clock::SetManual(1000);
    for (int i = 0; i < 10'000; ++i) SceneObject::Create("object")->AddComponent<T>();
    engine.Frame(0.033);
    for (auto _ : state) engine.Frame(0.033);
}
BENCHMARK_TEMPLATE(TenThousandObjects, Still);
BENCHMARK_TEMPLATE(TenThousandObjects, Busy);

}  // namespace
