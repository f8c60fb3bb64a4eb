#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"

namespace {

// Has as many letters as a usual line.
class Letters : public Graphic {
public:
    Ref<Texture> GetTexture() const override { return texture; }
    void BuildMesh(UIMesh& mesh) override {
        ++built;
        for (int i = 0; i < 20; ++i) mesh.AddQuad({i * 9.0f, 0, 9, 16}, {0, 0, 1, 1}, color_);
    }
    Ref<Texture> texture;
    static inline int built = 0;

private:
    BOUND(Letters)
};
BIND(Letters)

// 1,000 images with a text on each.
class FullCanvas {
public:
    FullCanvas() {
        const auto canvas = SceneObject::Create("Canvas");
        canvas->AddComponent<Canvas>();
        const auto font = MakeRef<Texture>(64, 64);
        for (int i = 0; i < 1000; ++i) {
            const auto image = SceneObject::Create("image", canvas)->AddComponent<Image>();
            image->GetRect().SetSize({55, 25});
            image->GetRect().SetAnchoredPosition({60 * (i % 32) - 960, 33 * (i / 32) - 530});
            images.push_back(image);
            const auto text = SceneObject::Create("text", &image->Owner())->AddComponent<Letters>();
            text->texture = font;
            texts.push_back(text);
        }
        Canvas::UpdateAll();
        Letters::built = 0;
    }
    // Runs what a frame costs the canvas, with a change before each.
    template <class Change>
    void Measure(benchmark::State& state, const Change& change) {
        for (auto _ : state) {
            change();
            Canvas::UpdateAll();
        }
        state.counters["texts built"] =
            benchmark::Counter(static_cast<double>(Letters::built), benchmark::Counter::kAvgIterations);
    }

    Engine engine;
    std::vector<Handle<Image>> images;
    std::vector<Handle<Letters>> texts;
};

void StillCanvas(benchmark::State& state) {
    FullCanvas().Measure(state, [] {});
}
BENCHMARK(StillCanvas)->Unit(benchmark::kMicrosecond);

void OneTextChanges(benchmark::State& state) {
    FullCanvas canvas;
    canvas.Measure(state, [&] { canvas.texts[500]->LayoutChanged(); });
}
BENCHMARK(OneTextChanges)->Unit(benchmark::kMicrosecond);

void OneImageMoves(benchmark::State& state) {
    FullCanvas canvas;
    float x = 0;
    canvas.Measure(state, [&] { canvas.images[500]->GetRect().SetAnchoredPosition({x += 0.1f, 0}); });
}
BENCHMARK(OneImageMoves)->Unit(benchmark::kMicrosecond);

void OneImageComesOrGoes(benchmark::State& state) {
    FullCanvas canvas;
    bool isOn = true;
    canvas.Measure(state, [&] { canvas.images[500]->Owner().SetActive(isOn = !isOn); });
}
BENCHMARK(OneImageComesOrGoes)->Unit(benchmark::kMicrosecond);

void TouchOnAFullCanvas(benchmark::State& state) {
    FullCanvas canvas;
    for (auto _ : state) benchmark::DoNotOptimize(Canvas::GraphicsAt({900, 500}));
}
BENCHMARK(TouchOnAFullCanvas)->Unit(benchmark::kMicrosecond);

}  // namespace
