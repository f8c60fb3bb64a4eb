/*
 * Measures what a frame costs a canvas with 1,000 images and 1,000 texts when nothing, one text or
 * one image changes, and how long it takes to find the graphics under a point. FullCanvas builds
 * the scene and lays it out once before any timing. Measure then alternates a small change with
 * Canvas::UpdateAll, and CountedText reports how many text meshes had to be rebuilt for it.
 */
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"

namespace {

class CountedText : public Text {
public:
    void BuildMesh(UIMesh& mesh) override {
        ++built;
        Text::BuildMesh(mesh);
    }
    // Shared by all texts, and it outlives a single canvas, so each new FullCanvas has to set it
    // back to zero.
    static inline int built = 0;

private:
    BOUND(CountedText)
};
BIND(CountedText)

// 1,000 images with a text on each.
class FullCanvas {
public:
    FullCanvas() {
        const auto canvas = SceneObject::Create("Canvas");
        canvas->AddComponent<Canvas>();
        for (int i = 0; i < 1000; ++i) {
            const auto image = SceneObject::Create("image", canvas)->AddComponent<Image>();
            image->GetRect().SetSize({55, 25});
            // A grid of 32 columns, filled row by row: image 500 is in column 20 and row 15, at x
            // = 60 * 20 - 960 = 240 and y = 33 * 15 - 530 = -35.
            image->GetRect().SetAnchoredPosition({60 * (i % 32) - 960, 33 * (i / 32) - 530});
            images.push_back(image);
            const auto text = SceneObject::Create("text", &image->Owner())->AddComponent<CountedText>();
            text->SetText(fmt::format("Level {}", i));
            text->SetFontSize(12);
            texts.push_back(text);
        }
        // The first update builds the new texts. It runs here, and the counter is cleared after
        // it, so that the benchmarks see only later rebuilds.
        Canvas::UpdateAll();
        CountedText::built = 0;
    }
    // Runs what a frame costs the canvas, with a change before each.
    template <class Change>
    void Measure(benchmark::State& state, const Change& change) {
        for (auto _ : state) {
            change();
            Canvas::UpdateAll();
        }
        state.counters["texts built"] =
            benchmark::Counter(static_cast<double>(CountedText::built), benchmark::Counter::kAvgIterations);
    }

    // Declared first, so the engine exists before the constructor's body creates objects and is
    // destroyed after the handles.
    Engine engine;
    std::vector<Handle<Image>> images;
    std::vector<Handle<CountedText>> texts;
};

void StillCanvas(benchmark::State& state) {
    FullCanvas().Measure(state, [] {});
}
BENCHMARK(StillCanvas)->Unit(benchmark::kMicrosecond);

void OneTextChanges(benchmark::State& state) {
    FullCanvas canvas;
    int seconds = 0;
    // The growing number gives the text new content in each iteration: 000001, 000002 and so on.
    canvas.Measure(state, [&] { canvas.texts[500]->SetText(fmt::format("{:06}", ++seconds)); });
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
