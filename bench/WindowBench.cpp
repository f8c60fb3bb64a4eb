#include <benchmark/benchmark.h>

#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/device/Files.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

class LargeWindow : public BaseUI {
public:
    void InitUIData(const Values&) override {}

private:
    BOUND(LargeWindow)
};
BIND(LargeWindow)

// A window with 200 elements, from the tap to the moment when it could be drawn.
void OpenWindow(benchmark::State& state) {
    Engine engine;
    Files::Write(Files::PrivateFolder() + "/Prefab2/Large_win.xml", R"(<window class="LargeWindow" style="popup">
        <scroll fill="0"><row times="16" height="80">
            <image sprite="theme/blank" size="64"/>
            <column width="100%"><text text="Name {n}" style="heading"/><text text="What it is good for"/></column>
            <progress/><button text="Take {n}"/><toggle text="Again"/>
        </row></scroll></window>)");
    Assets::Current().AddFolder(Files::PrivateFolder());
    Assets::Current().Get<Template>("Prefab2/UIManager")->Instantiate();
    for (auto _ : state) {
        const auto window = UIManager::OpenMenuUI("Large_win");
        Canvas::UpdateAll();
        state.PauseTiming();
        UIManager::CloseWithOutTime(true);
        engine.Frame(0.01);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenWindow)->Name("OpenAWindow")->Unit(benchmark::kMillisecond);

}  // namespace
