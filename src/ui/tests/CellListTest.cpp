/*
 * Checks how lists of cells are filled and how grids are measured. Cells made by one call are
 * handed to the next through `cells`, so the tests call repeatedly with the same parent and
 * compare what is visible with what exists.
 */
#include "core/OvrenUtils.h"
#include "engine/canvas/GridLayout.h"
#include "ui/tests/WindowTest.h"
#include "ui/widgets/BaseItemData.h"

namespace {

// Notes its index and item as text, so that a test can read back what the cell was given.
class WordCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override { shown = fmt::format("{}{} ", index, item.ToText()); }
    std::string shown;

private:
    BOUND(WordCell)
};
BIND(WordCell)

class CellListTest : public WindowTest {
protected:
    CellListTest() { Write("Word_cell", "<object class='WordCell'/>"); }
    std::string Seen() const {
        std::string seen;
        for (const auto& cell : parent->GetComponentsInChildren<WordCell>()) seen += cell->shown;
        return seen;
    }
    Handle<SceneObject> parent = SceneObject::Create("cells", UIManager::GetMenuRoot());
    OvrenUtils::Cells cells;
};

TEST_F(CellListTest, CellsAreKeptFromCallToCall) {
    const auto show = [this](std::vector<std::string> words) {
        OvrenUtils::AddItems(words, parent, cells, "Word_cell");
        return Seen();
    };
    EXPECT_EQ(show({"a", "b", "c"}), "0a 1b 2c ");
    EXPECT_EQ(show({"d"}), "0d ");
    EXPECT_EQ(show({"e", "f"}), "0e 1f ");
    // The shorter lists left spare cells in place but out of sight, ready for the next call.
    EXPECT_EQ(parent->Children().size(), 3);

    OvrenUtils::AddItems(7, "only", parent, cells, "Word_cell");
    EXPECT_EQ(Seen(), "7only ");
    EXPECT_THROW(OvrenUtils::AddItems(9, "x", parent, cells, "Unknown_cell"), std::invalid_argument);
}

TEST_F(CellListTest, GridsFitTheirCells) {
    const auto grid = parent->AddComponent<GridLayout>();
    grid->SetCellSize({200, 100});
    grid->SetSpacing({20, 10});
    grid->SetPadding({5, 5, 7, 8});
    grid->SetConstraint(GridLayout::Constraint::Columns, 3);
    OvrenUtils::SetLayoutGroupValue(*grid, 7);
    // Seven cells in 3 columns need 3 rows. Each takes 100 + 10, and the padding adds 7 + 8: 345.
    EXPECT_EQ(parent->Rect()->Height(), 3 * 110 + 15);
    OvrenUtils::SetLayoutGroupValue(*grid, *parent->Rect());
    EXPECT_EQ(parent->Rect()->Width(), 3 * 200 + 2 * 20 + 10);

    const auto beside = SceneObject::Create("beside", UIManager::GetMenuRoot())->AddComponent<UIRect>();
    beside->SetAnchors({0, 0}, {0, 1});
    beside->SetPivot({0, 0.5f});
    beside->SetSize({400, 900});
    beside->SetAnchoredPosition({0, 0});
    parent->Rect()->SetWidth(1900);
    // Of 1900, 400 go to the object beside and 10 to the padding. The remaining 1490 hold 6
    // columns of 200 with gaps of 20; without the neighbour there would be 8.
    EXPECT_EQ(OvrenUtils::AutoFixContent(*grid, 20, *beside), 6);
    EXPECT_EQ(grid->GetAlignment(), Alignment::UpperCenter);
    // Four cells do not fill a row of 6, so they are aligned left instead of centred.
    EXPECT_EQ(OvrenUtils::AutoFixContent(*grid, 4, *beside), 6);
    EXPECT_EQ(grid->GetAlignment(), Alignment::UpperLeft);
}

}  // namespace
