/*
 * Measures a frame of a scrolling list, with 100 and with 100,000 items, and the memory requests
 * in it. A prefab for the cell is written to the private folder and a list made from a template,
 * then it scrolls back and forth at a steady speed. If cells are reused well, both lengths should
 * cost about the same.
 */
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/widgets/LoopScrollRect.h"

namespace {

class GoodsCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override {
        BaseItemDataCanSelect::ChangeData(index, item);
        // The last digit of the item sets the picture, so 47 fills it to 0.7 and neighbouring
        // cells differ.
        picture->SetFillAmount(0.1f * static_cast<float>(item.As<int>() % 10));
    }

private:
    BOUND(GoodsCell)
    Handle<Image> picture;
    Handle<Text> itemName, price;
};
BIND(GoodsCell, picture, itemName, price)

// A frame in which the list moves by 25 units; every fifth brings in another row.
void ScrollList(benchmark::State& state) {
    Engine engine;
    Clock::SetManual(1000);
    Screen::SetSize(1920, 1080);
    Assets::Current().AddFolder(Files::PrivateFolder());
    Files::Write(Files::PrivateFolder() + "/Prefab2/Goods_cell.xml",
                 "<cell class='GoodsCell'><image id='picture'/><text id='itemName'/><text id='price'/></cell>");
    const auto canvas =
        Template::Parse("<object><Canvas/><list fill='0' cell='Goods_cell'/></object>", "list.xml")->Instantiate();
    const auto list = canvas->GetComponentInChildren<LoopScrollRect>();
    std::vector<int> items(state.range(0));
    for (int number = 0; int& item : items) item = number++;
    list->SetItemData(items);
    list->RefillCells();

    // 1,500 units a second, which makes 25 in a frame of 1/60 s.
    float speed = 25 * 60;
    const auto step = [&] {
        // Turns round between rows 10 and 70, so the list of 100 never reaches an end and both
        // lengths scroll over the same rows.
        if (list->ItemTypeStart() > 70) speed = -std::abs(speed);
        if (list->ItemTypeStart() < 10) speed = std::abs(speed);
        // Set anew before each frame, so that a slowing list can't make later frames cheaper.
        list->SetVelocity({0, speed});
        engine.Frame(1.0 / 60);
    };
    // Goes over the stretch beforehand, so that first-time work such as creating cells is neither
    // timed nor counted.
    for (int i = 0; i < 1000; ++i) step();
    const int64_t before = CountAllocations();
    for (auto _ : state) step();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(ScrollList)->Name("AFrameOfAListOf")->Arg(100)->Arg(100'000)->Unit(benchmark::kMicrosecond);

}  // namespace
