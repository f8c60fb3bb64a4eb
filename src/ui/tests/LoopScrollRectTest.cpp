#include "ui/LoopScrollRect.h"

#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/controls/Scrollbar.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "ui/BaseItemDataCanSelect.h"

namespace {

// Shows a number; the rows of some items are higher than others.
class NumberCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override {
        BaseItemDataCanSelect::ChangeData(index, item);
        shown = item.IsNothing() ? "-" : item.ToText();
        Owner().Rect()->SetHeight(index % 7 == 3 ? 260 : 100);
    }
    std::string shown;

private:
    BOUND(NumberCell)
};
BIND(NumberCell)

constexpr const char* kCell = "<object class='NumberCell' size='200 100'><OUIAnimationScale/></object>";
constexpr const char* kLine = "<VerticalLayout spacing='10'/>";
constexpr const char* kGrid = "<GridLayout cellSize='200 100' spacing='20 10'/>";

std::vector<int> Numbers(int count, int first = 0) {
    std::vector<int> numbers(count);
    for (int& number : numbers) number = first++;
    return numbers;
}

// A list that is 700 wide and 600 high, on a canvas where one unit is one pixel.
class LoopScrollRectTest : public testing::Test {
protected:
    LoopScrollRectTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1920, 1080);
        Assets::Current().AddFolder(Files::PrivateFolder());
        Files::Write(Files::PrivateFolder() + "/Prefab2/Number_cell.xml", kCell);
        SetLogSink([this](LogLevel, std::string_view line) { log.append(line).append("\n"); });
    }
    ~LoopScrollRectTest() override { SetLogSink(nullptr); }

    void Make(const std::string& layout, const std::string& attributes = "") {
        Make("LoopVerticalScrollRect", "left='0' right='0' top='0' height='0'", layout, "vertical", attributes);
    }
    void Make(const std::string& name, const std::string& place, const std::string& layout, const std::string& fit,
              const std::string& attributes = "") {
        const auto xml = fmt::format(
            "<object><Canvas/><object size='700 600'><Image/><{} cell='Number_cell' content='content' {}/>"
            "<object name='content' {}>{}<SizeFitter {}='preferred'/></object></object></object>",
            name, attributes, place, layout, fit);
        canvas = Template::Parse(xml, "list.xml")->Instantiate();
        list = canvas->GetComponentInChildren<LoopScrollRect>();
    }
    void Fill(int count) {
        list->SetItemData(Numbers(count));
        list->RefillCells();
    }
    void Step(double seconds = 0) {
        do engine.Frame(0.02);
        while ((seconds -= 0.02) > 0.001);
    }

    // The cells that can be seen, each with its distance from the upper edge of the view: "3@0 4@110 …".
    std::string Seen() {
        std::string seen;
        for (const SceneObject* cell : list->Content()->Owner().Children()) {
            const Rect place = cell->Rect()->BoundsIn(*list->Owner().Rect());
            const float top = 300 - place.Top();
            if (top >= 600 || top + place.height <= 0) continue;
            seen += fmt::format("{}@{:.0f} ", cell->GetComponent<NumberCell>()->shown, top);
        }
        return seen.substr(0, seen.size() - 1);
    }
    int Cells() { return static_cast<int>(list->Content()->Owner().Children().size()); }
    Handle<NumberCell> Cell(int index) {
        const auto cell = list->GetCellPositionForIndex(index);
        return cell ? cell->GetComponent<NumberCell>() : nullptr;
    }
    void Scroll(float way) {
        PointerEvent event{.position = {960, 540}};
        list->OnBeginDrag(event);
        event.position.y += way;
        list->OnDrag(event);
        list->OnEndDrag(event);
        list->StopMovement();
    }

    Engine engine;
    Handle<SceneObject> canvas;
    Handle<LoopScrollRect> list;
    std::string log;
};

TEST_F(LoopScrollRectTest, CellsKeepTheirPlaceWhileOthersComeAndGo) {
    Make(kLine);
    Fill(10'000);
    EXPECT_EQ(Seen(), "0@0 1@110 2@220 3@330");
    const auto topOf = [&](int index) {
        return 300 - Cell(index)->Owner().Rect()->BoundsIn(*list->Owner().Rect()).Top();
    };
    for (const float way : {30.f, 170.f, 390.f, -45.f, 590.f, 590.f, -260.f}) {
        const int middle = list->ItemTypeStart() + Cells() / 2;
        const float before = topOf(middle);
        Scroll(way);
        if (Cell(middle)) EXPECT_NEAR(topOf(middle), before - way, 0.01);
        EXPECT_LE(Cells(), 12);
    }
    // Seven rows and their gaps are 930 high.
    const std::string here = Seen();
    for (int i = 0; i < 300; ++i) Scroll(310);
    for (int i = 0; i < 300; ++i) Scroll(-310);
    EXPECT_EQ(Seen(), here);
}

TEST_F(LoopScrollRectTest, FillsFromAnyItem) {
    const struct {
        const char* layout;
        int count;
        bool fromEnd;
        int offset;
        const char* seen;
    } cases[] = {
        {kLine, 0, false, 0, ""},
        {kLine, 3, false, 0, "0@0 1@110 2@220"},
        {kLine, 3, true, 0, "0@0 1@110 2@220"},
        {kLine, 100, false, 20, "20@0 21@110 22@220 23@330 24@440 25@550"},
        {kLine, 100, false, 99, "94@0 95@160 96@270 97@380 98@490 99@600"},
        {kLine, 100, true, 0, "95@60 96@170 97@280 98@390 99@500"},
        {kLine, 100, true, 50, "46@90 47@200 48@310 49@420"},
        {kGrid, 7, false, 0, "0@0 1@0 2@0 3@110 4@110 5@110 6@220"},
        {kGrid, 20, false, 4, "3@0 4@0 5@0"},
    };
    for (const auto& test : cases) {
        Make(test.layout);
        list->SetItemData(Numbers(test.count));
        test.fromEnd ? list->RefillCellsFromEnd(test.offset) : list->RefillCells(test.offset);
        EXPECT_EQ(Seen().substr(0, strlen(test.seen)), test.seen) << test.count << " from " << test.offset;
        canvas->DestroyNow();
    }
}

}  // namespace
