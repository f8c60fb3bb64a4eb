/*
 * Checks a scrolling list that keeps cells just for the items near its view and reuses them for
 * others. Make builds the list from a template, Fill or FillCells hands over the data, Scroll
 * drags, Step lets time pass, and Seen writes down as text which cells are visible and where.
 * Cells differ in height, so the list can't work out a place from one cell height and an index.
 * The clock is set by hand, so gliding and animations need Step to go on.
 */
#include "ui/widgets/LoopScrollRect.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/controls/Scrollbar.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/widgets/FillCells.h"

namespace {

// A cell that shows a number. Cells whose number ends in 3 are higher than others.
class NumberCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override {
        BaseItemDataCanSelect::ChangeData(index, item);
        shown = item.IsNothing() ? "-" : item.ToText();
        // Sets the height in both cases, since a reused cell may still be 260 high from its last
        // item.
        Owner().Rect()->SetHeight(shown.ends_with("3") ? 260 : 100);
    }
    std::string shown;

private:
    BOUND(NumberCell)
};
BIND(NumberCell)

constexpr const char* kCell = "<object class='NumberCell' size='200 100'><OUIAnimationScale/></object>";
constexpr const char* kLine = "<VerticalLayout spacing='10'/>";
// Three columns fit into a width of 700: 3 * 200 + 2 * 20 = 640, while a fourth would need 860.
// Rows are 110 apart.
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
    // The sink writes to `log`, so it has to go before the members do. `engine` is declared first
    // and therefore destroyed last, when `log` no longer exists.
    ~LoopScrollRectTest() override { SetLogSink(nullptr); }

    void Make(const std::string& layout, const std::string& attributes = "") {
        // The content hangs at the upper edge with no height of its own; the SizeFitter gives it
        // the height that its cells need.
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
        // Runs one frame at least, so Step() is one frame and Step(0.1) is five. The limit of
        // 0.001 instead of 0 keeps rounding errors from adding another.
        do engine.Frame(0.02);
        while ((seconds -= 0.02) > 0.001);
    }

    // Returns the cells that can be seen, each with its distance from the upper edge of the view: "3@0 4@110 …".
    std::string Seen() {
        std::string seen;
        for (const SceneObject* cell : list->Content()->Owner().Children()) {
            const Rect place = cell->Rect()->BoundsIn(*list->Owner().Rect());
            // The origin is in the middle of the view, so the upper edge lies at 300. In a fresh
            // line, cell 3 reaches from 330 to 590, so cell 4 starts at 600 and isn't listed.
            const float top = 300 - place.Top();
            if (top >= 600 || top + place.height <= 0) continue;
            seen += fmt::format("{}@{:.0f} ", cell->GetComponent<NumberCell>()->shown, top);
        }
        // Cuts the last blank. For an empty text, the size minus 1 wraps round to the largest
        // size_t, and substr returns the empty text.
        return seen.substr(0, seen.size() - 1);
    }
    int Cells() { return static_cast<int>(list->Content()->Owner().Children().size()); }
    Handle<NumberCell> Cell(int index) {
        // There is no cell for an item far from the view, so callers must expect null after
        // scrolling.
        const auto cell = list->GetCellPositionForIndex(index);
        return cell ? cell->GetComponent<NumberCell>() : nullptr;
    }
    // Drags from the middle of the screen. A positive `way` moves the content up, towards later
    // items. StopMovement keeps the list from running on after the drag.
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
        // A cell in the middle is the most likely to survive the drag. Its top must move by just
        // the way dragged, even if cells of another height come or go above it.
        const int middle = list->ItemTypeStart() + Cells() / 2;
        const float before = topOf(middle);
        Scroll(way);
        if (!Cell(middle)) continue;  // the cell has left the view
        EXPECT_NEAR(topOf(middle), before - way, 0.01);
        EXPECT_LE(Cells(), 12);
    }
    const std::string here = Seen();
    // 93,000 units there and back must lead to the same place, so errors may not add up while
    // cells are exchanged.
    for (int i = 0; i < 300; ++i) Scroll(310);
    for (int i = 0; i < 300; ++i) Scroll(-310);
    EXPECT_EQ(Seen(), here);
}

TEST_F(LoopScrollRectTest, FillsFromAnyItem) {
    const struct {
        const char* layout;
        int count;
        bool fromEnd;
        // The item to start with, or with `fromEnd` the number of items left out at the end: 50 of
        // 100 puts item 49 at the bottom. Item 99 can't stand at the top without a gap below it,
        // so the list shows its end instead. In the grid, 4 starts with its whole row, 3 to 5.
        int offset;
        const char* seen;
    } cases[] = {
        {kLine, 0, false, 0, ""},
        {kLine, 3, false, 0, "0@0 1@110 2@220"},
        {kLine, 3, true, 0, "0@0 1@110 2@220"},
        {kLine, 100, false, 20, "20@0 21@110 22@220 23@330"},
        {kLine, 100, false, 99, "94@-50 95@60 96@170 97@280 98@390 99@500"},
        {kLine, 100, true, 0, "94@-50 95@60 96@170 97@280 98@390 99@500"},
        {kLine, 100, true, 50, "44@-50 45@60 46@170 47@280 48@390 49@500"},
        {kGrid, 7, false, 0, "0@0 1@0 2@0 3@110 4@110 5@110 6@220"},
        {kGrid, 20, false, 4, "3@0 4@0 5@0"},
    };
    for (const auto& test : cases) {
        Make(test.layout);
        list->SetItemData(Numbers(test.count));
        test.fromEnd ? list->RefillCellsFromEnd(test.offset) : list->RefillCells(test.offset);
        // Compares as many letters as `seen` has, so a case may name just the first cells.
        EXPECT_EQ(Seen().substr(0, strlen(test.seen)), test.seen) << test.count << " from " << test.offset;
        canvas->DestroyNow();
    }
}

TEST_F(LoopScrollRectTest, NewDataIsShownWhereTheListStands) {
    Make(kLine);
    Fill(100);
    for (int i = 0; i < 4; ++i) Scroll(500);
    const std::string before = Seen();
    // The list has moved by 2000. Items 0 to 14 take 13 * 110 + 2 * 270 = 1970, so item 15 stands
    // at -30.
    EXPECT_EQ(before, "15@-30 16@80 17@190 18@300 19@410 20@520");

    // Older items are added before the first one. The view still shows the same items.
    list->SetItemData(Numbers(110, -10));
    // Tells the list how many items have come in front: the one with index 15 now has index 25.
    list->RefreshCellForNewCount(10);
    EXPECT_EQ(Seen(), before);

    list->SetItemData(Numbers(110, 1000));
    list->RefreshCellsInPlaying();
    EXPECT_TRUE(Seen().starts_with("1025@-30 ")) << Seen();

    // All items in view have been removed, so the end of the list is shown.
    list->SetItemData(Numbers(6));
    list->RefreshCellsInPlaying();
    EXPECT_TRUE(Seen().ends_with("4@390 5@500")) << Seen();

    list->AddItemData(Numbers(2, 6));
    list->RefillCellsAddNew();
    Scroll(1000);
    Step(1);
    EXPECT_TRUE(Seen().ends_with("6@390 7@500")) << Seen();
}

TEST_F(LoopScrollRectTest, AListThatChangesItsLengthStaysWhereItStands) {
    Make(kLine);
    FillCells(list, Numbers(30));
    Step();
    list->ScrollToShowIndex(20);
    Step(0.1);
    const std::string before = Seen();
    FillCells(list, Numbers(29));
    Step(1);
    EXPECT_EQ(Seen(), before);
    // Both lengths end above the place where the list stands, so it has to move to its new end. Of
    // 12 items the last ones fill the view; 2 items don't fill it and start at the top.
    for (const int count : {12, 2}) {
        FillCells(list, Numbers(count));
        Step(3);
        EXPECT_THAT(Seen(), testing::HasSubstr(fmt::format("{}@", count - 1))) << "its end";
        EXPECT_THAT(Seen(), testing::HasSubstr(count == 2 ? "0@0" : "8@")) << "no gap before it";
    }
    FillCells(list, Numbers(0));
    EXPECT_EQ(Seen(), "");
    FillCells(list, Numbers(30));
    Scroll(900);
    // FillCells alone keeps the place, as checked above. After ClearCells it starts at the top
    // again.
    list->ClearCells();
    FillCells(list, Numbers(30));
    EXPECT_EQ(Seen(), "0@0 1@110 2@220 3@330") << "it is about something else";
}

TEST_F(LoopScrollRectTest, WhatIsPressedIsTappedUnlessAnotherItemHasComeThere) {
    Make(kLine);
    Fill(5);
    std::string tapped;
    const auto cell = Cell(1);
    cell->Owner().AddComponent<Image>();
    cell->Owner().AddComponent<Button>()->onClick.Add([&] { tapped = cell->shown; });
    Step();
    const Vector2 finger = cell->Owner().Rect()->LocalToScreen(cell->Owner().Rect()->LocalRect().Center());
    for (const auto& [gone, isTapped] : {std::pair(4, true), {0, false}}) {
        FillCells(list, Numbers(5));
        Step(1);
        Input::Current().PutTouch(0, TouchPhase::Began, finger);
        Step();
        auto rest = Numbers(5);
        // Without item 4, item 1 is still under the finger. Without item 0, item 2 has moved there
        // while the finger was down, and lifting it must not count as a tap.
        rest.erase(rest.begin() + gone);
        FillCells(list, rest);
        Input::Current().PutTouch(0, TouchPhase::Ended, finger);
        Step();
        EXPECT_EQ(std::exchange(tapped, ""), isTapped ? "1" : "") << gone << " has gone";
    }
}

TEST_F(LoopScrollRectTest, AnIncompleteRowIsFilledUp) {
    Make(kGrid);
    Fill(4);
    // Item 4 has to join item 3 in the second row instead of starting a new one.
    list->AddItemData(Numbers(1, 4));
    list->RefillCellsAddNew();
    EXPECT_EQ(Seen(), "0@0 1@0 2@0 3@110 4@110");
}

TEST_F(LoopScrollRectTest, TheSelectedItemStaysSelectedWhileItScrolls) {
    std::vector<int> tapped;
    Make(kLine);
    // Registered before Fill, because the first cell is selected during the filling and reports
    // it.
    list->RegisterHandler([&](Handle<BaseItemData> cell) { tapped.push_back(cell->GetMyIndex()); });
    Fill(50);
    EXPECT_EQ(tapped, std::vector{0});  // the first cell has selected itself
    Cell(2)->OnClick();
    list->RefreshCellsInPlaying();
    EXPECT_TRUE(Cell(2)->IsSelected && !Cell(0)->IsSelected);
    Scroll(3000);
    // The cells now show other items, and a reused one must not carry the selection along.
    for (const auto& cell : list->Owner().GetComponentsInChildren<NumberCell>()) EXPECT_FALSE(cell->IsSelected);
    list->ScrollToShowIndex(2);
    EXPECT_TRUE(Cell(2)->IsSelected);
    // Item 2 has come back selected without a second report to the handler.
    EXPECT_EQ(tapped, (std::vector{0, 2}));

    list->SetCurrentSelectIndex(4);
    list->RefillCells();
    EXPECT_TRUE(Cell(4)->IsSelected);
    EXPECT_EQ(list->CurSelectIndex, 4);
}

TEST_F(LoopScrollRectTest, GoesToAnItem) {
    Make(kLine);
    Fill(10'000);
    // Item 40 lies at 36 * 110 + 4 * 270 = 5040. At 3000 a second the way takes about 1.7 seconds,
    // so after 0.1 it has hardly begun and after 3 more it is over.
    list->SrollToCell(40, 3000, true);
    Step(0.1);
    EXPECT_LT(list->ItemTypeStart(), 5);  // the list is still gliding
    Step(3);
    EXPECT_EQ(Seen().substr(0, 5), "40@0 ");
    list->SrollToCell(9000, 200'000, true);
    Step(8);
    EXPECT_EQ(Seen().substr(0, 7), "9000@0 ");
    list->SrollToCell(9999, 200'000, true);
    Step(3);
    EXPECT_TRUE(Seen().ends_with("9999@500")) << Seen();
    EXPECT_LE(Cells(), 12);

    EXPECT_EQ(list->ScrollToShowIndex(5)->GetComponent<NumberCell>()->shown, "5");
    EXPECT_EQ(list->ScrollToShowIndex(10'000), nullptr);
    EXPECT_EQ(log, "");
    list->SrollToCell(-1, 100, true);
    list->SrollToCell(3, 0, true);
    EXPECT_EQ(log, "invalid index -1\ninvalid speed 0\n");
}

TEST_F(LoopScrollRectTest, AScrollBarReachesEveryPlaceAtOnce) {
    Make(kLine);
    const auto bar = SceneObject::Create("bar", canvas)->AddComponent<Scrollbar>();
    list->SetVerticalScrollbar(bar);
    Fill(10'000);
    Step();
    bar->SetValue(0.5);
    Step();
    EXPECT_NEAR(list->ItemTypeStart(), 5000, 300);
    EXPECT_LE(Cells(), 12);
    // The list moves the bar as well, and this must not pull it away from where it was put.
    EXPECT_NEAR(bar->GetValue(), 0.5, 0.02);
    list->SetVerticalNormalizedPosition(1);
    EXPECT_TRUE(Seen().ends_with("9999@500")) << Seen();
    EXPECT_EQ(list->verticalNormalizedPosition(), 1);
}

TEST_F(LoopScrollRectTest, OtherDirections) {
    Make("LoopHorizontalScrollRect", "left='0' width='0' top='0' bottom='0'", "<HorizontalLayout spacing='10'/>",
         "horizontal");
    Fill(100);
    // Cells 200 wide start at 0, 210, 420 and 630, so the fourth is cut off and a fifth would
    // start outside the 700.
    EXPECT_EQ(Cells(), 4);
    list->SrollToCell(50, 5000, true);
    Step(4);
    EXPECT_EQ(Cell(50)->Owner().Rect()->BoundsIn(*list->Owner().Rect()).x, -350);
    canvas->DestroyNow();

    Make(kLine, "reverseDirection='true'");
    Fill(100);
    EXPECT_TRUE(Seen().ends_with("98@390 99@500")) << Seen();
    canvas->DestroyNow();

    // With -1 the list has no ends, so it can be dragged back beyond item 0. At 110 for each cell,
    // 5000 units are about 45 cells, and -30 leaves some room.
    Make(kLine, "totalCount='-1'");
    list->RefillCells();
    Scroll(-5000);
    EXPECT_LT(list->ItemTypeStart(), -30);
}

TEST_F(LoopScrollRectTest, CellsComeInOneAfterTheOtherAndCloseGaps) {
    Make(kLine, "IsPlayAnimation='true'");
    Fill(100);
    const auto scaleOf = [&](int index) { return Cell(index)->Owner().LocalScale().x; };
    Step();
    Step(1);
    EXPECT_EQ(scaleOf(0), 1);

    bool isDone = false;
    list->PlayCellExitAnimation(1, {list.Get(), [&] { isDone = true; }});
    Step(0.3);
    // The cell has shrunk to nothing, but the callback comes later, when the whole exit is over.
    EXPECT_EQ(scaleOf(1), 0);
    EXPECT_FALSE(isDone);
    Step(0.6);
    EXPECT_TRUE(isDone);
    // Filling again must give cell 1 its full size back, since the exit has left it at 0.
    Fill(99);
    EXPECT_EQ(scaleOf(1), 1);
}

}  // namespace
